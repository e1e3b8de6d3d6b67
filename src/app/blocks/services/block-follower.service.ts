import { Service, inject } from '@angular/core';
import { Observable, Subject, map } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { MINUTE_MS } from '../../core/common/times';
import { OrderFollower } from '../../core/orders/order-follower';
import { rowsOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { BarringState, Blockers } from '../tables/blockers';
import { BlockService } from './block.service';

/** Finds out by the blocks of the number whether one was set or lifted. */
@Service()
export class BlockFollowerService implements OrderFollower {
  private readonly blocks = inject(BlockService);
  private readonly writer = inject(CachedRowWriterService);
  private readonly found = new Subject<{ readonly number: string; readonly blockers: Blockers }>();

  /** The blocks of a number, after a change whose answer was lost has been found out. */
  readonly found$ = this.found.asObservable();

  readonly patience = 3 * MINUTE_MS;
  /** None: the screens that change a block show the result themselves. */
  readonly rows = [];

  findOut({ number, subject: code, details }: OpenOrder): Observable<boolean | null> {
    return this.blocks.getBlocksAnew(number).pipe(
      map((blockers) => {
        if (!blockers || !details?.item) return null;
        const { barrings = [], graceBarrings = [] } = blockers;
        const isBlocked =
          barrings.some(({ serviceCode, canUnblock }) => serviceCode === code && canUnblock) ||
          graceBarrings.some(({ serviceCode }) => serviceCode === code);
        const isDone = isBlocked === (details.item === BarringState.BLOCK);
        if (isDone) this.found.next({ number, blockers });
        return isDone;
      }),
    );
  }

  refresh({ number }: OpenOrder, isDone: boolean | null): void {
    if (isDone === null) this.writer.distrust(...rowsOf(number, [MwProfile.PRODUCT_BASED_DATA]));
  }
}
