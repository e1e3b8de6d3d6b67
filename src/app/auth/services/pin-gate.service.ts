import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, defer, finalize, first, map, of, switchMap, take, tap, timeout } from 'rxjs';
import { PinApiService } from '../../core/account/pin-api.service';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { SplashService } from '../../core/account/splash.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { PinOperation } from '../../core/tables/pin';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PinBiometryEvent } from '../../device/analytics/tables/auth-event';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { authPageTransition } from '../../kit/transitions/auth-page.transition';
import { GateDecision, decideGate } from './gate-decision';
import { PinOffersService } from './pin-offers.service';

/** Milliseconds after which the spinner shows even over the splash, which is usually gone by then. */
const SPLASH_LIMIT = 2500;
/** Milliseconds to wait for the phone's permission: phones answer at once or never. */
const PERMISSION_LIMIT = 1000;

/** Decides what a signed-in owner has to pass before the home page: the PIN, a finger or face, or nothing. */
@Service()
export class PinGateService {
  private readonly analytics = inject(AnalyticsService);
  private readonly api = inject(PinApiService);
  private readonly navigation = inject(NavController);
  private readonly offers = inject(PinOffersService);
  private readonly pin = inject(PinPresentationService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly spinner = inject(SpinnerService);
  private readonly splash = inject(SplashService);
  private readonly tokens = inject(TokenService);

  /** The page that asks for notifications was answered, and does not show again in this run. */
  isPermissionStepDone = false;

  /** True opens the PIN page. Otherwise another page is already on its way. */
  enter(): Observable<boolean> {
    return defer(() => {
      if (!this.tokens.isParentTokenExist) return of(this.leaveTo(Routes.auth.pages.signIn.url));
      // whoever comes from the settings page has passed the PIN already
      if (this.pin.isSettingInitializer) return of(true);
      return this.isPermissionOpen().pipe(
        switchMap((isOpen) => (isOpen ? of(this.leaveTo(Routes.pushNotification.url)) : this.decide())),
      );
    });
  }

  private isPermissionOpen(): Observable<boolean> {
    if (this.isPermissionStepDone) return of(false);
    return this.push.checkPermissionsPushNotification().pipe(
      take(1),
      timeout(PERMISSION_LIMIT),
      catchError(() => of(false)),
    );
  }

  private decide(): Observable<boolean> {
    const covering = this.whenSplashIsOver().subscribe(() => (this.spinner.spinner = true));
    const uncover = () => {
      covering.unsubscribe();
      this.spinner.spinner = false;
    };
    return this.askForPin().pipe(
      map((hasPin) =>
        decideGate({
          hasPin,
          hadPin: this.pin.isPinUsed,
          isBiometricAllowed: this.pin.isBiometricUsed && this.pin.isUserEnteredWithPin,
          isPinAsked: this.pin.isPinAsked,
        }),
      ),
      tap(uncover),
      switchMap((decision) => this.follow(decision)),
      finalize(uncover),
    );
  }

  /** After a sign-in there is no splash, and this answers at once. */
  private whenSplashIsOver(): Observable<boolean> {
    return this.splash.getSplashAnimationState().pipe(
      first((isShown) => !isShown),
      timeout({ first: SPLASH_LIMIT, with: () => of(false) }),
    );
  }

  /** Asks the server whether the owner has a PIN; null if it gives no answer. */
  private askForPin(): Observable<boolean | null> {
    return this.api.getPinValidation().pipe(
      map(({ pinIsPresent }) => pinIsPresent),
      tap((isPresent) => {
        if (this.session.isParentSession) this.pin.isPinUsed = isPresent;
      }),
      catchError(() => of(null)),
    );
  }

  private follow(decision: GateDecision): Observable<boolean> {
    // a question shows over the current page: the splash has to go first, or it would hide it
    if (decision === 'biometric-prompt' || decision === 'pin-offer')
      this.splash.setSplashAnimationState(false);
    switch (decision) {
      case 'pin-page':
        this.pin.pinOperation = PinOperation.ENTER;
        return of(true);
      case 'biometric-prompt':
        this.pin.pinOperation = PinOperation.ENTER;
        return this.offers.handleBiometricIdentity().pipe(
          map(() => {
            this.analytics.logEvent(PinBiometryEvent.OPEN_APP_WITH_SCAN_BIOMETRY);
            return this.leaveTo(Routes.main.pages.home.url);
          }),
          catchError(() => of(true)),
        );
      case 'pin-offer':
        return this.offers.handlePinAcceptance().pipe(map((isAccepted) => isAccepted || this.goHome()));
      case 'home':
        return of(this.goHome());
    }
  }

  private goHome(): false {
    this.pin.isGatePassed = true;
    return this.leaveTo(Routes.main.pages.home.url);
  }

  private leaveTo(url: string): false {
    void this.navigation.navigateRoot(url, { animation: authPageTransition });
    return false;
  }
}
