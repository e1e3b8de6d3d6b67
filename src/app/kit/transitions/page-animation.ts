import { Animation, createAnimation } from '@ionic/core/components';

/** What the router tells about a change of pages. */
export interface PageTransitionOptions {
  readonly enteringEl: HTMLElement;
  readonly leavingEl?: HTMLElement;
  /** "forward", or anything else, which is back. */
  readonly direction?: string;
  readonly duration?: number;
}

const NOT_YET_SHOWN = 'ion-page-invisible';
const HIDDEN = 'ion-page-hidden';

/**
 * Both pages of a transition, which adds its motions. The page that is left is hidden with the last of them: the router
 * does so later, and the page would stand there once more meanwhile.
 */
export function pageChange(
  { enteringEl, leavingEl }: PageTransitionOptions,
  entering = pageAnimation(enteringEl),
  leaving = pageAnimation(leavingEl),
): Animation {
  return createAnimation()
    .addAnimation([entering, leaving])
    .onFinish((step) => {
      // a change that was taken back ends at its first step
      if (step === 1) leavingEl?.classList.add(HIDDEN);
    });
}

/** The part of one page in a transition. The router hides a new page until then. */
export function pageAnimation(page: Element | undefined): Animation {
  const animation = createAnimation().beforeRemoveClass(NOT_YET_SHOWN);
  return page ? animation.addElement(page) : animation;
}
