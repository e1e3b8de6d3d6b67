import { Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** Covers the whole screen while the app must not be touched. */
@Service()
export class SpinnerService {
  readonly spinner$ = new BehaviorSubject(false);

  set spinner(isShown: boolean) {
    this.spinner$.next(isShown);
  }
}
