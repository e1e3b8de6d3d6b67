/*
 * Forms the root of the app: it starts the start-up service and turns the splash, spinner and
 * scanner streams into signals that decide what the template draws over the router outlet. The
 * same signals reach further: the splash sets a class on the body, the spinner blocks the back
 * key, and the scanner hides the pages. Back key handlers are registered once in the constructor,
 * with priorities for the cover spinner and an open drawer, and page navigation as what remains.
 */
import { Component, DOCUMENT, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { SplashService } from './core/account/splash.service';
import { SharedService } from './core/bus/shared.service';
import { SpinnerService } from './core/bus/spinner.service';
import { BackButtonPriority, onBackButton } from './core/common/back-button';
import { goBack } from './core/common/go-back';
import { Routes } from './core/tables/routes';
import { APP } from './device/plugins/app';
import { DrawerService } from './kit/drawer/drawer.service';
import { RkMotionDirective } from './kit/motion/rk-motion.directive';
import { startAnimations } from './kit/motion/start-animations';
import { RkSpinnerComponent } from './kit/spinner/rk-spinner.component';
import { SpinnerType } from './kit/spinner/spinner-type';
import { BarcodeOverlayComponent } from './start/barcode-overlay.component';
import { SplashScreenComponent } from './start/splash-screen.component';
import { StartUpService } from './start/start-up.service';

/** What belongs to no single page: the outlet of the areas, the splash, the cover spinner and the scanner's frame. */
@Component({
  selector: 'app-root',
  imports: [
    BarcodeOverlayComponent,
    IonApp,
    IonRouterOutlet,
    RkMotionDirective,
    RkSpinnerComponent,
    SplashScreenComponent,
  ],
  template: `
    <ion-app [class.behind-camera]="isScanning()"><ion-router-outlet /></ion-app>
    @if (isSplash()) {
      <app-splash-screen [rkMotion]="leaving" />
    }
    @defer (when isSpinning(); prefetch on idle) {
      @if (isSpinning()) {
        <rk-spinner locksKeys [type]="cover" />
      }
    }
    @if (isScanning()) {
      @defer (on immediate) {
        <app-barcode-scanner [rkMotion]="opacity" />
      }
    }
  `,
  styles: `
    ion-app {
      container: app / inline-size;
      transition: opacity 300ms var(--ease-standard);
    }
    .behind-camera {
      opacity: 0;
    }
  `,
})
export class AppComponent {
  private readonly document = inject(DOCUMENT);
  private readonly drawers = inject(DrawerService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly app = inject(APP);

  protected readonly leaving = startAnimations.splash;
  protected readonly opacity = startAnimations.opacityTrigger;
  protected readonly cover = SpinnerType.COVER;
  /**
   * With requireSync the stream must emit as soon as it is subscribed to, or creating the
   * component throws; in return the signal is never undefined.
   */
  protected readonly isSplash = toSignal(inject(SplashService).getSplashAnimationState(), {
    requireSync: true,
  });
  protected readonly isSpinning = toSignal(inject(SpinnerService).spinner$, { requireSync: true });
  /**
   * Counts as not scanning until the status stream first emits, so the pages stay visible.
   */
  protected readonly isScanning = toSignal(inject(SharedService).getBarcodeScanStatus(), {
    initialValue: false,
  });

  constructor() {
    inject(StartUpService).start();
    // The second argument forces the class on or off, so running the effect again with the same
    // value changes nothing.
    effect(() => this.document.body.classList.toggle('starting', this.isSplash()));
    // while the cover spinner shows, the back key does nothing: what is being sent cannot be taken back
    onBackButton(() => this.isSpinning(), BackButtonPriority.COVER);
    // an open drawer takes the back key before the page under it
    onBackButton(() => this.closeDrawer(), BackButtonPriority.DRAWER);
    onBackButton(() => this.goBack());
  }

  /**
   * Looks for a drawer element in the page itself. The result tells the back key handling whether
   * a drawer took the press; with none open it is false and the press is left for the page.
   */
  private closeDrawer(): boolean {
    const isOpen = !!this.document.querySelector('rk-drawer');
    if (isOpen) this.drawers.goBack();
    return isOpen;
  }

  /**
   * The order of the checks matters: an address containing "sign-in" leaves the app even if it
   * also starts with the main area's address. Addresses in the main area use the shared back
   * helper, the others pop the page stack.
   */
  private goBack(): void {
    if (this.router.url.includes('sign-in')) void this.app.exitApp();
    else if (this.router.url.startsWith(Routes.main.url)) void goBack(this.navigation);
    else void this.navigation.pop();
  }
}
