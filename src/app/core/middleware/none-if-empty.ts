import { MonoTypeOperatorFunction, catchError, of, throwError } from 'rxjs';
import { MwFailure } from './mw-request';

/**
 * For things that many subscribers have none of. An answer without a body then means "none", but only if
 * there is no stored answer, which would have been used before.
 */
export function noneIfEmpty<T>(none: NoInfer<T>): MonoTypeOperatorFunction<T> {
  return catchError((failure: MwFailure) => (failure.isEmpty ? of(none) : throwError(() => failure)));
}
