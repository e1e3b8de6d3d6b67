import { timeSince } from '../../core/common/dates';
import { roundNumber, writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { EFFECT_TIME } from '../../core/orders/open-orders.service';
import { BarringKey, EOkAction, EOkIssue } from '../../core/tables/e-ok';
import { BarringCode, Blockers, GraceBarring } from '../tables/blockers';

const LEAST_TOP_UP = 5;

/** A barring that a top-up lifts. */
const TOP_UP_KEYS: readonly string[] = [
  BarringKey.GRACE_CODE,
  BarringKey.FULL_BLOCK,
  BarringKey.LOW_BALANCE,
  BarringKey.NOT_PAID_BILL,
];

export interface FoundBarring {
  readonly barring: GraceBarring;
  /** One of `BarringKey`, or a key that the operator has added. */
  readonly key: string;
}

/** Whole hryvnias that bring the balance above zero. */
export function amountToLift(balance: number): number {
  return balance < 0 ? Math.trunc(-balance) + 1 : LEAST_TOP_UP;
}

/** The newest barring that the operator wants explained. */
export function newestBarring(
  { graceBarring, graceBarrings = [] }: Blockers,
  codes: Readonly<Record<string, string>> = BarringCode,
): FoundBarring | null {
  if (!graceBarring) return null;
  const known = graceBarrings.filter(({ serviceCode }) => Object.values(codes).includes(serviceCode));
  const [barring] = known.sort((one, other) => startOf(other).localeCompare(startOf(one)));
  const key = Object.keys(codes).find((name) => codes[name] === barring?.serviceCode);
  return barring && key ? { barring, key } : null;
}

export function toBarringIssue({ barring, key }: FoundBarring, balance: number): EOkIssue {
  const { name = '', description = '', serviceCode } = barring;
  const debt = amountToLift(balance);
  // a number that was not used for long is freed by a payment of at least `LEAST_TOP_UP`
  const amount = key === BarringKey.GRACE_CODE ? Math.max(LEAST_TOP_UP, debt) : debt;
  return {
    icon: 'error',
    title: name,
    description: fillHtml(description, { cost: writeAmount(amount) }),
    serviceCode,
    issueID: `blocking-${serviceCode}`,
    barringKey: key,
    ...fixOf(key, amount, !!barring.isActionDone),
  };
}

/** What is remembered of a barring that money lifts, for as long as the operator lists it. */
export interface SeenBarring {
  readonly serviceCode: string;
  /** The balance with which it was first seen. */
  readonly balance: number;
  /** When it turned out to be paid for; in milliseconds. */
  readonly paidAt?: number;
}

/**
 * Updates what is remembered. A barring counts as paid for if the app knows of a payment, or if the balance
 * has risen by the amount. If it stays all the same, it asks for money again.
 */
export function toSeenBarring(
  { barring: { serviceCode }, key }: FoundBarring,
  balance: number,
  earlier: SeenBarring | null,
  payment?: { readonly amount: number; readonly paidAt: number },
): SeenBarring {
  const isKnown =
    earlier?.serviceCode === serviceCode && timeSince(earlier.paidAt ?? Date.now()) < EFFECT_TIME;
  const seen: SeenBarring = isKnown ? earlier : { serviceCode, balance };
  // a number that was not used for long is freed by a payment, not by its balance
  const isForMoney = key !== BarringKey.GRACE_CODE;
  if (payment && (balance > 0 || payment.amount >= amountToLift(balance))) {
    if (isForMoney || payment.amount >= LEAST_TOP_UP) return { ...seen, paidAt: payment.paidAt };
  }
  const hasRisen = isForMoney && roundNumber(balance - seen.balance) >= amountToLift(seen.balance);
  return hasRisen && !seen.paidAt ? { ...seen, paidAt: Date.now() } : seen;
}

export function isLiftedByMoney({ key }: FoundBarring): boolean {
  return TOP_UP_KEYS.includes(key);
}

function fixOf(key: string, amount: number, isDone: boolean): Partial<EOkIssue> {
  if (key === BarringKey.POST_GRACE_CODE) {
    if (isDone) return {};
    return { action: EOkAction.REMOVE_BARRING, actionButtonText: 'buttons.activate-number' };
  }
  if (!TOP_UP_KEYS.includes(key)) return {};
  return isDone
    ? { topUpAmount: amount }
    : { topUpAmount: amount, action: EOkAction.TOP_UP, actionButtonText: 'buttons.top-up' };
}

function startOf({ startDate = '' }: GraceBarring): string {
  return startDate.toLowerCase();
}
