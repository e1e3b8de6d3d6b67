import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { MINUTE_MS } from '../../core/common/times';
import { OrderFollower } from '../../core/orders/order-follower';
import { rowsOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { BarringState } from '../tables/blockers';
import { BlockService } from './block.service';

/** Finds out by the blocks of the number whether one was set or lifted. */
@Service()
export class BlockFollowerService implements OrderFollower {
  private readonly blocks = inject(BlockService);
  private readonly writer = inject(CachedRowWriterService);

  readonly patience = 3 * MINUTE_MS;
  /** Whoever has changed a block knows it before the operator tells of it. */
  readonly rows = [];

  findOut({ number, subject: code, details }: OpenOrder): Observable<boolean | null> {
    return this.blocks.getBlocksAnew(number).pipe(
      map((blockers) => {
        if (!blockers || !details?.item) return null;
        const { barrings = [], graceBarrings = [] } = blockers;
        const isBlocked =
          barrings.some(({ serviceCode, canUnblock }) => serviceCode === code && canUnblock) ||
          graceBarrings.some(({ serviceCode }) => serviceCode === code);
        return isBlocked === (details.item === BarringState.BLOCK);
      }),
    );
  }

  refresh({ number }: OpenOrder, isDone: boolean | null): void {
    if (isDone === null) this.writer.distrust(...rowsOf(number, [MwProfile.PRODUCT_BASED_DATA]));
  }
}
