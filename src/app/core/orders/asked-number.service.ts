import { Service, inject } from '@angular/core';
import { CallNumberService } from '../middleware/call-number.service';
import { OrderWordsService } from './order-words.service';

/** What somebody taps is meant for the number that he sees, whatever he goes on to while the answers are slow. */
@Service()
export class AskedNumberService {
  private readonly callNumber = inject(CallNumberService);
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
}
