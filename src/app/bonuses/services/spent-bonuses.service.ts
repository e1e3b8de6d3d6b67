import { Service, inject } from '@angular/core';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { OrderKind } from '../../core/tables/orders';
import { BonusBalance, BonusesBefore } from '../tables/bonus';

/** Takes spent bonuses off the balance until the operator does so, or they could be spent twice. */
@Service()
export class SpentBonusesService {
  private readonly orders = inject(OpenOrdersService);

  /**
   * Exchanges that the operator's balance has shown. If the bonuses are there again later, they were earned
   * since.
   */
  private readonly shown = new Set<string>();

  /** The bonuses that are left, if the answer may be older than the last exchanges. */
  countOff(number: string, answer: BonusBalance): BonusBalance {
    const missing = this.find(number).filter(({ before }) => answer.balance >= before);
    return { ...answer, balance: missing.reduce((left, { cost }) => left - cost, answer.balance) };
  }

  /** Notes which exchanges are part of this answer. */
  learn(number: string, { balance }: BonusBalance): void {
    for (const { id, before } of this.find(number)) if (balance < before) this.shown.add(id);
  }

  private find(number: string) {
    return this.orders.done
      .filter((order) => order.kind === OrderKind.BONUS_GIFT && order.number === number)
      .flatMap(({ id, details }) => {
        const { balance: before, cost = 0 } = (details?.before ?? {}) as Partial<BonusesBefore>;
        return before === undefined || this.shown.has(id) ? [] : [{ id, before, cost }];
      });
  }
}
