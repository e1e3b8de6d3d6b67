import {
  Component,
  DOCUMENT,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkLottieComponent } from '../lottie/rk-lottie.component';
import { firstKitAnimations } from '../motion/first-kit-animations';
import { RkLeavesLastDirective } from '../motion/rk-leaves-last.directive';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { RkThemeService } from '../theme/rk-theme.service';
import { lockKeys } from './lock-keys';
import { SpinnerType } from './spinner-type';

/** Shows that something is loading: inside content, or over the whole screen. */
@Component({
  selector: 'rk-spinner',
  hostDirectives: [RkLeavesLastDirective],
  imports: [RkLottieComponent, RkMotionDirective, TranslatePipe],
  template: `
    <div
      class="spinner"
      role="progressbar"
      [attr.aria-label]="'kit.loading' | translate"
      [class]="shownType()"
      [class.white]="isWhite()"
      [rkMotion]="opacity"
    >
      <rk-lottie loop [path]="isWhite() ? '/assets/spinners/white.json' : '/assets/spinners/red.json'" />
      <svg class="ring" viewBox="0 0 200 200" aria-hidden="true">
        <circle cx="100" cy="100" r="38" />
        <circle cx="100" cy="100" r="38" pathLength="100" />
      </svg>
    </div>
  `,
  styleUrl: './rk-spinner.component.scss',
})
export class RkSpinnerComponent {
  /** An empty type keeps the one that is shown. */
  readonly type = input<`${SpinnerType}` | '' | null>(SpinnerType.CONTENT);
  /** The spinner lies on a dark ground, whatever the theme. */
  readonly isOnDark = input(false, { transform: booleanAttribute });

  /** The spinner covers the whole screen, so the keyboard must not reach what lies under it either. */
  readonly locksKeys = input(false, { transform: booleanAttribute });

  private readonly document = inject(DOCUMENT);
  private readonly theme = inject(RkThemeService);

  protected readonly opacity = firstKitAnimations.opacity;
  protected readonly shownType = linkedSignal<`${SpinnerType}` | '' | null, `${SpinnerType}`>({
    source: this.type,
    computation: (type, previous) => type || (previous?.value ?? SpinnerType.CONTENT),
  });
  protected readonly isWhite = computed(
    () =>
      this.isOnDark() || this.shownType() === SpinnerType.COVER || untracked(() => this.theme.isDarkTheme),
  );

  constructor() {
    effect((onCleanup) => {
      if (this.locksKeys()) onCleanup(lockKeys(this.document));
    });
  }
}
