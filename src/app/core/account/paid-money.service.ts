import { Service, inject } from '@angular/core';
import { timeSince } from '../common/dates';
import { roundNumber } from '../common/numbers';
import { getFormatPhone } from '../common/phone-number';
import { MINUTE_MS } from '../common/times';
import { isAccepted } from '../orders/accepted-work';
import { BOOKING_TIME, OpenOrdersService } from '../orders/open-orders.service';
import { OrderKind } from '../tables/orders';

/** Two systems of the operator tell the money of a number, and each shows a payment when it likes. */
export type MoneyReader = 'balance' | 'counters';

/** Money that was paid for a number. */
export interface PaidMoney {
  readonly id: string;
  /** Hryvnias of the payment that are not spent yet. */
  readonly amount: number;
  /** Hryvnias that the number had before, with all earlier payments. */
  readonly before: number;
}

interface KnownPayment extends Omit<PaidMoney, 'before'> {
  readonly before?: number;
  /** Since when it is known to be paid; in milliseconds. */
  readonly paidAt: number;
}

/** Milliseconds for which the last balance of a number counts, once another number is on view. */
const MEMORY = 15 * MINUTE_MS;

/** What was paid counts until the operator's answers show it, or until it must have been booked: nobody pays it twice. */
@Service()
export class PaidMoneyService {
  private readonly orders = inject(OpenOrdersService);

  /** Payments that an answer has already shown. If their money is missing later, it was spent. */
  private readonly shown = new Set<string>();
  private readonly seen = new Map<string, { readonly money: number; readonly at: number }>();

  /** The money of a number: the answer, plus payments that it may not show yet. */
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

  /** The last known money of a number, even if another one is on view by now. */
  lastSeen(number: string): number | undefined {
    const { money, at = 0 } = this.seen.get(getFormatPhone(number)) ?? {};
    return timeSince(at) < MEMORY ? money : undefined;
  }

  /** The last payment that the app knows of, as long as the effects of its money may not show. */
  findLast(number: string | null): KnownPayment | undefined {
    return this.findPayments(number).at(-1);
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
    const payments = this.findPayments(number).filter(({ paidAt }) => timeSince(paidAt) < BOOKING_TIME);
    const bought = [...this.orders.done, ...this.orders.list().filter(isAccepted)].filter(
      (order) => order.number === getFormatPhone(number),
    );
    return payments.flatMap((payment) => {
      // without the balance from before, nobody can tell whether an answer contains the payment
      if (payment.before === undefined) return [];
      // whatever was bought after a payment is taken off the last payment before it
      const spent = bought
        .filter(({ startedAt }) => payments.findLast(({ paidAt }) => paidAt <= startedAt) === payment)
        .reduce((sum, { details }) => sum + (details?.price ?? 0), 0);
      return [{ ...payment, before: payment.before, amount: payment.amount - spent }];
    });
  }

  /** Payments for the number, without those into an account. */
  private findPayments(number: string | null): readonly KnownPayment[] {
    return this.orders.done
      .filter((order) => order.kind === OrderKind.TOP_UP && !order.subject)
      .filter((order) => order.number === getFormatPhone(number))
      .flatMap(({ id, endedAt: paidAt = 0, details: { amount, before } = {} }) =>
        amount ? [{ id, amount, paidAt, before: typeof before === 'number' ? before : undefined }] : [],
      );
  }
}

/** The money behind an answer, and the payments that it shows. */
export function reckon(
  answer: number,
  payments: readonly PaidMoney[],
): { readonly money: number; readonly shown: readonly string[] } {
  const awaited = payments.filter(({ before }) => answer <= before);
  // an answer above this sum is from before the payments, when the money that was spent since was still there
  const most = Math.max(...payments.map(({ amount, before }) => roundNumber(before + amount)));
  const others = answer <= most ? payments.filter((payment) => !awaited.includes(payment)) : [];
  const late = awaited.reduce((sum, { amount }) => sum + Math.max(0, amount), 0);
  return { money: late ? roundNumber(answer + late) : answer, shown: others.map(({ id }) => id) };
}
