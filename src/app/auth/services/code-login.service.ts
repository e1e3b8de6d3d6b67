/*
 * Checks an entered code or PUK with the server and, once a token comes back, moves the owner on
 * to the biometric page. One check runs at a time; it takes the number from AuthService, and its
 * end frees the page and the spinner again. A success is recorded in the storage, the analytics
 * and the statistic. A failure is turned into a message, for which the service remembers a code
 * whose fate is unknown. The remaining methods move between the number, SMS and PUK pages.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { StatisticService } from '../../core/account/statistic.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { Environment } from '../../core/common/environment';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { isExplained } from '../../core/middleware/explained-failures';
import { MwAuthService } from '../../core/middleware/mw-auth.service';
import { SessionService } from '../../core/session/session.service';
import { ANONYMOUS, TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { Routes } from '../../core/tables/routes';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { LoginEvent } from '../../device/analytics/tables/auth-event';
import { KeyboardService } from '../../device/keyboard.service';
import { NetworkService } from '../../device/network.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { authPageTransition } from '../../kit/transitions/auth-page.transition';
import { CodeType, EnteredCode } from '../../shell/code-entry/password-field.component';
import { AuthService } from './auth.service';

const NOT_CHECKED = 'sign-in.not-checked';

/** Signs the owner in with what he has typed: the SMS code, or the PUK of his SIM card. */
@Service()
export class CodeLoginService {
  private readonly errors = inject(ErrorToasterService);
  private readonly analytics = inject(AnalyticsService);
  private readonly auth = inject(MwAuthService);
  private readonly keyboard = inject(KeyboardService);
  private readonly navigation = inject(NavController);
  private readonly network = inject(NetworkService);
  private readonly sender = inject(AuthService);
  private readonly session = inject(SessionService);
  private readonly spinner = inject(SpinnerService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  private isOTPRequested = false;
  /** A code whose answer was lost. The server may have accepted it, and then refuses it as used. */
  private doubtfulCode = '';

  /** Checks the code. Leads on to the PIN, or stays on the page and says what is wrong. */
  handleVerification({ value, type }: EnteredCode): void {
    // A second entry is dropped while the first is being checked. The flag is reset in finalize,
    // which runs after an answer and after a failure, so a failed check cannot block the next one.
    if (this.isOTPRequested) return;
    this.isOTPRequested = true;
    this.spinner.spinner = true;
    this.toaster.destroy();
    this.keyboard.close().subscribe();
    // Reading the number may also store it again as the session, which enter() later compares with
    // this same value.
    const number = this.sender.getReceiver();
    // Exactly one of the two is filled: an entry of 1234 gives ['1234', ''] for an SMS code and
    // ['', '1234'] for a PUK.
    const [code, puk] = type === 'otp' ? [value, ''] : ['', value];
    this.auth
      .post(null, number, code, puk)
      .pipe(
        finalize(() => {
          this.isOTPRequested = false;
          this.spinner.spinner = false;
        }),
      )
      .subscribe({
        // An answer without an access token does not count as a sign-in and is explained like a
        // failed check.
        next: (token) => (token?.access_token ? this.enter(number, type) : this.explain(null, NOT_CHECKED)),
        error: (failure: unknown) => this.explainRefusal(failure, code),
      });
  }

  changeNumber(): void {
    this.analytics.logEvent(LoginEvent.CHANGE_PHONE_NUMBER);
    this.goBack(Routes.auth.pages.signIn.url);
  }

  usePuk(): void {
    this.toaster.destroy();
    void this.navigation.navigateForward(Routes.auth.pages.puk.url, { animation: authPageTransition });
  }

  useSms(): void {
    this.goBack(Routes.auth.pages.otp.url);
  }

  /** Shows this text, unless the reason of the failure was shown already. `key` is a translation key. */
  explain(failure: unknown, key: string): void {
    this.errors.explain(failure, this.translate.instant(key));
  }

  private explainRefusal(failure: unknown, code: string): void {
    // Say 1234 fails unexplained while the network is up: it is remembered as doubtful. If 1234 is
    // then refused with an explained failure, the text about a used code is shown. A PUK arrives
    // here with an empty code and never matches. show() is needed, as explain() stays silent about
    // explained failures.
    if (isExplained(failure) && code && code === this.doubtfulCode) {
      return this.errors.show(this.translate.instant('sign-in.code-used'));
    }
    if (!isExplained(failure) && this.network.isNetworkConnected) this.doubtfulCode = code;
    this.explain(failure, NOT_CHECKED);
  }

  private goBack(url: string): void {
    this.toaster.destroy();
    void this.navigation.navigateBack(url, { animation: authPageTransition });
  }

  private enter(number: string, type: CodeType): void {
    // Nothing below may run for an abandoned number, or its owner would be led on under another
    // session.
    if (this.session.getParentSession() !== number) {
      // meanwhile the subscriber has gone back to enter another number
      this.tokens.removeToken(number);
      return;
    }
    this.tokens.removeToken(ANONYMOUS);
    this.storage.set(StorageKey.LOGIN_WITH_PUK, type === 'puk');
    this.storage.set(StorageKey.TIME_OF_LOGIN, new Date());
    this.analytics.logEvent(type === 'otp' ? LoginEvent.NEXT_FROM_OTP : LoginEvent.NEXT_FROM_PUK);
    // Makes the biometric page the new root, yet lets it slide in like a step forward.
    void this.navigation.navigateRoot(Routes.biometric.url, {
      animation: authPageTransition,
      animationDirection: 'forward',
    });
    // Sent after the navigation has begun, which does not wait for it.
    this.statistic
      .set([
        {
          operationId: StatisticOperation.PARENT_LOGIN,
          pageId: StatisticOperation.MOB_APP,
          serviceCode: type,
          imei: Environment.version,
        },
      ])
      .subscribe();
  }
}
