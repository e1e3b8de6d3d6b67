import { Service, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { BlockOrderService } from '../../blocks/services/block-order.service';
import { BarringCode, BarringState, Blockers } from '../../blocks/tables/blockers';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { getFormatPhone } from '../../core/common/phone-number';
import { Order } from '../../core/orders/order';
import { MwProfile } from '../../core/tables/mw-profile';

/** Blocks the numbers of a personal account, and takes them into use again. */
@Service()
export class NumberBlockingService {
  private readonly freshness = inject(FreshnessService);
  private readonly orders = inject(BlockOrderService);
  private readonly rows = inject(CachedRowWriterService);

  /** Whether the subscriber has blocked the number and may lift that again. */
  isBlocked({ barrings = [] }: Partial<Blockers>): boolean {
    return barrings.some(({ canUnblock }) => canUnblock);
  }

  /** The order that blocks the number or lifts the block, and the blocks that it has once that is done. */
  toOrder(blockers: Blockers, number: string): { readonly order: Order; readonly changed: Blockers } {
    const isBlocking = !this.isBlocked(blockers);
    const code = findCode(blockers, isBlocking);
    const order = this.orders.toOrder(code, isBlocking ? BarringState.BLOCK : BarringState.LIFT, number);
    const changed = mark(blockers, code, isBlocking);
    const send = () =>
      order.send().pipe(afterDone((answer) => (answer ? this.store(number, changed) : undefined)));
    return { order: { ...order, send }, changed };
  }

  /** Stores the change on the phone, as the operator may take minutes to show it. */
  private store(number: string, { graceBarring, barrings = [] }: Blockers): Observable<unknown> {
    return this.rows.change<{ characteristics?: object }>(
      rowOf(number),
      (record) => ({
        ...record,
        characteristics: { ...record.characteristics, graceBarring, barrings },
      }),
      this.freshness.minutes(),
    );
  }
}

function findCode({ barrings = [] }: Blockers, isBlocking: boolean): string {
  const own = barrings.find(({ canBlock, canUnblock }) => (isBlocking ? canBlock : canUnblock));
  return own?.serviceCode ?? BarringCode.userBlockSelf;
}

function mark(blockers: Blockers, code: string, isBlocked: boolean): Blockers {
  const { barrings = [], graceBarrings = [] } = blockers;
  const known = barrings.some(({ serviceCode }) => serviceCode === code);
  return {
    ...blockers,
    // other blocks, such as one for a debt, stay
    graceBarring: isBlocked || graceBarrings.some(({ serviceCode }) => serviceCode !== code),
    barrings: (known ? barrings : [...barrings, { serviceCode: code }]).map((barring) =>
      barring.serviceCode === code ? { ...barring, canBlock: !isBlocked, canUnblock: isBlocked } : barring,
    ),
  };
}

function rowOf(number: string): string {
  return `${getFormatPhone(number)}.${MwProfile.PRODUCT_BASED_DATA}`;
}
