import { Service, inject } from '@angular/core';
import {
  Observable,
  catchError,
  defer,
  finalize,
  first,
  interval,
  map,
  of,
  shareReplay,
  startWith,
  switchMap,
  tap,
  throwError,
  timeout,
} from 'rxjs';
import { BRIDGE } from '../../device/plugins/bridge';
import { phoneWithCountryCode } from '../common/phone-number';
import { MwToken } from '../session/mw-token';
import { SessionService } from '../session/session.service';
import { ANONYMOUS, TokenService, isExpired, isPast } from '../session/token.service';
import { StorageService } from '../storage/storage.service';
import { ApiErrorKey, CustomErrorCode } from '../tables/api-error-key';
import { HttpErrorKind, HttpMethod } from '../tables/http';
import { StorageKey } from '../tables/storage-key';
import { AuthProfile, GrantType } from '../tables/token-endpoint';
import { ErrorHandlerService } from './error-handler.service';
import { HttpService, NO_ANSWER } from './http.service';
import { MwFailure, MwRequest } from './mw-request';
import { TokenCall, TokenEndpointService } from './token-endpoint.service';

/** Milliseconds after a refusal for which the same token is not asked for again. */
const REST = 150;
/**
 * If another tab renews the token, its answer can come later: how many milliseconds apart, and how often, to
 * look for it.
 */
const [LOOK, LOOKS] = [100, 20];

/** Obtains and renews tokens. Callers that need the same token at the same time share one request. */
@Service()
export class MwAuthService {
  private readonly endpoint = inject(TokenEndpointService);
  private readonly errors = inject(ErrorHandlerService);
  private readonly http = inject(HttpService);
  private readonly isPhone = inject(BRIDGE).isPhone;
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  private readonly running = new Map<string, Observable<MwToken | null>>();
  /**
   * Requests that have no answer yet, each with its number. Some of them have timed out for their callers.
   */
  private readonly unanswered = new Map<TokenCall, string>();
  private readonly resting = new Set<string>();

  /** The token to use for the number (the active one when absent), or null when none may be used now. */
  post(
    request?: Pick<MwRequest, 'isParentRequest'> | null,
    number?: string | null,
    code?: string | null,
    puk?: string | null,
  ): Observable<MwToken | null> {
    return defer(() => {
      const owner = this.session.getParentSession() ?? '';
      if (code || puk) return this.signIn(number || owner, code, puk);
      if (!this.tokens.isParentTokenExist) return this.anonymous();
      const target = (!request?.isParentRequest && (number || this.session.getSession())) || owner;
      return this.ofAccount(owner, target, !!number);
    });
  }

  /** A new token for the home-screen widgets, or null when none is needed. */
  getWidgetTokenRequest(): Observable<MwToken | null> {
    return defer(() => {
      const { isParentTokenExist, isParentTokenExpired, isWidgetTokenExpired, parentToken } = this.tokens;
      if (!isParentTokenExist || !isWidgetTokenExpired) return of(null);
      const password = isParentTokenExpired ? parentToken.refresh_token : parentToken.access_token;
      const number = this.session.getParentSession() ?? '';
      const call = renewal(AuthProfile.ZUZUDUDURI_WIDGET, this.tokens.getWidgetToken(), number, password);
      return this.once(AuthProfile.ZUZUDUDURI_WIDGET, this.widget(call));
    });
  }

  private signIn(number: string, code?: string | null, puk?: string | null): Observable<MwToken | null> {
    const call = puk
      ? password(AuthProfile.MYTL_LOGIN_PUK, phoneWithCountryCode(number), puk)
      : password(AuthProfile.MYTL_LOGIN_OTP, String(this.tokens.otp?.id ?? ''), code);
    return this.endpoint.ask(call).pipe(
      map((answer) => this.tokens.setToken(answer, number)),
      tap((token) => {
        if (token) this.tokens.otp = null;
      }),
      catchError((failure: MwFailure) => {
        // A bare refusal says nothing to the subscriber; here it can only mean a wrong code.
        const isBare = failure.status === 401 || failure.error?.includes(ApiErrorKey.INVALID_GRAND);
        const error = puk ? ApiErrorKey.UAA_INVALID_PUK : ApiErrorKey.OTP_VALIDATION;
        const refusal = isBare ? { status: 400, error: JSON.stringify({ error }) } : failure;
        this.report(refusal, number);
        return throwError(() => refusal);
      }),
    );
  }

  private anonymous(): Observable<MwToken | null> {
    const token = this.tokens.getToken();
    if (token.access_token) return of(token);
    return this.load(ANONYMOUS, { grant: GrantType.ANONYMOUS, profile: AuthProfile.ZUZUDUDURI });
  }

  /** Every other number of the account opens with the owner's token, so that one is renewed first. */
  private ofAccount(owner: string, target: string, isGiven: boolean): Observable<MwToken | null> {
    if (isPast(this.tokens.parentToken.refresh_token_expires_in)) {
      this.errors.handleError(401, null, HttpMethod.POST, { phone: owner });
      return of(null);
    }
    return this.owner(owner).pipe(
      switchMap((ownerToken) => {
        if (!ownerToken || target === owner) return of(ownerToken);
        const token = this.tokens.getToken(target, false);
        if (!isExpired(token)) return of(token);
        const profile =
          isGiven && this.session.getAccessType()
            ? AuthProfile.ZUZUDUDURI_PERSONAL_ACCOUNT
            : AuthProfile.ZUZUDUDURI_RELATED_PARTY;
        return this.load(target, renewal(profile, token, target, ownerToken.access_token));
      }),
    );
  }

  private owner(number: string): Observable<MwToken | null> {
    const token = this.tokens.parentToken;
    if (!isExpired(token)) return of(token);
    return this.load(number, renewal(AuthProfile.ZUZUDUDURI, token, number, token.refresh_token), () => {
      // Widgets that cannot be served must not keep a screen from loading.
      if (this.session.isParentSession) {
        this.getWidgetTokenRequest().subscribe({
          error: ({ status }: MwFailure) => console.warn('No token for the widgets', status),
        });
      }
    });
  }

  private load(number: string, call: TokenCall, done?: () => void): Observable<MwToken | null> {
    if (this.resting.has(number)) return of(null);
    const { login } = this;
    const heard = () => this.unanswered.delete(call);
    const answer = this.endpoint.ask(call).pipe(
      tap({ subscribe: () => this.unanswered.set(call, number), next: heard, error: heard }),
      // Who has signed out meanwhile leaves no token behind.
      map((token) => (this.login === login ? this.tokens.setToken(token, number) : null)),
      tap((token) => token && done?.()),
      catchError((failure: MwFailure) =>
        this.findRenewed(number, call, failure).pipe(
          switchMap((renewed) => {
            // the failure belongs to the last session
            if (this.login !== login) return throwError(() => failure);
            if (renewed) return of(renewed);
            this.resting.add(number);
            setTimeout(() => this.resting.delete(number), REST);
            this.report(failure, number);
            return throwError(() => failure);
          }),
        ),
      ),
    );
    return this.once(number, answer);
  }

  /**
   * A token that another tab, or an earlier call, has renewed meanwhile. The server renews each token only
   * once, so this request was refused.
   */
  private findRenewed(number: string, { grant }: TokenCall, failure: MwFailure): Observable<MwToken | null> {
    const isAwaited = grant === GrantType.REFRESH && isRefusal(failure);
    const looks = this.isPhone ? 1 : LOOKS;
    const isOver = (look: number) =>
      !isAwaited || (look >= looks && ![...this.unanswered.values()].includes(number));
    return interval(LOOK).pipe(
      startWith(0),
      map((_, index) => ({ token: this.tokens.getToken(number, false), isLast: isOver(index + 1) })),
      first(({ token, isLast }) => isLast || !isExpired(token)),
      map(({ token }) => (isExpired(token) ? null : token)),
    );
  }

  private widget(call: TokenCall): Observable<MwToken | null> {
    const { login } = this;
    return this.endpoint.ask(call).pipe(
      map((answer) => {
        // the widgets must not show the money of whoever was signed in before
        if (this.login !== login) return null;
        if (!this.tokens.getWidgetToken()) this.tokens.setWidgetToken(answer);
        return answer;
      }),
      catchError(({ error }: MwFailure) =>
        throwError((): MwFailure => ({ status: CustomErrorCode.WIDGET_CUSTOM_ERROR_CODE, error })),
      ),
    );
  }

  private report(failure: MwFailure, number: string): void {
    if (isRefusal(failure)) this.errors.handle(failure, HttpMethod.POST, { phone: number });
  }

  /** Stands for the session: the owner, and when he signed in. */
  private get login(): string {
    const isSignedIn = this.tokens.isParentTokenExist;
    return isSignedIn
      ? `${this.session.getParentSession()} ${this.storage.get(StorageKey.TIME_OF_LOGIN)}`
      : '';
  }

  /**
   * Shares one request for each token. It goes on even after its callers have timed out, as the server may
   * have replaced the old token already.
   */
  private once(name: string, load: Observable<MwToken | null>): Observable<MwToken | null> {
    const key = `${this.login} ${name}`;
    const running =
      this.running.get(key) ??
      load.pipe(
        shareReplay(1),
        timeout({ first: this.http.patience, with: () => throwError(tooLate) }),
        finalize(() => this.running.delete(key)),
        shareReplay(1),
      );
    this.running.set(key, running);
    return running;
  }
}

const tooLate = (): MwFailure => ({ status: NO_ANSWER, name: HttpErrorKind.TIMEOUT });

function isRefusal({ status }: MwFailure): boolean {
  return status === 400 || status === 401;
}

function renewal(
  profile: AuthProfile,
  token: MwToken | null,
  number: string,
  secret: string | undefined,
): TokenCall {
  const canRenew = token?.expires_in && token.refresh_token && !isPast(token.refresh_token_expires_in);
  if (!canRenew) return password(profile, phoneWithCountryCode(number), secret);
  return { grant: GrantType.REFRESH, profile, form: { refresh_token: token.refresh_token ?? '' } };
}

function password(profile: AuthProfile, username: string, secret?: string | null): TokenCall {
  return { grant: GrantType.PASSWORD, profile, form: { username, password: secret ?? '' } };
}
