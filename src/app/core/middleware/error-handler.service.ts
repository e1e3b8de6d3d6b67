import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { ReplaySubject, Subject } from 'rxjs';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { SharedService } from '../bus/shared.service';
import { SpinnerService } from '../bus/spinner.service';
import { readFailure } from '../common/failure-reader';
import { SessionService } from '../session/session.service';
import { TokenService } from '../session/token.service';
import { ApiErrorKey, CustomErrorCode, DRAWER_KEYS, OWNER_KEYS, TOASTER_KEYS } from '../tables/api-error-key';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { Routes } from '../tables/routes';
import { CallNumberService } from './call-number.service';
import { MwRequest } from './mw-request';

/** A burst of failures is answered once: the policy rests until this long after the last of them. */
const REST = 1000;
const BARRING_SWITCH_DELAY = 2000;
const SIGN_IN_TOASTER_DELAY = 1000;

type FailedCall = Partial<MwRequest>;

/** What a failed call means for the subscriber: a toaster, the owner's own number again, or the end of the session. */
@Service()
export class ErrorHandlerService {
  private readonly callNumber = inject(CallNumberService);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly spinner = inject(SpinnerService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  /** True: end the session. Who wipes the phone may begin to listen a moment after the first refusal. */
  readonly logout$ = new ReplaySubject<boolean>(1);
  /** True: go back to the number that signed in. */
  readonly setParentSession$ = new Subject<boolean>();
  /** A number whose access was withdrawn. */
  readonly changeSessionModal$ = new Subject<string>();
  /** An error key whose wording is shown in a warning drawer. */
  readonly error$ = new Subject<string>();

  private rest?: ReturnType<typeof setTimeout>;

  handleError(status: number, body?: string | null, method?: HttpMethod, request?: FailedCall): void {
    this.spinner.spinner = false;
    switch (status) {
      case CustomErrorCode.BLOCKER_GRACE_BARRING:
        return this.once(() => this.leaveBarredNumber(body ?? ''));
      case 401:
        return this.once(() => this.refuseNumber(this.callNumber.of(request)));
      case 400:
      case 403:
        if (isSilent(method, request)) return this.once(() => undefined);
        return this.once(() => this.explain(readFailure({ error: body }).errorKey, request));
    }
  }

  private once(act: () => void): void {
    const isResting = this.rest !== undefined;
    clearTimeout(this.rest);
    this.rest = setTimeout(() => (this.rest = undefined), REST);
    if (!isResting) act();
  }

  private leaveBarredNumber(text: string): void {
    if (this.session.isParentSession) {
      this.endSession(Routes.auth.pages.signIn.url);
      setTimeout(() => this.showToaster(text), SIGN_IN_TOASTER_DELAY);
    } else {
      this.showToaster(text);
      this.returnToOwner(BARRING_SWITCH_DELAY);
    }
  }

  /** The server no longer accepts the number's token. */
  private refuseNumber(number: string | null): void {
    if (!this.tokens.isParentTokenExist) return;
    if (number === this.session.getParentSession()) return this.endSession(Routes.endSession.url);

    this.tokens.removeToken(number);
    if (number && number === this.session.getSession()) {
      this.changeSessionModal$.next(number);
      this.returnToOwner();
    }
  }

  private explain(key: string, request?: FailedCall): void {
    if (!this.tokens.isParentTokenExist) {
      if (isSignInRefusal(key)) this.showToaster(this.wording(key));
      return;
    }
    if (TOASTER_KEYS.includes(key)) this.showToaster(this.wording(key));
    if (key === ApiErrorKey.INVALID_GRAND) this.forgetToken(this.callNumber.of(request));
    if (DRAWER_KEYS.includes(key)) this.error$.next(key);
    if (OWNER_KEYS.includes(key)) this.returnToOwner();
  }

  /** The token of another number is asked for anew by its next call; without the owner's there is no session. */
  private forgetToken(number: string | null): void {
    if (number === this.session.getParentSession()) this.endSession(Routes.endSession.url);
    else this.tokens.removeToken(number);
  }

  private endSession(page: string): void {
    this.tokens.removeToken(this.session.getParentSession());
    this.logout$.next(true);
    this.navigation.navigateRoot(page);
  }

  private returnToOwner(delay = 0): void {
    if (delay) setTimeout(() => this.setParentSession$.next(true), delay);
    else this.setParentSession$.next(true);
    this.navigation.navigateForward(Routes.main.pages.home.url);
  }

  /** The operator's words, else the app's own for the refusals that everybody may meet. */
  private wording(key: string): string {
    const ownKey = `links.${key}.link`;
    const own: string = this.translate.instant(ownKey);
    return this.shared.links$.value[key]?.link || (own === ownKey ? key : own);
  }

  private showToaster(content: string): void {
    this.toaster.init({ type: ToasterType.ERROR, content, isAnimated: true });
  }
}

/** Whether a toaster has told the subscriber why the sign-in failed; the page has to tell of any other failure. */
export function isExplained(failure: unknown): boolean {
  const { status, errorKey } = readFailure(failure);
  return (status === 400 || status === 403) && isSignInRefusal(errorKey);
}

function isSignInRefusal(key: string): boolean {
  return TOASTER_KEYS.includes(key) || DRAWER_KEYS.includes(key);
}

/** Offers fail without a word. */
function isSilent(method?: HttpMethod, request?: FailedCall): boolean {
  const profile = request?.params?.['profile'] ?? /[?&]profile=([^&]*)/.exec(request?.url ?? '')?.[1];
  return method === HttpMethod.GET && profile === MwProfile.DUA;
}
