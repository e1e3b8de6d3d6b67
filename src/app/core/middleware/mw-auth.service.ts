import { Service } from '@angular/core';
import { NEVER, Observable } from 'rxjs';
import { MwToken } from '../session/mw-token';
import { MwRequest } from './mw-request';

/** Obtains and renews tokens. */
@Service()
export class MwAuthService {
  /** The token to use for the number (the active one when absent), or null when none may be used now. */
  post(
    _request?: MwRequest,
    _number?: string | null,
    _code?: string,
    _puk?: string,
  ): Observable<MwToken | null> {
    return NEVER;
  }

  /** A new token for the home-screen widgets, or null when none is needed. */
  getWidgetTokenRequest(): Observable<MwToken | null> {
    return NEVER;
  }
}
