/*
 * Requests a token by a form POST whose client credentials depend on the profile. The call is
 * logged, sent through `HttpService` and read by `MwResponseService`; the outcome is then logged
 * under the same name. Token and failure both reach the caller unchanged.
 */
import { Service, inject } from '@angular/core';
import { Observable, tap } from 'rxjs';
import { Environment } from '../common/environment';
import { MINUTE_MS } from '../common/times';
import { MwToken } from '../session/mw-token';
import { StorageService } from '../storage/storage.service';
import { ContentType, HttpMethod } from '../tables/http';
import { SettingKey } from '../tables/setting-key';
import { AuthProfile, GrantType } from '../tables/token-endpoint';
import { ApiLoggerService } from './api-logger.service';
import { deviceHeaders } from './device-headers';
import { HttpService } from './http.service';
import { MwFailure } from './mw-request';
import { MwResponseService } from './mw-response.service';

export interface TokenCall {
  grant: GrantType;
  /**
   * Chooses the client credentials, the `Profile` header and the log name. The `Profile` in the
   * address stays the same for every call.
   */
  profile: AuthProfile;
  form?: Readonly<Record<string, string>>;
}

/**
 * Milliseconds to wait for a renewed token. The old one may work only once, so a lost answer means a new
 * sign-in.
 */
const RENEWAL_PATIENCE = MINUTE_MS;

/** Asks the middleware for one token. */
@Service()
export class TokenEndpointService {
  private readonly http = inject(HttpService);
  private readonly logger = inject(ApiLoggerService);
  private readonly response = inject(MwResponseService);
  private readonly storage = inject(StorageService);

  ask({ grant, profile, form = {} }: TokenCall): Observable<MwToken> {
    const name = `TOKEN-${profile}`;
    // Only a refresh carries its own `patience`; for other grants the key is absent, so the limit
    // of the HTTP service applies.
    const call = {
      method: HttpMethod.POST,
      url: `${Environment.rkUrl}/uaa/oauth/token?grant_type=${grant}&Profile=${AuthProfile.ZUZUDUDURI}`,
      headers: {
        ...deviceHeaders(this.storage),
        Accept: ContentType.JSON,
        Authorization: clientCredentials(profile),
        'Content-Type': ContentType.URLENCODED,
        Profile: profile,
        'X-Dev-Mode': this.storage.get<string>(SettingKey.X_DEV_MODE) ?? 'true',
      },
      form,
      ...(grant === GrantType.REFRESH && { patience: RENEWAL_PATIENCE }),
    };
    this.logger.saveRequestLog(name, { ...call, body: form });
    // Saves before it renders, so that the rendered log includes the outcome.
    const finish = (status: number, body: unknown) => {
      this.logger.saveResponseLog(name, { status, body });
      this.logger.renderApiLog(name);
    };
    return this.response.of<MwToken>(this.http.send(call), name).pipe(
      tap({
        // Only the token arrives here, without a status, so success is logged as 200.
        next: (token) => finish(200, token),
        error: ({ status, error }: MwFailure) => finish(status, error),
      }),
    );
  }
}

/**
 * Joins name and password with a colon and encodes them in Base64, as Basic authentication asks:
 * `a` and `b` give `Basic YTpi`. `btoa` throws on characters beyond Latin-1.
 */
function clientCredentials(profile: AuthProfile): string {
  const { rkBasicAuthUsername, rkBasicAuthPassword, rkWidgetUsername, rkWidgetPassword } = Environment;
  const isWidget = profile === AuthProfile.ZUZUDUDURI_WIDGET;
  const pair = isWidget ? [rkWidgetUsername, rkWidgetPassword] : [rkBasicAuthUsername, rkBasicAuthPassword];
  return `Basic ${btoa(pair.join(':'))}`;
}
