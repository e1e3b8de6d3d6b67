import { Service, inject } from '@angular/core';
import { Observable, filter } from 'rxjs';
import { CallNumberService } from '../middleware/call-number.service';
import { SessionService } from '../session/session.service';
import { OrderWordsService } from './order-words.service';

/**
 * Keeps the number that a tap was meant for, as the subscriber may switch to another one before the answers
 * come.
 */
@Service()
export class AskedNumberService {
  private readonly callNumber = inject(CallNumberService);
  private readonly session = inject(SessionService);
  private readonly words = inject(OrderWordsService);

  /** The number that a tap is meant for now. */
  get current(): string {
    return this.callNumber.of() ?? '';
  }

  /**
   * Whether the number is still on view, as a question about it must not open over another one. If it is not,
   * a toaster says that nothing was ordered.
   */
  isOnView(number: string): boolean {
    if (number === this.current) return true;
    this.words.tellLeft(number);
    return false;
  }

  /** Emits once another number is on view. From then on the ledger tells how an order ends. */
  whenLeft(number: string): Observable<unknown> {
    return this.session.selectedAccount$.pipe(filter(() => number !== this.current));
  }
}
