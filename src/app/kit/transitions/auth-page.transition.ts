/*
 * Builds the animation between sign-in pages by giving each known block of both pages its own
 * slide and fade under one root. The tag name of a page picks its selectors, and a selector that
 * finds nothing is dropped, so a page may lack some of its blocks. A page without a list keeps its
 * blocks still, while the root takes care of showing the new page and hiding the old one.
 */
import { Animation, createAnimation } from '@ionic/core/components';
import { pageChange, PageTransitionOptions } from './page-animation';
import { PageElement } from './page-element';
import { PageElementAnimation } from './page-element-animation';

const EASING = 'cubic-bezier(0, 0, 0.58, 1)';
const TIMING = { duration: 333, delay: 100, timingFunction: EASING };

const CODE_BLOCKS = [
  '.auth-title',
  '.auth-description',
  '.password',
  '.auth-hint-section',
  '.auth-actions',
  'app-float-button',
  '.action',
];

/** What moves on each page of the sign-in area. */
const BLOCKS: Readonly<Record<string, readonly string[]>> = {
  [PageElement.AUTH_PHONE]: [
    '.auth-title',
    '.auth-description',
    '.phone-number-field',
    '.sign-in__terms',
    '.sign-in__action',
    '.submit-action',
  ],
  [PageElement.AUTH_OTP]: CODE_BLOCKS,
  [PageElement.AUTH_PUK]: CODE_BLOCKS,
  [PageElement.APP_AUTH]: CODE_BLOCKS,
  [PageElement.AUTH_SET_PIN]: ['.page'],
  [PageElement.AUTH_BIOMETRIC]: ['.page'],
  [PageElement.ON_BOARDING]: ['.on-board-view'],
};

/** Between pages of the sign-in area only their blocks move; the background stands still. */
export function authPageTransition(_base: HTMLElement, options: PageTransitionOptions): Animation {
  const { enteringEl, leavingEl } = options;
  // The blocks bring their own times from TIMING and end at 433 ms, 100 + 333, so a duration given
  // by the router does not change theirs.
  const root = pageChange(options).duration(options.duration).easing(EASING);

  const move = (page: Element | undefined, isAppearing: boolean, from: string, to: string) => {
    for (const element of blocksOf(page)) {
      new PageElementAnimation(createAnimation, root, { ...TIMING, element, isAppearing })
        .transform(from, to)
        .opacity();
    }
  };

  if (options.direction === 'forward') {
    // Counts on the way forward only: going back, the leaving blocks move to the right, whatever
    // the page.
    const isSinking = tagOf(leavingEl) === PageElement.ON_BOARDING;
    if (isSinking) move(leavingEl, false, 'translateY(0)', 'translateY(100%)');
    else move(leavingEl, false, 'translateX(0)', 'translateX(-100%)');
    move(enteringEl, true, 'translateX(100%)', 'translateX(0)');
  } else {
    move(enteringEl, true, 'translateX(-100%)', 'translateX(0)');
    move(leavingEl, false, 'translateX(0)', 'translateX(100%)');
  }
  return root;
}

function blocksOf(page: Element | undefined): Element[] {
  const selectors = BLOCKS[tagOf(page)] ?? [];
  // Takes the first match of each selector; further elements with the same class stay still.
  return selectors.map((selector) => page?.querySelector(selector)).filter((element) => element != null);
}

function tagOf(page: Element | undefined): string {
  return page?.localName ?? '';
}
