import { InjectionToken, Service } from '@angular/core';
import { BehaviorSubject, Observable, filter, map, of, take } from 'rxjs';

/**
 * Asks the server whether the app is closed to everybody now; if so, another page opens. The routing provides
 * it, as it knows that page.
 */
export const IS_KEPT_OUT = new InjectionToken<() => Observable<boolean>>('IS_KEPT_OUT', {
  factory: () => () => of(false),
});

/** Holds back what is sent for somebody who is signed in, until it is known that the app may be used. */
@Service()
export class OwnerCallsService {
  /** Null while it is not known. */
  private readonly isAllowed$ = new BehaviorSubject<boolean | null>(true);

  hold(): void {
    this.isAllowed$.next(null);
  }

  release(): void {
    this.isAllowed$.next(true);
  }

  /** Drops the calls that wait: an order must not be sent by itself when the technical works are over. */
  refuse(): void {
    this.isAllowed$.next(false);
  }

  /** Emits whether calls may be sent. If none are held back, it does so at once. */
  whenAllowed(): Observable<boolean> {
    return this.isAllowed$.pipe(
      filter((isAllowed) => isAllowed !== null),
      map(Boolean),
      take(1),
    );
  }
}
