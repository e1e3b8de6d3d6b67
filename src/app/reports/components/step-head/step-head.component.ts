/*
 * Draws the head of a step, an animated picture with a centred text below it. The text is bound as
 * innerHTML, so markup in it is rendered after Angular's sanitizer has gone over it.
 */
import { Component, input } from '@angular/core';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';

/** A picture and what the step wants to know. */
@Component({
  selector: 'app-step-head',
  imports: [RkImageComponent, RkMotionDirective],
  template: `
    <rk-image [name]="picture()" [rkMotion]="rise" [rkMotionParams]="{ from: 10, delay: 50 }" />
    <div [innerHTML]="text()" [rkMotion]="rise" [rkMotionParams]="{ from: 20, delay: 150 }"></div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-24);
      align-items: center;
      margin-bottom: var(--space-24);
      color: var(--color-text-muted);
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class StepHeadComponent {
  /**
   * Name of the image as rk-image expects it, such as 'calendar_hi_light'; callers change it to
   * swap the picture.
   */
  readonly picture = input.required<string>();
  /** May hold markup. */
  readonly text = input.required<string>();

  protected readonly rise = EntranceAnimations.fadeInUp;
}
