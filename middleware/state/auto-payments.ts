/*
 * Creates and checks the rules for automatic top-ups and describes them for the app. A rule stores
 * no status: it has a start time and a mark for suspension, and the status is worked out from
 * these and the payer's cards on each description. What is allowed depends on the subscriber's
 * schema, where POP has rules of its own.
 */
import { randomUUID } from 'node:crypto';
import { international, type Subscriber } from './subscriber.ts';
import type { AutoPayment, AutoPaymentRule, RuleOrder } from '../tables/auto-payment.ts';

/**
 * Milliseconds: a new or restarted rule is shown as inactive for half a minute.
 */
const activationTime = 30_000;
const limits = { all: 10, FIXED: 9, RATE_PLAN: 1 } as const;

export function newAutoPayment(
  receiverMsisdn: string,
  paymentMethod: AutoPayment['paymentMethod'],
): AutoPayment {
  return { id: randomUUID(), receiverMsisdn, paymentMethod, rules: [] };
}

/**
 * The id and the start time come after the spread, so they replace any that the order brings.
 */
export function newRule(order: RuleOrder): AutoPaymentRule {
  return { ...order, id: randomUUID(), activeFrom: Date.now() + activationTime };
}

/** Starts the activation of the rule again. */
export function activate(rule: AutoPaymentRule): void {
  // The wait starts anew, so even a rule that was active is shown as inactive until it is over.
  rule.activeFrom = Date.now() + activationTime;
  delete rule.isSuspended;
}

/** Whether there are too many rules: prepaid numbers may have several, postpaid ones only one. */
export function isOverLimit({ schema }: Subscriber, rules: readonly RuleOrder[]): boolean {
  // Nine fixed rules and one for the rate plan are allowed together, but ten fixed ones are not,
  // although the total is the same.
  const count = (type: 'FIXED' | 'RATE_PLAN') =>
    rules.filter(({ amount }) => amount?.amountType === type).length;
  return schema === 'POP'
    ? rules.length > 1
    : rules.length > limits.all || count('FIXED') > limits.FIXED || count('RATE_PLAN') > limits.RATE_PLAN;
}

/** Whether the rule is complete, and of one of the three kinds. */
export function isRule({ schema }: Subscriber, { ruleType, cycle, amount }: RuleOrder): boolean {
  // The day ends at 28, as each month has that day. A missing fixedValue becomes NaN, which is not
  // above 0, so the rule is refused.
  const { cycleType, dayOfTheMonth: day } = cycle;
  if (schema === 'POP') return ruleType === 'DIRECT_DEBIT' && cycleType === 'DAY_OF_MONTH' && !amount;
  if (ruleType !== 'REGULAR') return false;
  if (amount?.amountType === 'RATE_PLAN') {
    return cycleType === 'DAY_BEFORE_PAYMENT' && day === undefined && amount.fixedValue === undefined;
  }
  const isDay = day !== undefined && day >= 1 && day <= 28;
  return cycleType === 'DAY_OF_MONTH' && isDay && Number(amount?.fixedValue) > 0;
}

/** The setup in the form in which the app gets it. */
export function describe({ rules, ...setup }: AutoPayment, payer: Subscriber, owner: Subscriber): object {
  // Without a matching card of the payer, or a method that contains recurrent_id, all rules are
  // shown as inactive.
  const { id: method = '' } = setup.paymentMethod;
  const canPay = method.includes('recurrent_id') || payer.cards.some(({ token }) => token === method);
  return {
    ...setup,
    portalAccount: { id: international(payer.number), isOwner: payer === owner },
    rules: rules.map(({ activeFrom, isSuspended, ...rule }) => ({
      ...rule,
      ...stateOf(rule, canPay && !isSuspended, activeFrom),
    })),
  };
}

/**
 * The order of the tests matters: a rule that cannot be paid, or is suspended, shows that reason
 * even while its activation is pending.
 */
function stateOf(
  { cycle }: RuleOrder,
  canPay: boolean,
  activeFrom: number,
): { status: string; reason: string } {
  if (!canPay) return { status: 'INACTIVE', reason: 'Не вдалося списати кошти з картки' };
  if (activeFrom > Date.now()) return { status: 'INACTIVE', reason: 'Запит на активацію відправлено' };
  return { status: 'ACTIVE', reason: `Наступне поповнення ${nextDay(cycle.dayOfTheMonth ?? 20)}` };
}

/**
 * Today counts as past: on 10 March, day 10 gives 10 April. In December the month number becomes
 * 12, which Date.UTC turns into January of the next year. The days are those of UTC.
 */
function nextDay(day: number): string {
  const now = new Date();
  const date = new Date(
    Date.UTC(now.getUTCFullYear(), now.getUTCMonth() + Number(now.getUTCDate() >= day), day),
  );
  return date.toISOString().slice(0, 10).replaceAll('-', '.');
}
