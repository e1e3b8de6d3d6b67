import { Service } from '@angular/core';
import { BehaviorSubject, Observable, filter, take } from 'rxjs';

/** Holds back what is sent for somebody who is signed in, until it is known that the app may be used. */
@Service()
export class OwnerCallsService {
  private readonly isAllowed$ = new BehaviorSubject(true);

  hold(): void {
    this.isAllowed$.next(false);
  }

  release(): void {
    this.isAllowed$.next(true);
  }

  /** Answers at once while nothing is held back. */
  whenAllowed(): Observable<boolean> {
    return this.isAllowed$.pipe(filter(Boolean), take(1));
  }
}
