import { Animation, createAnimation } from '@ionic/core/components';

/** What the router tells about a change of pages. */
export interface PageTransitionOptions {
  readonly enteringEl: HTMLElement;
  readonly leavingEl?: HTMLElement;
  /** "forward", or anything else, which is back. */
  readonly direction?: string;
  readonly duration?: number;
}

const HIDDEN_PAGE = 'ion-page-invisible';

/** The part of one page in a transition. The router hides a new page until then. */
export function pageAnimation(page: Element | undefined): Animation {
  const animation = createAnimation().beforeRemoveClass(HIDDEN_PAGE);
  return page ? animation.addElement(page) : animation;
}
