import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import { Order } from '../../core/orders/order';
import { RefusedError } from '../../core/orders/refusal.service';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { ProcessStatus } from '../../core/tables/process';
import { BarringState } from '../tables/blockers';
import { BlockService } from './block.service';

/** What the ledger has to know of a change of a block. Blocking a number, or freeing it, twice does no harm. */
@Service()
export class BlockOrderService {
  private readonly blocks = inject(BlockService);
  private readonly translate = inject(TranslateService);

  toOrder(code: string, state: BarringState, number: string): Order {
    const isLifted = state === BarringState.LIFT;
    return {
      kind: OrderKind.BLOCK,
      number,
      subject: code,
      item: state,
      name: this.translate.instant(isLifted ? 'orders.unblock' : 'orders.block') as string,
      isHarmless: true,
      send: () =>
        this.blocks.changeBarringService(code, state, number).pipe(
          map((answer) => {
            if (answer?.status !== ProcessStatus.FAILED) return answer && {};
            const key = isLifted ? LinkKey.E_OK_POST_GRACE_BLOCKING_REMOVE_ERROR : '';
            throw new RefusedError('The block was not changed', key);
          }),
        ),
    };
  }
}
