import { MonoTypeOperatorFunction, catchError, of, throwError } from 'rxjs';
import { MwFailure } from './mw-request';

/**
 * For what many people have none of: an answer without a body says so to whom the phone knows of none either. For all others
 * the stored answer has stood in by then.
 */
export function noneIfEmpty<T>(none: NoInfer<T>): MonoTypeOperatorFunction<T> {
  return catchError((failure: MwFailure) => (failure.isEmpty ? of(none) : throwError(() => failure)));
}
