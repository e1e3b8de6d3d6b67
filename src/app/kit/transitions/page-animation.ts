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
 * Animates both pages of a transition. The old page is hidden as soon as the motions end: the router does
 * that later, and until then the page would show once more.
 */
export function pageChange(
  { enteringEl, leavingEl }: PageTransitionOptions,
  entering = pageAnimation(enteringEl),
  leaving = pageAnimation(leavingEl),
): Animation {
  return createAnimation()
    .addAnimation([entering, leaving])
    .onFinish((step) => {
      // 0 stands for a swipe back that was given up: the old page has to stay
      if (step === 1) leavingEl?.classList.add(HIDDEN);
    });
}

/** The part of one page in a transition. The router hides a new page until then. */
export function pageAnimation(page: Element | undefined): Animation {
  const animation = createAnimation().beforeRemoveClass(NOT_YET_SHOWN);
  return page ? animation.addElement(page) : animation;
}
