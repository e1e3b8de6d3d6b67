import { Injector, Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CounterMark, hasMoved } from '../account/counter-mark';
import { CountersService } from '../account/counters.service';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { FIGURE_ROWS, rowsOf } from '../tables/cached-rows';
import { OpenOrder } from '../tables/orders';
import { OrderFollower } from './order-follower';

/**
 * Marks the answers that an order makes out of date. The balance and the allowances are loaded again at once.
 */
@Service()
export class OrderFiguresService {
  private readonly injector = inject(Injector);
  private readonly rows = inject(CachedRowWriterService);

  /** Orders whose effect the loaded figures contain already, so that they need not be loaded again. */
  private readonly counted = new Set<string>();

  /** Marks the rows as old. They are still used if the operator cannot be reached. */
  outdate({ id, number }: OpenOrder, follower: OrderFollower | null): void {
    const rows = follower?.rows ?? [];
    const old = this.counted.has(id) ? rows.filter((row) => !FIGURE_ROWS.includes(row)) : rows;
    this.rows.distrust(...rowsOf(number, old));
  }

  /** Loads the balance and the allowances of the number again, for all pages that show them. */
  renew({ id, number }: OpenOrder, follower: OrderFollower | null): void {
    if (this.counted.has(id) || !follower?.rows.some((row) => FIGURE_ROWS.includes(row))) return;
    this.counters.renew(number).subscribe({ error: () => undefined });
  }

  /** Whether the counter of a renewed add-on was filled; null while it was not. */
  isCounted({ id, number }: OpenOrder, counter: CounterMark): Observable<true | null> {
    this.rows.distrust(...rowsOf(number, FIGURE_ROWS));
    return this.counters.renew(number).pipe(
      map((allowances) => {
        // another number is on view, so nobody sees the counters
        if (!allowances) return true;
        if (!hasMoved(counter, allowances.counters)) return null;
        this.counted.add(id);
        return true;
      }),
    );
  }

  /** Created late, as most runs of the app order nothing. */
  private get counters(): CountersService {
    return this.injector.get(CountersService);
  }
}
