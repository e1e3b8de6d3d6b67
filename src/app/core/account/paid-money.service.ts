import { Service, inject } from '@angular/core';
import { timeSince } from '../common/dates';
import { roundNumber } from '../common/numbers';
import { getFormatPhone } from '../common/phone-number';
import { MINUTE_MS } from '../common/times';
import { isAccepted } from '../orders/accepted-work';
import { BOOKING_TIME, OpenOrdersService } from '../orders/open-orders.service';
import { OpenOrder, OrderKind } from '../tables/orders';

/** Two systems of the operator tell the money of a number, and each shows a payment when it likes. */
export type MoneyReader = 'balance' | 'counters';

/** Money that was paid for a number. */
export interface PaidMoney {
  readonly id: string;
  /** Hryvnias that are left of it. */
  readonly amount: number;
  /** What the number had until then, with all that was paid earlier. */
  readonly before: number;
}

/** Until then a number that is not on view has most likely spent little of what was seen. */
const MEMORY = 15 * MINUTE_MS;

/** What was paid counts until the operator's answers show it, or until it must have been booked: nobody pays it twice. */
@Service()
export class PaidMoneyService {
  private readonly orders = inject(OpenOrdersService);

  /** Payments that a reader has shown by now: what is missing again was spent. */
  private readonly shown = new Set<string>();
  private readonly seen = new Map<string, { readonly money: number; readonly at: number }>();

  /** What a number has, by an answer that may be late. */
  countIn(number: string | null, reader: MoneyReader, answer: number): number {
    const { money, shown } = reckon(answer, this.findAwaited(number, reader));
    for (const id of shown) this.shown.add(`${reader} ${id}`);
    this.seen.set(getFormatPhone(number), { money, at: Date.now() });
    return money;
  }

  /** Whether the answers of a reader may still lack something that was paid. */
  isAwaited(number: string | null, reader: MoneyReader): boolean {
    return this.findAwaited(number, reader).length > 0;
  }

  /** What a number had a moment ago, whichever is on view now. */
  lastSeen(number: string): number | undefined {
    const { money, at = 0 } = this.seen.get(getFormatPhone(number)) ?? {};
    return timeSince(at) < MEMORY ? money : undefined;
  }

  /** Milliseconds for which money may still be on its way to the number; 0 where none is counted in. */
  timeLeft(number: string): number {
    const ends = this.find(number).map(({ paidAt }) => BOOKING_TIME - timeSince(paidAt));
    return Math.max(0, ...ends);
  }

  private findAwaited(number: string | null, reader: MoneyReader): readonly PaidMoney[] {
    return this.find(number).filter(({ id }) => !this.shown.has(`${reader} ${id}`));
  }

  private find(number: string | null): readonly (PaidMoney & { readonly paidAt: number })[] {
    const phone = getFormatPhone(number);
    const isOfNumber = (order: OpenOrder) => order.number === phone;
    const done = this.orders.done.filter(isOfNumber);
    const payments = done.flatMap(({ id, kind, subject, endedAt: paidAt = 0, details }) => {
      const { amount, before } = details ?? {};
      // the money of an account is not that of a number; and who has not seen the balance cannot tell when it has come
      const isCounted = kind === OrderKind.TOP_UP && !subject && amount && typeof before === 'number';
      return isCounted ? [{ id, amount, before, paidAt }] : [];
    });
    // what was bought since is paid with the last of it
    const bought = [...done, ...this.orders.list().filter(isOfNumber).filter(isAccepted)];
    const spentFrom = (payment: (typeof payments)[number]) =>
      bought
        .filter(({ startedAt }) => payments.findLast(({ paidAt }) => paidAt <= startedAt) === payment)
        .reduce((sum, { details }) => sum + (details?.price ?? 0), 0);
    return payments.map((payment) => ({ ...payment, amount: payment.amount - spentFrom(payment) }));
  }
}

/** The money behind an answer, and the payments that it shows. */
export function reckon(
  answer: number,
  payments: readonly PaidMoney[],
): { readonly money: number; readonly shown: readonly string[] } {
  const awaited = payments.filter(({ before }) => answer <= before);
  // more than that was there before something was bought: such an answer is older than the payments
  const most = Math.max(...payments.map(({ amount, before }) => roundNumber(before + amount)));
  const others = answer <= most ? payments.filter((payment) => !awaited.includes(payment)) : [];
  const late = awaited.reduce((sum, { amount }) => sum + Math.max(0, amount), 0);
  return { money: late ? roundNumber(answer + late) : answer, shown: others.map(({ id }) => id) };
}
