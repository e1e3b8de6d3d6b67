import { Service, inject } from '@angular/core';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { OrderKind } from '../../core/tables/orders';
import { BonusBalance, BonusesBefore } from '../tables/bonus';

/** The operator counts late what an exchange has cost: until he shows it, nobody spends the same bonuses twice. */
@Service()
export class SpentBonusesService {
  private readonly orders = inject(OpenOrdersService);

  /** Exchanges that a balance has shown by now: what is there again was earned since. */
  private readonly shown = new Set<string>();

  /** What a number has left, by an answer that may be older than its exchanges. */
  countOff(number: string, answer: BonusBalance): BonusBalance {
    const missing = this.find(number).filter(({ before }) => answer.balance >= before);
    return { ...answer, balance: missing.reduce((left, { cost }) => left - cost, answer.balance) };
  }

  /** This answer has taken the place of all earlier ones. */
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
