import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Observable, catchError, defer, map, of, retry, switchMap, tap, throwError, timeout } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { NetworkService } from '../../device/network.service';
import { MINUTE_MS } from '../common/times';
import { MwToken } from '../session/mw-token';
import { SessionService } from '../session/session.service';
import { ANONYMOUS, TokenService, isExpired } from '../session/token.service';
import { DbEntry } from '../storage/db-entry';
import { DbService } from '../storage/db.service';
import { OldRowsService } from '../storage/old-rows.service';
import { StorageService } from '../storage/storage.service';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { SettingKey } from '../tables/setting-key';
import { toAddress } from './address';
import { ApiLoggerService } from './api-logger.service';
import { CallNumberService } from './call-number.service';
import { DeviceDataService } from './device-data.service';
import { deviceHeaders } from './device-headers';
import { ErrorHandlerService } from './error-handler.service';
import { HttpCall, HttpService, NO_ANSWER } from './http.service';
import { MwAuthService } from './mw-auth.service';
import { MwCacheOptions, MwFailure, MwRequest } from './mw-request';
import { MwResponseService } from './mw-response.service';
import { OwnerCallsService } from './owner-calls.service';

const RETRY_DELAY = 500;
/** Milliseconds that an online call waits for the cache to open, and then for the row. */
const CACHE_PATIENCE = { OPENING: 500, LOOKUP: 3000 } as const;

/** A call on its way. */
interface Journey {
  method: HttpMethod;
  request: MwRequest;
  cache: MwCacheOptions;
  /** The phone number that the call acts for. */
  number: string | null;
  /** The name under which its answer is cached. */
  row: string | null;
  logName: string;
  /** The token with which it was last sent. */
  token?: string;
}

/** The one door to the middleware: tokens, headers, cache, retry and errors are settled here. */
@Service()
export class TransporterService {
  private readonly auth = inject(MwAuthService);
  private readonly callNumber = inject(CallNumberService);
  private readonly db = inject(DbService);
  private readonly device = inject(DeviceDataService);
  private readonly errors = inject(ErrorHandlerService);
  private readonly http = inject(HttpService);
  private readonly language = inject(LanguageService);
  private readonly logger = inject(ApiLoggerService);
  private readonly network = inject(NetworkService);
  private readonly oldRows = inject(OldRowsService);
  private readonly ownerCalls = inject(OwnerCallsService);
  private readonly response = inject(MwResponseService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /**
   * Delivers the answer once: the stored one while it is fresh or the phone is offline, else the server's. Null means
   * that nothing was sent and nothing is stored. Fails with an `MwFailure`.
   */
  of<T>(method: HttpMethod, request: MwRequest, cache: MwCacheOptions = {}): Observable<T | null> {
    return defer(() => {
      const number = this.callNumber.of(request);
      const journey: Journey = {
        method,
        request,
        cache,
        number,
        row: cache.key ? rowOf(number, cache.key) : null,
        logName: request.headers['profile'] ?? request.headers['Profile'] ?? cache.key ?? '',
      };
      return this.device.whenKnown().pipe(
        switchMap(() => this.network.whenKnown()),
        switchMap((isOnline) =>
          this.findRow<T>(journey, isOnline).pipe(
            // offline there is nothing to wait for: the call fails at once
            switchMap((row) => (row ? of(row.data) : this.ask<T>(journey, isOnline))),
          ),
        ),
      );
    });
  }

  /** What an earlier call has left in the cache, whatever its age. */
  peek<T>(request: MwRequest, { key = '' }: MwCacheOptions): Observable<DbEntry<T> | null> {
    return this.db.find<T>(rowOf(this.callNumber.of(request), key));
  }

  /** The stored answer, if it may stand for a new one. */
  private findRow<T>({ row, cache }: Journey, isOnline: boolean): Observable<DbEntry<T> | null> {
    if (!row) return of(null);
    if (!isOnline) return this.db.find<T>(row);
    // An old row is used only if the server does not answer. A cache that is still empty need not be opened.
    const isAtHand = this.db.isAtHand(row);
    if (this.oldRows.find(row) !== undefined || (this.db.isEmpty && !isAtHand)) return of(null);
    return (isAtHand ? of(true) : this.db.createDb()).pipe(
      timeout({ first: CACHE_PATIENCE.OPENING, with: () => of(false) }),
      switchMap((isOpen) => (isOpen ? this.db.find<T>(row) : of(null))),
      timeout({ first: CACHE_PATIENCE.LOOKUP, with: () => of(null) }),
      map((entry) => (entry && this.isFresh(entry, cache.expired) ? entry : null)),
    );
  }

  /**
   * Whether the row is fresh. One with more time left than `minutes` was written while the clock was ahead.
   * One more minute is allowed, as rows that end at a time of day get whole minutes.
   */
  private isFresh({ expireTime, language }: DbEntry, minutes = Infinity): boolean {
    const timeLeft = Date.parse(expireTime) - Date.now();
    const isInTime = minutes > 0 && timeLeft > 0 && timeLeft <= (minutes + 1) * MINUTE_MS;
    return isInTime && language === this.language.getLanguage();
  }

  private ask<T>(journey: Journey, isOnline: boolean): Observable<T | null> {
    // an order must not be sent later, when nobody expects it any more
    if (!isOnline && journey.method !== HttpMethod.GET)
      return throwError((): MwFailure => ({ status: NO_ANSWER, isUnsent: true }));
    const { isForAdmission, isEarly } = journey.request;
    const isHeld = isOnline && !isForAdmission && !isEarly && this.tokens.isParentTokenExist;
    return (isHeld ? this.ownerCalls.whenAllowed() : of(true)).pipe(
      switchMap((isAllowed) => (isAllowed ? this.token(journey) : of(null))),
      switchMap((token) => (token?.access_token ? this.fetch<T>(journey, token) : this.stored<T>(journey))),
      catchError((failure: MwFailure) => this.standIn<T>(journey, failure)),
    );
  }

  private token({ request, number }: Journey): Observable<MwToken | null> {
    return this.auth
      .post(request, number)
      .pipe(catchError((failure: MwFailure) => throwError(() => Object.assign(failure, { isUnsent: true }))));
  }

  /** Without a token, uses the stored answer of any age. Never to decide whether the app may be used. */
  private stored<T>({ row, request }: Journey): Observable<T | null> {
    return row && !request.isForAdmission
      ? this.db.find<T>(row).pipe(map((entry) => entry?.data ?? null))
      : of(null);
  }

  private standIn<T>({ row }: Journey, failure: MwFailure): Observable<T> {
    return (row ? this.db.find<T>(row) : of(null)).pipe(
      switchMap((entry) => {
        const isUsable = entry?.data && (!entry.ttl || entry.ttl > Date.now());
        return isUsable ? of(entry.data) : throwError(() => failure);
      }),
    );
  }

  private fetch<T>(journey: Journey, token: MwToken): Observable<T> {
    const { method, request, cache, number, row } = journey;
    const owner = this.session.getParentSession();
    const mark = row ? this.oldRows.find(row) : undefined;
    const ttl = cache.ttl ?? (method === HttpMethod.GET && cache.expired ? this.defaultTtl : undefined);
    const count = ttl && !cache.key?.includes(MwProfile.AVATAR) ? 1 : 0;
    return defer(() => this.send<T>(journey, token)).pipe(
      retry({ count, delay: RETRY_DELAY }),
      tap({
        next: (answer) => {
          this.log(journey, 200, answer);
          // Who has signed out meanwhile leaves no answers behind.
          if (!row || owner !== this.session.getParentSession()) return;
          const settle = mark === undefined ? undefined : this.oldRows.renew(row, mark);
          this.db.insert(row, answer, cache.expired, undefined, ttl).subscribe({
            next: (stored) => stored !== false && settle?.(),
            // A cache that is full or broken must not cost anybody the answer.
            error: () => undefined,
          });
        },
        error: (failure: MwFailure) => {
          this.log(journey, failure.status, failure.error);
          // the active number may be another one by now
          const call = { ...request, isParentRequest: false, phone: number ?? '', token: journey.token };
          this.errors.handle(failure, method, call);
        },
      }),
    );
  }

  private get defaultTtl(): number | undefined {
    return Number(this.storage.get(SettingKey.DB_TTL_MAIN)) || undefined;
  }

  private send<T>(journey: Journey, token: MwToken): Observable<T> {
    const isKnown = this.session.getSession() || this.session.getParentSession();
    if (!isKnown && !journey.request.isForceMode) {
      return throwError((): MwFailure => ({ status: 400, isUnsent: true }));
    }
    return this.exchange<T>(journey, token).pipe(
      catchError((failure: MwFailure) => {
        const isReplaceable =
          !this.tokens.isParentTokenExist ||
          isExpired(token) ||
          this.tokens.isReplaced(token.access_token, journey.number);
        if (failure.status !== 401 || !isReplaceable) return throwError(() => failure);
        return this.sendAgain<T>(journey, token, failure);
      }),
    );
  }

  /** Sends the call again with a new token, as the refused one had run out or was replaced. */
  private sendAgain<T>(journey: Journey, refused: MwToken, failure: MwFailure): Observable<T> {
    const isCurrent = this.tokens.getToken(ANONYMOUS).access_token === refused.access_token;
    if (isCurrent) this.tokens.removeToken(ANONYMOUS);
    return this.token(journey).pipe(
      switchMap((token) =>
        token?.access_token ? this.exchange<T>(journey, token) : throwError(() => failure),
      ),
    );
  }

  private exchange<T>(journey: Journey, token: MwToken): Observable<T> {
    const { method, request, cache, row, logName } = journey;
    journey.token = token.access_token;
    const call: HttpCall = {
      method,
      url: request.url,
      headers: this.headers(request, token),
      ...content(method, request),
    };
    this.logger.saveRequestLog(logName, { ...call, url: toAddress(call.url, call.params), body: call.json });
    // an empty answer must not replace what is in the cache
    const needsBody = !!row && method === HttpMethod.GET && !cache.canBeEmpty;
    return this.response.of<T>(this.http.send(call), logName, needsBody);
  }

  private headers({ headers, xDevMode }: MwRequest, token: MwToken): Record<string, string> {
    return {
      ...deviceHeaders(this.storage),
      Referer: this.router.url,
      Authorization: `Bearer ${token.access_token}`,
      'Accept-Language': this.language.getLanguage(true),
      'X-Dev-Mode': xDevMode ? String(this.storage.get(SettingKey.X_DEV_MODE) ?? true) : 'false',
      ...headers,
    };
  }

  private log({ logName }: Journey, status: number, body: unknown): void {
    this.logger.saveResponseLog(logName, { status, body });
    this.logger.renderApiLog(logName);
  }
}

function rowOf(number: string | null, key: string): string {
  return `${number ?? ''}.${key}`;
}

function content(method: HttpMethod, { params, body }: MwRequest): Pick<HttpCall, 'params' | 'json'> {
  switch (method) {
    case HttpMethod.GET:
    case HttpMethod.DELETE:
      return { params };
    case HttpMethod.PUT:
      return { json: params };
    default:
      return { json: body };
  }
}
