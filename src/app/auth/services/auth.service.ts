import { Service, inject, injectAsync, onIdle } from '@angular/core';
import { EMPTY, Observable, defer, from, of, switchMap, tap } from 'rxjs';
import { SpinnerService } from '../../core/bus/spinner.service';
import { Environment } from '../../core/common/environment';
import { isOffline } from '../../core/common/failure-reader';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { TransporterService } from '../../core/middleware/transporter.service';
import { OtpRecord } from '../../core/session/mw-token';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ContactMediumType } from '../../core/tables/one-time-password';
import { BRIDGE } from '../../device/plugins/bridge';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';

/** Milliseconds after one SMS in which no second one is sent: a double tap would cost two. */
const REST = 2000;

/** Opens and ends the owner's session on this phone. */
@Service()
export class AuthService {
  private readonly bridge = inject(BRIDGE);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly session = inject(SessionService);
  private readonly spinner = inject(SpinnerService);
  private readonly tokens = inject(TokenService);
  private readonly transporter = inject(TransporterService);

  private readonly sessionEnd = injectAsync(
    () => import('./session-end.service').then((file) => file.SessionEndService),
    // loaded ahead, so that a sign-out works without a network too
    { prefetch: onIdle },
  );
  private readonly sales = injectAsync(() =>
    import('../../sales/services/begin/new-sale-session.service').then((file) => file.NewSaleSessionService),
  );
  private isResting = false;
  /** The number that the last code was sent to. */
  private receiver = '';

  /**
   * Sends the login code, behind the cover spinner. Ends without an answer for who would rather go on buying a number than
   * sign in.
   */
  login(phone: string): Observable<OtpRecord | null> {
    return defer(() => (this.purchase.isUnderWay ? this.askBuyer() : of(true))).pipe(
      switchMap((isGoingOn) => {
        if (!isGoingOn) return EMPTY;
        this.spinner.spinner = true;
        return this.getOTP(phone);
      }),
    );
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
          error: (failure: unknown) => {
            // offline nothing was sent, so the next try need not wait
            if (isOffline(failure)) this.isResting = false;
            this.uncover();
          },
        }),
      );
    });
  }

  /** The number that waits for its code. It is stored again, as another tab may have deleted it. */
  getReceiver(): string {
    if (this.receiver && !this.session.getParentSession()) this.expectNumber(this.receiver);
    return this.session.getSession() ?? '';
  }

  /** Ends the session, and with it this run of the app. The next one begins with that page, or with the sign-in. */
  logout(page?: string, reason?: string): Observable<void> {
    return defer(() => this.sessionEnd()).pipe(switchMap((end) => end.logout(page, reason)));
  }

  /** Ends the owner's sessions on all other devices; fails when they may still be open. */
  handleKillAll(): Observable<unknown> {
    return defer(() => this.sessionEnd()).pipe(switchMap((end) => end.handleKillAll()));
  }

  private askBuyer(): Observable<boolean> {
    return from(this.sales()).pipe(switchMap((sales) => sales.beforeSignIn()));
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
    if (!this.session.getParentSession()) this.expectNumber(phone);
    this.tokens.otp = record;
  }

  private expectNumber(phone: string): void {
    this.receiver = phone;
    this.session.setParentSession(phone);
    this.session.setSession({ id: phone, role: '', text: 'my-numbers.my-number', avatar: '' });
  }

  private uncover(): void {
    this.spinner.spinner = false;
  }
}
