import { Service, inject } from '@angular/core';
import { Observable, catchError, throwError } from 'rxjs';
import { readFailure } from '../common/failure-reader';
import { WordingService } from '../settings/wording.service';
import { LinkEntry } from '../tables/link-key';

/** Thrown by who sends an order when it was not sent, or when the answer itself says no. */
export class RefusedError extends Error {
  /** The key of the operator's words for it; nothing where there are none. */
  readonly key: string;

  constructor(message?: string, key = '') {
    super(message);
    this.key = key;
  }
}

/** What an order has to know before it leaves: when that cannot be learnt, nothing was ordered. */
export function beforeOrder<T>(look$: Observable<T>): Observable<T> {
  return look$.pipe(
    catchError((failure: unknown) => throwError(() => Object.assign(Object(failure), { isUnsent: true }))),
  );
}

const REFUSED = { FIRST: 400, LAST: 499 } as const;
/** The server gave up waiting for the rest of the order, or for whoever carries it out. */
const TIMED_OUT = 408;

/** Tells a no from an answer that got lost. */
@Service()
export class RefusalService {
  private readonly wording = inject(WordingService);

  /** The server has said no, or nothing has left the phone. Whatever else has failed may have been carried out. */
  isRefusal(failure: unknown): boolean {
    if (failure instanceof RefusedError || this.isUnsent(failure)) return true;
    const { status } = readFailure(failure);
    if (status === TIMED_OUT) return false;
    return (status >= REFUSED.FIRST && status <= REFUSED.LAST) || !!this.findWording(failure);
  }

  /** Nothing has left the phone. */
  isUnsent(failure: unknown): boolean {
    return (
      typeof failure === 'object' && failure !== null && 'isUnsent' in failure && failure.isUnsent === true
    );
  }

  /** The operator's own words for it. */
  findWording(failure: unknown): LinkEntry | undefined {
    const { errorKey, body } = readFailure(failure);
    // payments and their bank name it by a code
    const keys = failure instanceof RefusedError ? [failure.key] : [errorKey, body['code']];
    return keys
      .map((key) => (typeof key === 'string' && key ? this.wording.find(key) : undefined))
      .find((wording) => wording?.link);
  }
}
