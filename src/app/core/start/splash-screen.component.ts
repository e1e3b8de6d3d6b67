import { Component, ElementRef, OnDestroy, computed, inject, input, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BRIDGE } from '../../device/plugins/bridge';
import { startAnimations } from '../../kit/motion/start-animations';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { LogoOffsetX, LogoOffsetY } from '../../kit/transitions/splash-timing';
import { SharedService } from '../bus/shared.service';
import { SplashElement, SplashService } from '../account/splash.service';

/** The first thing that is seen: the logo on the brand's red, which then flies to its corner. */
@Component({
  selector: 'app-splash-screen',
  imports: [RkMotionDirective],
  template: `
    <div class="background" [rkMotion]="animations.splashBackgroundFadeOut"></div>
    <img
      class="small"
      alt=""
      [src]="'/assets/images/logo/' + toolbarLogo() + '.svg'"
      [class.home]="isHomePage()"
      [rkMotion]="animations.translateBrandLogo"
      [rkMotionParams]="flight()"
    />
    @if (isPlaced()) {
      <img
        class="large"
        alt="Tarnello"
        src="/assets/images/logo/tl-logo-splash.svg"
        [rkMotion]="animations.splashBrandLogoScaleOut"
      />
    }
    @if (isIos) {
      <div #lock class="lock"></div>
    }
  `,
  styleUrl: './splash-screen.component.scss',
})
export class SplashScreenComponent implements OnDestroy {
  readonly isHomePage = input(false);

  private readonly splash = inject(SplashService);

  protected readonly animations = startAnimations;
  /** The small one flies over the page, to where the toolbar shows the same. */
  protected readonly toolbarLogo = toSignal(inject(SharedService).getBrandLogo(), { requireSync: true });
  protected readonly isIos = inject(BRIDGE).platform === 'ios';

  private readonly lock = viewChild<ElementRef<HTMLElement>>('lock');
  private readonly isScaled = toSignal(this.splash.getWindowScaleState(), { initialValue: false });

  /** Android's page changes its scale once, and with it every place in the page. */
  protected readonly isPlaced = computed(() => this.isIos || this.isScaled());
  protected readonly flight = computed(() => {
    this.isScaled();
    return {
      x: window.innerWidth / 2 - LogoOffsetX.ADDITION,
      y: window.innerHeight / 2 - LogoOffsetY.ADDITION,
    };
  });

  ngOnDestroy(): void {
    // the logo still flies, but the first screen can already be used
    this.lock()?.nativeElement.remove();
    this.splash.setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
  }
}
