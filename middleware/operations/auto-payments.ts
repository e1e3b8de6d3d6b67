/*
 * Lets a subscriber list, create, change and delete automatic top-ups. The setups are stored with
 * the payer, in his autoPayments, so a change first has to find out who the payer is. The
 * operations check the request completely before they touch the stored list, and the private
 * functions at the end hold the checks and the lookup that they share. The answers are built by
 * describe, which also gets the caller's owner.
 */
import { operation, Refusal, type Call } from '../operation.ts';
import { activate, describe, isOverLimit, isRule, newAutoPayment, newRule } from '../state/auto-payments.ts';
import { international, national, type Subscriber } from '../state/subscriber.ts';
import type { AutoPayment, RuleOrder } from '../tables/auto-payment.ts';

const path = '/autopayment/api/v1/autopayment';
const msisdn = /^380\d{9}$/;
const statuses = /^(ACTIVATION|INACTIVE|ACTIVE|NO_SAVED_CARD|REMOVED)$/;
const query = { portalAccountId: msisdn, 'receiverMsisdn?': msisdn } as const;
const method = { 'id?': 'text', 'name?': 'text', paymentSystem: { id: 'number', 'name?': 'text' } } as const;
const rule = {
  ruleType: /^(REGULAR|DIRECT_DEBIT)$/,
  cycle: { cycleType: /^(DAY_OF_MONTH|DAY_BEFORE_PAYMENT)$/, 'dayOfTheMonth?': 'number' },
  'amount?': { amountType: /^(FIXED|RATE_PLAN)$/, 'fixedValue?': /^\d+$/ },
} as const;

/** Automatic top-ups from a card. A subscriber has one setup for each number, which holds all its rules. */
export const autoPaymentOperations = [
  operation({
    method: 'GET',
    path,
    profile: 'AUTO-PAYMENT',
    caller: 'subscriber',
    query,
    answer: (call) => {
      const receiver = call.query.receiverMsisdn;
      // Without a receiver only the owner's setups are listed, and payerOf checks the account.
      // With one, the setups for that number are gathered from all payers, since more than one may
      // top it up.
      const payers = receiver ? call.operator.subscribers.all() : [payerOf(call)];
      const found = payers.flatMap((payer) =>
        payer.autoPayments
          .filter(({ receiverMsisdn }) => !receiver || receiverMsisdn === receiver)
          .map((setup) => describe(setup, payer, call.owner)),
      );
      // An empty result is a 404, not an empty list.
      if (!found.length) throw new Refusal(404, 'error.autopayment.not.found');
      return found;
    },
  }),
  operation({
    method: 'POST',
    path,
    caller: 'subscriber',
    body: { receiverMsisdn: msisdn, paymentMethod: method, portalAccount: { id: msisdn }, rules: [rule] },
    answer: (call) => {
      const { receiverMsisdn, paymentMethod, rules } = call.body;
      const { owner, subscriber } = call;
      checkReceiver(subscriber, receiverMsisdn);
      // A second setup for the same receiver is refused with the same error as too many rules;
      // further rules have to be added to the existing setup with PUT.
      const isKnown = owner.autoPayments.some((known) => known.receiverMsisdn === receiverMsisdn);
      if (isKnown || isOverLimit(subscriber, rules)) throw limitExceeded();
      const setup = newAutoPayment(receiverMsisdn, paymentMethod);
      // checked throws on an invalid rule before the setup is pushed, so a refused request stores
      // nothing.
      setup.rules = rules.map((order) => newRule(checked(subscriber, order)));
      owner.autoPayments.push(setup);
      return describe(setup, owner, owner);
    },
  }),
  operation({
    method: 'PUT',
    path,
    caller: 'subscriber',
    body: {
      id: 'text',
      receiverMsisdn: msisdn,
      paymentMethod: method,
      portalAccount: { id: msisdn, 'isOwner?': 'flag' },
      'receiverText?': 'text',
      rules: [{ ...rule, 'id?': 'text', 'status?': statuses, 'changeStatus?': statuses, 'reason?': 'text' }],
    },
    answer: (call) => {
      const { id, receiverMsisdn, paymentMethod, rules } = call.body;
      const { subscriber } = call;
      checkReceiver(subscriber, receiverMsisdn);
      const { payer, setup } = find(call, id);
      // The request carries the full list of rules: a stored rule that is marked REMOVED, or that
      // is simply absent from the request, is dropped.
      const kept = rules
        .filter(({ status }) => status !== 'REMOVED')
        .map(({ id: ruleId, status, ruleType, cycle, amount }) => {
          const order = checked(subscriber, { ruleType, cycle, ...(amount && { amount }) });
          const known = setup.rules.find((stored) => stored.id === ruleId);
          // An id that matches no stored rule makes a new rule instead of an error.
          if (!known) return newRule(order);
          const { activeFrom, isSuspended } = known;
          const changed = { ...order, id: known.id, activeFrom, isSuspended };
          // Saving a rule without changes keeps its activeFrom. Moving the day from 5 to 10,
          // changing the fixed sum or sending ACTIVE for a suspended rule calls activate on the
          // copy.
          if (status === 'ACTIVE' && (isSuspended || !isSame(known, order))) activate(changed);
          return changed;
        });
      // The limit applies to the list as it would be afterwards. This has to stay ahead of
      // Object.assign, or a refused request would already have changed the setup.
      if (isOverLimit(subscriber, kept)) throw limitExceeded();
      Object.assign(setup, { paymentMethod, rules: kept });
      // A setup doesn't outlive its last rule, though the answer still describes it.
      if (!kept.length) remove(payer, setup);
      return describe(setup, payer, call.owner);
    },
  }),
  operation({
    method: 'DELETE',
    path: `${path}/:setup`,
    caller: 'subscriber',
    query,
    answer: (call) => {
      const { payer, setup } = find(call, call.params['setup']);
      remove(payer, setup);
      return {};
    },
  }),
];

function payerOf({ owner, query }: Call<{ portalAccountId: string }>): Subscriber {
  // The app sends the number with 380 in front, while owner.number is compared in its national
  // form, hence the conversion.
  if (national(query.portalAccountId) !== owner.number) throw new Refusal(403, 'error.access.denied');
  return owner;
}

/** Refuses the request unless its token belongs to the number that is to be topped up. */
function checkReceiver({ number }: Subscriber, receiver: string): void {
  if (international(number) !== receiver) throw new Refusal(403, 'error.access.denied');
}

/**
 * Hands the order back unchanged, so that the check can stand inside an expression.
 */
function checked(subscriber: Subscriber, order: RuleOrder): RuleOrder {
  if (!isRule(subscriber, order)) throw new Refusal(422, 'error.autopayment.rule.invalid');
  return order;
}

/**
 * Looks through the setups of all subscribers, because the id alone doesn't tell who pays; the
 * first match ends the search.
 */
function find({ operator }: Call<unknown>, id: string): { payer: Subscriber; setup: AutoPayment } {
  for (const payer of operator.subscribers.all()) {
    const setup = payer.autoPayments.find((known) => known.id === id);
    if (setup) return { payer, setup };
  }
  throw new Refusal(404, 'error.autopayment.not.found');
}

function remove(payer: Subscriber, setup: AutoPayment): void {
  // Puts a new array in place of the old one, so an array read from the payer earlier still holds
  // the setup.
  payer.autoPayments = payer.autoPayments.filter((known) => known !== setup);
}

/**
 * Two rules without an amount count as equal here, since both sides are then undefined.
 */
function isSame(one: RuleOrder, other: RuleOrder): boolean {
  return (
    one.cycle.dayOfTheMonth === other.cycle.dayOfTheMonth &&
    one.amount?.fixedValue === other.amount?.fixedValue
  );
}

/**
 * Returns the refusal rather than throwing it, so that the throw stays visible to the compiler at
 * the place of the call.
 */
function limitExceeded(): Refusal {
  return new Refusal(400, 'error.autopayment_rule_limit_exceeded');
}
