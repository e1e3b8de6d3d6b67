import { EMPTY, MonoTypeOperatorFunction, ObservableInput, defer, tap } from 'rxjs';
import { readFailure } from './failure-reader';

/**
 * Side work behind an operation that has succeeded: a statistic, a cached row, an offer. Nobody waits for it, and
 * its failure never makes the operation look failed.
 */
export function afterDone<T>(
  work: (result: T) => ObservableInput<unknown> | void,
): MonoTypeOperatorFunction<T> {
  return tap((result) => {
    defer(() => work(result) ?? EMPTY).subscribe({
      error: (failure: unknown) => console.warn('Side work failed', readFailure(failure).status || failure),
    });
  });
}
