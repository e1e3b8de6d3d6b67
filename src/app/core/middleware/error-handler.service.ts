import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { ReplaySubject, Subject, finalize } from 'rxjs';
import { SharedService } from '../bus/shared.service';
import { SpinnerService } from '../bus/spinner.service';
import { readFailure } from '../common/failure-reader';
import { SessionService } from '../session/session.service';
import { TokenService, isExpired } from '../session/token.service';
import { ApiErrorKey, CustomErrorCode, DRAWER_KEYS, OWNER_KEYS, TOASTER_KEYS } from '../tables/api-error-key';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { Routes } from '../tables/routes';
import { CallNumberService } from './call-number.service';
import { ErrorToasterService } from './error-toaster.service';
import { markExplained } from './explained-failures';
import { MwFailure, MwRequest } from './mw-request';
import { IS_KEPT_OUT } from './owner-calls.service';

/**
 * Milliseconds without a failure, after which the next one is explained again. Of many at once, only the
 * first is.
 */
const REST = 1000;
const BARRING_SWITCH_DELAY = 2000;

interface FailedCall extends Partial<MwRequest> {
  /** The token with which the call was sent. */
  readonly token?: string;
}

/** The session is over: with which page the app starts anew, and what is to be told there. */
export interface SessionEnd {
  readonly page: string;
  readonly reason?: string;
}

/** The page to which the app leads says why the session has ended. */
const TOLD_BY_PAGE: SessionEnd = { page: Routes.endSession.url };

/** What a failed call means for the subscriber: a toaster, the owner's own number again, or the end of the session. */
@Service()
export class ErrorHandlerService {
  private readonly callNumber = inject(CallNumberService);
  private readonly errors = inject(ErrorToasterService);
  private readonly isKeptOut = inject(IS_KEPT_OUT);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly spinner = inject(SpinnerService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  /** Replayed, as the listener that ends the session may be loaded only after the first refusal. */
  readonly logout$ = new ReplaySubject<SessionEnd>(1);
  /** True: go back to the number that signed in. */
  readonly setParentSession$ = new Subject<boolean>();
  /** A number whose access was withdrawn. */
  readonly changeSessionModal$ = new Subject<string>();
  /** An error key whose wording is shown in a warning drawer. */
  readonly error$ = new Subject<string>();

  private isAskingGate = false;
  private rest?: ReturnType<typeof setTimeout>;
  /** The reason that the subscriber was told in the burst of failures that is still going on. */
  private toldReason = '';

  /** Acts on the failure of a call, and remembers whether the subscriber was told of it. */
  handle(failure: MwFailure, method?: HttpMethod, request?: FailedCall): void {
    if (this.handleError(failure.status, failure.error, method, request)) markExplained(failure);
  }

  /** Answers whether the subscriber was told the reason. */
  handleError(status: number, body?: string | null, method?: HttpMethod, request?: FailedCall): boolean {
    this.spinner.spinner = false;
    switch (status) {
      case CustomErrorCode.BLOCKER_GRACE_BARRING:
        return this.once(body ?? '', () => this.leaveBarredNumber(body ?? ''));
      case 401: {
        const number = this.callNumber.of(request);
        if (request?.token && this.isOutdated(request.token, number)) return false;
        return this.once(`401 ${number}`, () => this.refuseNumber(number));
      }
      case 400:
      case 403: {
        if (isSilent(method, request)) return false;
        const { errorKey } = readFailure({ error: body });
        return this.once(errorKey, () => this.explain(errorKey, request));
      }
      default:
        return false;
    }
  }

  private once(reason: string, act: () => boolean): boolean {
    const isResting = this.rest !== undefined;
    clearTimeout(this.rest);
    this.rest = setTimeout(() => (this.rest = undefined), REST);
    if (!isResting) this.toldReason = act() ? reason : '';
    return !!reason && reason === this.toldReason;
  }

  private leaveBarredNumber(text: string): boolean {
    if (this.session.isParentSession) {
      this.endSession({ page: Routes.auth.pages.signIn.url, reason: text });
    } else {
      this.errors.show(text);
      this.returnToOwner(BARRING_SWITCH_DELAY);
    }
    return true;
  }

  /** Called when the server refuses the number's token. During technical works it refuses all tokens. */
  private refuseNumber(number: string | null): boolean {
    if (!this.tokens.isParentTokenExist) return false;
    const owner = this.session.getParentSession();
    if (!number || (number !== owner && number !== this.session.getSession())) {
      this.tokens.removeToken(number);
      return false;
    }
    if (this.isAskingGate) return true;
    this.isAskingGate = true;
    this.isKeptOut()
      .pipe(finalize(() => (this.isAskingGate = false)))
      .subscribe((isKeptOut) => {
        // somebody else may have signed in meanwhile
        if (!isKeptOut && owner === this.session.getParentSession()) this.withdraw(number);
      });
    return true;
  }

  /** The refusal of a token that was replaced meanwhile, or has run out, says nothing of the session. */
  private isOutdated(token: string, number: string | null): boolean {
    const current = this.tokens.getToken(number, false);
    return this.tokens.isReplaced(token, number) || (!!current.access_token && isExpired(current));
  }

  private withdraw(number: string): void {
    if (number === this.session.getParentSession()) return void this.endSession(TOLD_BY_PAGE);
    this.tokens.removeToken(number);
    if (number !== this.session.getSession()) return;
    this.changeSessionModal$.next(number);
    this.returnToOwner();
  }

  private explain(key: string, request?: FailedCall): boolean {
    const isRefusal = TOASTER_KEYS.includes(key) || DRAWER_KEYS.includes(key);
    if (!this.tokens.isParentTokenExist) {
      // there is no drawer before the sign-in
      if (isRefusal) this.errors.show(this.wording(key));
      return isRefusal;
    }
    if (TOASTER_KEYS.includes(key)) this.errors.show(this.wording(key));
    if (DRAWER_KEYS.includes(key)) this.error$.next(key);
    if (OWNER_KEYS.includes(key)) this.returnToOwner();
    return key === ApiErrorKey.INVALID_GRAND ? this.forgetToken(this.callNumber.of(request)) : isRefusal;
  }

  /** The token of another number is asked for anew by its next call; without the owner's there is no session. */
  private forgetToken(number: string | null): boolean {
    if (number === this.session.getParentSession()) return this.endSession(TOLD_BY_PAGE);
    this.tokens.removeToken(number);
    return false;
  }

  private endSession(end: SessionEnd): true {
    this.tokens.removeToken(this.session.getParentSession());
    this.logout$.next(end);
    return true;
  }

  private returnToOwner(delay = 0): void {
    if (delay) setTimeout(() => this.setParentSession$.next(true), delay);
    else this.setParentSession$.next(true);
    this.navigation.navigateForward(Routes.main.pages.home.url);
  }

  /** The operator's words, else the app's own: there are some for each of these keys. */
  private wording(key: string): string {
    return this.shared.links$.value[key]?.link || this.translate.instant(`links.${key}.link`);
  }
}

/** Offers that cannot be loaded are never explained. */
function isSilent(method?: HttpMethod, request?: FailedCall): boolean {
  const profile = request?.params?.['profile'] ?? /[?&]profile=([^&]*)/.exec(request?.url ?? '')?.[1];
  return method === HttpMethod.GET && profile === MwProfile.DUA;
}
