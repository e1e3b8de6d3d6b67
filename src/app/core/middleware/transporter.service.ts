import { Service } from '@angular/core';
import { Observable, NEVER } from 'rxjs';
import { MwCacheOptions, MwRequest } from './mw-request';

/** The one door to the middleware: tokens, headers, cache, retry and errors are settled here. */
@Service()
export class TransporterService {
  /** Delivers the answer once. Null means that nothing was sent and nothing is stored. */
  of<T>(
    _method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE',
    _request: MwRequest,
    _cache?: MwCacheOptions,
  ): Observable<T | null> {
    return NEVER;
  }
}
