import { Component, booleanAttribute, input, output } from '@angular/core';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../kit/layout/rk-sticky-wrapper.component';
import { RkLottieComponent } from '../../kit/lottie/rk-lottie.component';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { EntranceAnimations } from '../motion/entrance-animations';

/** One step of a personal offer: what it is about, and up to two answers at the bottom. */
@Component({
  selector: 'app-dua-template',
  imports: [RkButtonComponent, RkLottieComponent, RkMotionDirective, RkStickyWrapperComponent],
  template: `
    <h2 [innerHTML]="title()" [rkMotion]="rise" [rkMotionParams]="after(100)"></h2>
    <div class="picture">
      @if (imageUrl()) {
        <img alt="" [src]="imageUrl()" [rkMotion]="rise" [rkMotionParams]="after(200)" />
      }
      @if (animationOptions()?.path; as path) {
        <rk-lottie [path]="path" [loop]="animationOptions()?.loop ?? false" />
      }
    </div>
    <p [innerHTML]="description()" [rkMotion]="rise" [rkMotionParams]="after(300)"></p>
    @if (primaryBtn() || secondaryBtn()) {
      <rk-sticky-wrapper>
        <div actions>
          @if (primaryBtn()) {
            <rk-button
              rk-primary
              [disabled]="isWaiting()"
              [isWorking]="isWaiting() || isOrdered()"
              (triggerClick)="triggerPrimary.emit()"
            >
              {{ primaryBtn() }}
            </rk-button>
          }
          @if (secondaryBtn()) {
            <rk-button rk-tertiary (triggerClick)="triggerSecondary.emit()">{{ secondaryBtn() }}</rk-button>
          }
        </div>
      </rk-sticky-wrapper>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-8) var(--space-16) 0;
      text-align: center;
    }
    :host(.padded) {
      padding-top: var(--space-24);
    }
    h2 {
      font: var(--type-heading);
    }
    .picture {
      position: relative;
      margin-block: var(--space-16);
    }
    img {
      display: block;
      width: 100%;
      max-height: 40vh;
      border-radius: var(--radius);
      object-fit: contain;
    }
    rk-lottie {
      position: absolute;
      right: 0;
      bottom: 0;
      width: 50%;
      pointer-events: none;
    }
    [actions] {
      display: grid;
      gap: var(--space-12);
    }
  `,
  host: { '[class.padded]': 'isPaddingTop()' },
})
export class DuaTemplateComponent {
  /** Markup, as the description is. */
  readonly title = input<string>();
  readonly imageUrl = input<string>();
  readonly description = input<string>();
  readonly primaryBtn = input<string>();
  readonly secondaryBtn = input<string>();
  /** The last tap on the primary button is still being dealt with. */
  readonly isWaiting = input(false);
  /** What the primary button orders has been ordered already. */
  readonly isOrdered = input(false);
  readonly animationOptions = input<{ readonly path: string; readonly loop?: boolean }>();
  readonly isAnimationDisabled = input(false, { transform: booleanAttribute });
  /** Milliseconds before the first block comes in. */
  readonly animationDelay = input(0);
  readonly isPaddingTop = input(true, { transform: booleanAttribute });

  readonly triggerPrimary = output();
  readonly triggerSecondary = output();

  protected readonly rise = EntranceAnimations.fadeInUp;

  protected after(delay: number) {
    const duration = this.isAnimationDisabled() ? 0 : 500;
    return { from: 50, duration, delay: duration && this.animationDelay() + delay };
  }
}
