import { Service, inject } from '@angular/core';
import { Observable, filter } from 'rxjs';
import { CallNumberService } from '../middleware/call-number.service';
import { SessionService } from '../session/session.service';
import { OrderWordsService } from './order-words.service';

/** What somebody taps is meant for the number that he sees, whatever he goes on to while the answers are slow. */
@Service()
export class AskedNumberService {
  private readonly callNumber = inject(CallNumberService);
  private readonly session = inject(SessionService);
  private readonly words = inject(OrderWordsService);

  /** For whom a tap is meant now. */
  get current(): string {
    return this.callNumber.of() ?? '';
  }

  /**
   * Whether it is still on view: a question about it must not open over another number. Who has gone on hears that
   * nothing was ordered.
   */
  isOnView(number: string): boolean {
    if (number === this.current) return true;
    this.words.tellLeft(number);
    return false;
  }

  /** Tells once another number is on view: from then on the ledger tells how an order ends. */
  whenLeft(number: string): Observable<unknown> {
    return this.session.selectedAccount$.pipe(filter(() => number !== this.current));
  }
}
