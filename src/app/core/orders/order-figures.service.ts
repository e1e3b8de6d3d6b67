import { Injector, Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CounterMark, hasMoved } from '../account/counter-mark';
import { CountersService } from '../account/counters.service';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { FIGURE_ROWS, rowsOf } from '../tables/cached-rows';
import { OpenOrder } from '../tables/orders';
import { OrderFollower } from './order-follower';

/** The answers of a number that an order makes old; its money and its allowances are asked for at once. */
@Service()
export class OrderFiguresService {
  private readonly injector = inject(Injector);
  private readonly rows = inject(CachedRowWriterService);

  /** Orders that the figures show already: nobody asks for those once more. */
  private readonly counted = new Set<string>();

  /** Old answers stay on the phone for whoever cannot ask. */
  outdate({ id, number }: OpenOrder, follower: OrderFollower | null): void {
    const rows = follower?.rows ?? [];
    const old = this.counted.has(id) ? rows.filter((row) => !FIGURE_ROWS.includes(row)) : rows;
    this.rows.distrust(...rowsOf(number, old));
  }

  /** Whoever shows the money and the allowances of the number hears of the new ones. */
  renew({ id, number }: OpenOrder, follower: OrderFollower | null): void {
    if (this.counted.has(id) || !follower?.rows.some((row) => FIGURE_ROWS.includes(row))) return;
    this.counters.renew(number).subscribe({ error: () => undefined });
  }

  /** Whether the counter that was ordered anew shows it, too; null while it does not. */
  isCounted({ id, number }: OpenOrder, counter: CounterMark): Observable<true | null> {
    this.rows.distrust(...rowsOf(number, FIGURE_ROWS));
    return this.counters.renew(number).pipe(
      map((allowances) => {
        // nobody looks at those of another number
        if (!allowances) return true;
        if (!hasMoved(counter, allowances.counters)) return null;
        this.counted.add(id);
        return true;
      }),
    );
  }

  /** Most runs order nothing. */
  private get counters(): CountersService {
    return this.injector.get(CountersService);
  }
}
