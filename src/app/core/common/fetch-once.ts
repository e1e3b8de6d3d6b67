import { EMPTY, Observable, defer, finalize } from 'rxjs';

/** Fetches what a tap opens. The second tap of a hasty finger, while it is on its way, gets no answer. */
export function fetchOnce<T>(load: () => Promise<T>): Observable<T> {
  let isLoading = false;
  return defer(() => {
    if (isLoading) return EMPTY;
    isLoading = true;
    return defer(load).pipe(finalize(() => (isLoading = false)));
  });
}
