/*
 * Moves both pages sideways by a full width at once, and leaves showing and hiding them to
 * pageChange.
 */
import { Animation } from '@ionic/core/components';
import { pageAnimation, pageChange, PageTransitionOptions } from './page-animation';

const DURATION = 400;

/** The app's usual change of pages: the new one pushes the old one aside. */
export function slidePageTransition(_base: HTMLElement, options: PageTransitionOptions): Animation {
  const isForward = options.direction === 'forward';
  const [start, end] = isForward ? ['100%', '-100%'] : ['-100%', '100%'];
  // Neither page animation has a time of its own, so the duration and easing set on the root apply
  // to both.
  return pageChange(
    options,
    pageAnimation(options.enteringEl).fromTo('transform', `translateX(${start})`, 'translateX(0)'),
    pageAnimation(options.leavingEl).fromTo('transform', 'translateX(0)', `translateX(${end})`),
  )
    .duration(options.duration ?? DURATION)
    .easing('cubic-bezier(0.42, 0, 0.1, 1)');
}
