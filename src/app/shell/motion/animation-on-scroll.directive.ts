import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { canAnimate } from '../../kit/motion/motion-player';
import { Easing } from '../../kit/motion/motion-steps';

// Browsers never report an element as wholly visible if its height is no whole number of pixels.
const WHOLLY_VISIBLE = 0.98;

/** A progress bar starts full and shrinks to its real share once the subscriber can see it. */
@Directive({ selector: 'rk-progress-bar[appAnimationOnScroll]' })
export class AnimationOnScrollDirective {
  constructor() {
    const bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const fill = bar.firstElementChild;
      const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
      if (!fill || isCalm || !canAnimate(fill)) return;
      const shrinking = fill.animate([{ transform: 'none' }, {}], {
        duration: 333,
        delay: 700,
        easing: Easing.GLIDE,
        fill: 'backwards',
      });
      shrinking.pause();
      const view = new IntersectionObserver(
        (entries) => {
          if (!entries.at(-1)?.isIntersecting) return;
          shrinking.play();
          view.disconnect();
        },
        { threshold: WHOLLY_VISIBLE },
      );
      view.observe(bar);
      destroyRef.onDestroy(() => view.disconnect());
    });
  }
}
