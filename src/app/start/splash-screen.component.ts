import { Component, ElementRef, OnDestroy, computed, inject, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RoutesRecognized, Router } from '@angular/router';
import { filter, map } from 'rxjs';
import { SplashElement, SplashService } from '../core/account/splash.service';
import { SharedService } from '../core/bus/shared.service';
import { LogoIcon } from '../core/tables/appearance';
import { Routes } from '../core/tables/routes';
import { BRIDGE } from '../device/plugins/bridge';
import { RkMotionDirective } from '../kit/motion/rk-motion.directive';
import { startAnimations } from '../kit/motion/start-animations';

/** The shape of the logo. It is part of the code, as a file of its own would delay the first page. */
const mark = {
  ground: 'M32 0C56 0 64 8 64 32S56 64 32 64 0 56 0 32 8 0 32 0Z',
  letter: 'M14 27.5c5-9 11-8 18-4s13 5 18-4M32 25v24.5',
};

const LOGO_PAGES = [
  Routes.main.pages.home,
  Routes.auth,
  Routes.biometric,
  Routes.onBoarding,
  Routes.pushNotification,
];

/** The splash screen: the logo on the brand's red, which then flies to its corner. */
@Component({
  selector: 'app-splash-screen',
  imports: [RkMotionDirective],
  template: `
    <div class="background" [rkMotion]="animations.splashBackgroundFadeOut"></div>
    <svg
      class="small"
      aria-hidden="true"
      viewBox="0 0 64 64"
      [class.unwanted]="!isLogoAwaited()"
      [class.light]="isToolbarLight()"
      [rkMotion]="animations.translateBrandLogo"
    >
      <path [attr.d]="mark.ground" />
      <path class="letter" [attr.d]="mark.letter" />
    </svg>
    <svg
      class="large light"
      role="img"
      aria-label="Tarnello"
      viewBox="0 0 64 64"
      [rkMotion]="animations.splashBrandLogoScaleOut"
    >
      <path [attr.d]="mark.ground" />
      <path class="letter" [attr.d]="mark.letter" />
    </svg>
    @if (isIos) {
      <div #lock class="lock"></div>
    }
  `,
  styleUrl: './splash-screen.component.scss',
})
export class SplashScreenComponent implements OnDestroy {
  private readonly splash = inject(SplashService);

  protected readonly animations = startAnimations;
  protected readonly mark = mark;
  private readonly toolbarLogo = toSignal(inject(SharedService).getBrandLogo(), { requireSync: true });
  /** The flying logo has the colours of the toolbar's, whose place it takes. */
  protected readonly isToolbarLight = computed(() => this.toolbarLogo() === LogoIcon.LIGHT);
  protected readonly isIos = inject(BRIDGE).platform === 'ios';

  /** Whether the first page has a logo in its corner. Others have their back button there. */
  protected readonly isLogoAwaited = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof RoutesRecognized),
      map(({ urlAfterRedirects }) => LOGO_PAGES.some(({ url }) => urlAfterRedirects.startsWith(url))),
    ),
    { initialValue: true },
  );

  private readonly lock = viewChild<ElementRef<HTMLElement>>('lock');

  ngOnDestroy(): void {
    // the first screen can be used while the logo is still flying
    this.lock()?.nativeElement.remove();
    this.splash.setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
  }
}
