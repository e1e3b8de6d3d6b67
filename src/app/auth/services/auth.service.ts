import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular';
import { Observable, catchError, defer, of, switchMap, take, tap, timeout } from 'rxjs';
import { SplashElement, SplashService } from '../../core/account/splash.service';
import { StatisticService } from '../../core/account/statistic.service';
import { SharedService } from '../../core/bus/shared.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { MwAuthService } from '../../core/middleware/mw-auth.service';
import { TransporterService } from '../../core/middleware/transporter.service';
import { OtpRecord } from '../../core/session/mw-token';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { ChannelId, ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ContactMediumType } from '../../core/tables/one-time-password';
import { ProcessStatus } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { BRIDGE } from '../../device/plugins/bridge';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { LocalDataService } from './local-data.service';
import { LogoutService } from './logout.service';

/** A second tap right after the first sends no second SMS. */
const REST = 2000;
/** Who wants out waits for the server no longer than this for each call. */
const SERVER_PATIENCE = 5000;
/** By then the splash, behind which the home page signs out, has given way in any case. */
const SPLASH_END = 3000;

/** Opens and ends the owner's session on this phone. */
@Service()
export class AuthService {
  private readonly bridge = inject(BRIDGE);
  private readonly localData = inject(LocalDataService);
  private readonly mwAuth = inject(MwAuthService);
  private readonly navigation = inject(NavController);
  private readonly revocation = inject(LogoutService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly spinner = inject(SpinnerService);
  private readonly splash = inject(SplashService);
  private readonly statistic = inject(StatisticService);
  private readonly tokens = inject(TokenService);
  private readonly transporter = inject(TransporterService);
  private readonly widgets = inject(WidgetsService);

  private isResting = false;

  /** Sends the login code, behind the cover spinner. */
  login(phone: string): Observable<OtpRecord | null> {
    return defer(() => {
      this.spinner.spinner = true;
      return this.getOTP(phone);
    });
  }

  /**
   * Sends a login code. The record has an id when the code is on its way; null when the last one was asked for a moment
   * ago. The first number that gets a code is the one that signs in.
   */
  getOTP(phone: string): Observable<OtpRecord | null> {
    return defer(() => {
      if (this.isResting) {
        this.spinner.spinner = false;
        return of(null);
      }
      this.isResting = true;
      setTimeout(() => (this.isResting = false), REST);
      return this.requestCode(phone).pipe(
        tap({
          next: (record) => (record?.id ? this.expectCode(phone, record) : this.uncover()),
          error: () => this.uncover(),
        }),
      );
    });
  }

  /** Ends the session on the server, as far as it can be reached, and on this phone in any case. */
  logout(isNavigating = false): Observable<void> {
    return this.endOnServer().pipe(
      switchMap(() => {
        this.endSplashLater();
        return this.localData.wipe();
      }),
      tap(() => {
        this.endPlanChange();
        // what a guest may see needs a token too; without one now, the next call asks again
        this.mwAuth.post().subscribe({ error: () => undefined });
        if (isNavigating) void this.navigation.navigateRoot(Routes.auth.pages.signIn.url);
      }),
    );
  }

  /** Ends the owner's sessions on all other devices; fails when they may still be open. */
  handleKillAll(): Observable<unknown> {
    return this.revocation.handleRevoke(false).pipe(
      afterDone(() => {
        // the widgets' token has died with the others
        this.tokens.removeWidgetToken();
        return this.widgets.login();
      }),
      afterDone(() => this.report(StatisticOperation.END_SESSION)),
    );
  }

  private requestCode(phone: string): Observable<OtpRecord | null> {
    return this.transporter.of<OtpRecord>(HttpMethod.POST, {
      url: `${Environment.rkUrl}/otp/api/one-time-password/secured`,
      headers: { accept: ContentType.JSON, 'Content-Type': ContentType.JSON },
      body: {
        receiver: phoneWithCountryCode(phone),
        receiverTypeKey: ContactMediumType.PHONE_NUMBER,
        typeKey: this.bridge.platform === 'ios' ? MwProfile.MYTL_LOGIN_IOS : MwProfile.MYTL_LOGIN_ANDROID,
      },
      isParentRequest: true,
      isForceMode: true,
      xDevMode: true,
    });
  }

  private expectCode(phone: string, record: OtpRecord): void {
    if (!this.session.getParentSession()) {
      this.session.setParentSession(phone);
      this.session.setSession({ id: phone, role: '', text: 'my-numbers.my-number', avatar: '' });
    }
    this.tokens.otp = record;
  }

  private uncover(): void {
    this.spinner.spinner = false;
  }

  private endOnServer(): Observable<unknown> {
    return defer(() => {
      if (!this.tokens.isParentTokenExist) return of(null);
      return patiently(this.report(StatisticOperation.LOGOUT)).pipe(
        // the server may just have said that it is over already
        switchMap(() =>
          this.tokens.isParentTokenExist ? patiently(this.revocation.handleRevoke()) : of(null),
        ),
      );
    });
  }

  private report(operationId: StatisticOperation): Observable<boolean> {
    return this.statistic.set([
      { operationId, pageId: ChannelId.CHANNEL_ID, serviceCode: '', status: '', imei: '', uuid: '' },
    ]);
  }

  private endPlanChange(): void {
    this.shared
      .getChangePlanStatus()
      .pipe(take(1))
      .subscribe((status) => {
        if (status === ProcessStatus.STARTED) this.shared.handleChangePlanStatus(ProcessStatus.FINISHED);
      });
  }

  private endSplashLater(): void {
    setTimeout(() => {
      this.splash.setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
      this.splash.setSplashAnimationState(false);
    }, SPLASH_END);
  }
}

/** Answers in time and never fails. */
function patiently(call: Observable<unknown>): Observable<unknown> {
  return call.pipe(
    timeout(SERVER_PATIENCE),
    catchError(() => of(null)),
  );
}
