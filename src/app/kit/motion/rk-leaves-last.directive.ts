import { AnimationCallbackEvent, Directive } from '@angular/core';
import { keepEndsOfChildren, leaveInside } from './leaving';

/** Keeps its element until everything inside has left; for the host of a component whose parts move away. */
@Directive({
  selector: '[rkLeavesLast]',
  host: { '(animate.leave)': 'leave($event)' },
})
export class RkLeavesLastDirective {
  protected leave({ target, animationComplete }: AnimationCallbackEvent): void {
    keepEndsOfChildren(target);
    void leaveInside(target).then(animationComplete);
  }
}
