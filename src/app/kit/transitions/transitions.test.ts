/*
 * Checks the transitions mostly without playing them: each is built on small made-up pages, and
 * its child animations are turned into strings that can be compared. The strings keep the order in
 * which a transition adds its motions, so changing that order breaks the tests even if the screen
 * looks the same. Only the last group plays the animations, to see which classes remain on the
 * pages.
 */
import { Animation } from '@ionic/core/components';
import { authPageTransition } from './auth-page.transition';
import { eOkPageTransition } from './e-ok-page.transition';
import { homePageTransition } from './home-page.transition';
import { slidePageTransition } from './slide-page.transition';

/**
 * The tag matters, as transitions choose blocks and depth by it. The page stays outside the
 * document unless a test attaches it.
 */
function page(tag: string, ...blocks: string[]): HTMLElement {
  const element = document.createElement(tag);
  element.innerHTML = blocks.map((block) => `<p class="${block}"></p>`).join('');
  return element;
}

/** What moves: element, property, way and timing. */
function motions(animation: Animation): string[] {
  return animation.childAnimations.flatMap((child) => {
    const [from, to] = child.getKeyframes();
    // The two page animations of pageChange are children as well. They have no keyframes unless
    // the transition gives them a motion, as the slide does, and are left out here.
    if (!from) return [];
    const property = Object.keys(from).filter((name) => name !== 'offset')[0];
    const [element] = child.elements;
    const target = element.className || element.localName;
    // A child without a duration reports that of its root, which is how the pages of the slide
    // come to 400.
    return `${target} ${property} ${from[property]} > ${to[property]}, ${child.getDuration()} after ${child.getDelay()}`;
  });
}

describe('page transitions', () => {
  const base = document.createElement('div');

  it('slide pages forward and back', () => {
    const pages = { enteringEl: page('new-page'), leavingEl: page('old-page') };
    expect(motions(slidePageTransition(base, { ...pages, direction: 'forward' }))).toEqual([
      'new-page transform translateX(100%) > translateX(0), 400 after 0',
      'old-page transform translateX(0) > translateX(-100%), 400 after 0',
    ]);
    expect(motions(slidePageTransition(base, { ...pages, direction: 'back', duration: 50 }))).toEqual([
      'new-page transform translateX(-100%) > translateX(0), 50 after 0',
      'old-page transform translateX(0) > translateX(100%), 50 after 0',
    ]);
  });

  it('move the blocks of the sign-in area, as far as a page has them', () => {
    const signIn = page('app-sign-in', 'auth-title', 'unknown');
    const code = page('app-otp', 'password');
    // Without a direction the way is back, so the entering page comes first and from the left.
    // 'unknown' is in no list and does not move.
    expect(motions(authPageTransition(base, { enteringEl: signIn, leavingEl: code }))).toEqual([
      'auth-title transform translateX(-100%) > translateX(0), 333 after 100',
      'auth-title opacity 0 > 1, 333 after 100',
      'password transform translateX(0) > translateX(100%), 333 after 100',
      'password opacity 1 > 0, 333 after 100',
    ]);

    const onBoarding = page('app-on-boarding', 'on-board-view');
    // On the way forward the leaving page is added first, so the first string belongs to the
    // onboarding.
    const [sinking] = motions(
      authPageTransition(base, { enteringEl: signIn, leavingEl: onBoarding, direction: 'forward' }),
    );
    expect(sinking).toBe('on-board-view transform translateY(0) > translateY(100%), 333 after 100');
  });

  it('fade the parts of home while the next page rises', () => {
    const home = page('app-home', 'home');
    home.append(page('app-toolbar'));
    // The transition searches the document for app-home while it is built. Afterwards the
    // animation holds the elements itself, so home can be removed before the expectations.
    document.body.append(home);

    const forward = homePageTransition(base, {
      enteringEl: page('next-page'),
      leavingEl: home,
      direction: 'forward',
    });
    home.remove();

    expect(motions(forward)).toEqual([
      'next-page transform translateY(10%) > translateY(0), 333 after 100',
      'next-page opacity 0 > 1, 333 after 100',
      'app-toolbar opacity 1 > 0, 100 after 0',
      'home opacity 1 > 0, 100 after 0',
      'home transform translateY(0) > translateY(10%), 200 after 0',
    ]);
  });

  it.each([
    ['app-biometric', '100%'],
    ['app-profile', '10%'],
  ])('let %s sink by %s on the way home', (tag, depth) => {
    const back = homePageTransition(base, { enteringEl: page('app-home'), leavingEl: page(tag) });
    expect(motions(back)).toContain(`${tag} transform translateY(0) > translateY(${depth}), 333 after 0`);
  });

  // These pages are empty and have tags that no transition knows, so this also covers changes in
  // which no block is found: the animation must still finish and hide the old page.
  it.each([authPageTransition, eOkPageTransition, homePageTransition, slidePageTransition])(
    'end with the new page alone on the screen (%o)',
    async (transition) => {
      for (const direction of ['forward', 'back']) {
        // New pages for each direction, or the class left by the first run would hide a failure of
        // the second.
        const pages = { enteringEl: page('new-page'), leavingEl: page('old-page') };
        await transition(base, { ...pages, direction }).play();
        expect([pages.enteringEl.className, pages.leavingEl.className]).toEqual(['', 'ion-page-hidden']);
      }
    },
  );
});
