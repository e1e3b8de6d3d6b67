import { Component, signal } from '@angular/core';
import { KitAnimations } from '../../src/app/kit/motion/kit-animations';
import { RkMotionDirective } from '../../src/app/kit/motion/rk-motion.directive';

@Component({
  selector: 'gallery-motion',
  imports: [RkMotionDirective],
  template: `
    <button type="button" (click)="isShown.set(!isShown())">toggle</button>
    @if (isShown()) {
      <p [rkMotion]="animations.heightWithOpacity">heightWithOpacity</p>
      <p [rkMotion]="animations.opacity" [rkMotionParams]="{ delay: 500 }">opacity</p>
    }
  `,
})
export class MotionPage {
  protected readonly animations = KitAnimations;
  protected readonly isShown = signal(true);
}
