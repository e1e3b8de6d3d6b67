import { Service, inject } from '@angular/core';
import { Observable, catchError, throwError } from 'rxjs';
import { readFailure } from '../common/failure-reader';
import { WordingService } from '../settings/wording.service';
import { LinkEntry } from '../tables/link-key';

/** To be thrown if an order was not sent, or if its answer is a refusal. */
export class RefusedError extends Error {
  /** The key of the operator's text for the refusal; empty if there is none. */
  readonly key: string;

  constructor(message?: string, key = '') {
    super(message);
    this.key = key;
  }
}

/** Wraps a request that is made before an order. If it fails, the failure says that nothing was ordered. */
export function beforeOrder<T>(look$: Observable<T>): Observable<T> {
  return look$.pipe(
    catchError((failure: unknown) => throwError(() => Object.assign(Object(failure), { isUnsent: true }))),
  );
}

const REFUSED = { FIRST: 400, LAST: 499 } as const;
/** The status with which a server gives up waiting. The order may have been carried out. */
const TIMED_OUT = 408;

/** Tells refusals from lost answers. */
@Service()
export class RefusalService {
  private readonly wording = inject(WordingService);

  /** Whether the order was refused or not sent. After all other failures it may have been carried out. */
  isRefusal(failure: unknown): boolean {
    if (failure instanceof RefusedError || this.isUnsent(failure)) return true;
    const { status } = readFailure(failure);
    if (status === TIMED_OUT) return false;
    return (status >= REFUSED.FIRST && status <= REFUSED.LAST) || !!this.findWording(failure);
  }

  /** Whether nothing was sent. */
  isUnsent(failure: unknown): boolean {
    return (
      typeof failure === 'object' && failure !== null && 'isUnsent' in failure && failure.isUnsent === true
    );
  }

  /** The operator's text for the failure. */
  findWording(failure: unknown): LinkEntry | undefined {
    const { errorKey, body } = readFailure(failure);
    // payments name the reason by a code
    const keys = failure instanceof RefusedError ? [failure.key] : [errorKey, body['code']];
    return keys
      .map((key) => (typeof key === 'string' && key ? this.wording.find(key) : undefined))
      .find((wording) => wording?.link);
  }
}
