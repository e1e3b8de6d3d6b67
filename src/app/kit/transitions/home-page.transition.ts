/*
 * Builds the animation for leaving home and for coming back. The entering page rises and fades in
 * either way; what happens to the other side depends on the direction. All parts are added to one
 * root, which also hides the old page at the end.
 */
import { Animation, createAnimation } from '@ionic/core/components';
import { pageChange, PageTransitionOptions } from './page-animation';
import { PageElement } from './page-element';
import { PageElementAnimation, PageElementMotion } from './page-element-animation';

const DURATION = 333;
const EASING = 'cubic-bezier(0, 0, 0.58, 1)';
const TIMING = { duration: 100, delay: 0, timingFunction: EASING };

/** Pages that sink all the way when the subscriber goes home. */
const SINKING: readonly string[] = [PageElement.ON_BOARDING, PageElement.AUTH_BIOMETRIC];

/** From home the parts of the dashboard fade while the page rises; on the way back the page sinks away. */
export function homePageTransition(_base: HTMLElement, options: PageTransitionOptions): Animation {
  const { enteringEl, leavingEl, direction } = options;
  const duration = options.duration ?? DURATION;
  const root = pageChange(options).duration(duration).easing(EASING);
  const part = (motion: Partial<PageElementMotion> & Pick<PageElementMotion, 'element' | 'isAppearing'>) =>
    new PageElementAnimation(createAnimation, root, { ...TIMING, ...motion });

  // Lasts as long as the whole change is given but starts 100 ms late, so by default it ends at
  // 433 ms.
  part({ element: enteringEl, isAppearing: true, duration, delay: 100 })
    .transform('translateY(10%)', 'translateY(0)')
    .opacity();

  if (direction === 'forward') {
    // Home is looked up in the document and not in leavingEl, so it has to be attached when the
    // animation is built; otherwise only the entering page moves.
    const home = document.querySelector('app-home');
    const content = home?.querySelector('.home');
    part({ element: home?.querySelector('app-toolbar'), isAppearing: false }).opacity();
    part({ element: content, isAppearing: false }).opacity();
    // Separate from the fade of the same element, as it runs for 200 ms and the fade for 100.
    part({ element: content, isAppearing: false, duration: 200 }).transform(
      'translateY(0)',
      'translateY(10%)',
    );
    part({ element: home?.querySelector('app-navigation-panel'), isAppearing: false }).opacity();
  } else {
    const depth = SINKING.includes(leavingEl?.localName ?? '') ? '100%' : '10%';
    part({ element: leavingEl, isAppearing: false, duration })
      .transform('translateY(0)', `translateY(${depth})`)
      .opacity();
  }
  return root;
}
