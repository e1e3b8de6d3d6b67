import { Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/**
 * Whether the owner has got in, in this run of the app: the code was right, and so was the PIN. Until then nothing that he
 * has ordered is followed or told.
 */
@Service()
export class OwnerEntryService {
  readonly isIn$ = new BehaviorSubject(false);
}
