import { PaymentCard, PaymentSourceType } from '../../core/tables/payment';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import {
  AutoPaymentAmountType,
  AutoPaymentCycleType,
  AutoPaymentParam,
  AutoPaymentRule,
  AutoPaymentRuleType,
  AutoPaymentStatus,
} from '../../payments/tables/auto-payment';

/** The provider of all payments. */
const PAYMENT_SYSTEM = 121;
const ACTIVATION_SENT = 'Запит на активацію відправлено';

/** What is done to a rule; it begins the subject of the order. */
export const RuleOrder = { CREATE: 'create', CHANGE: 'change', REMOVE: 'remove' } as const;

/** A copy of what the subscriber has agreed to. */
export interface AutoPaymentOrder {
  readonly receiver: string;
  readonly rule: AutoPaymentRule;
  readonly setup: Omit<AutoPaymentParam, 'rules'>;
  /** When a rule is changed: the rule as stored, and the setup that it belongs to. */
  readonly selected?: { readonly param: AutoPaymentParam; readonly rule: AutoPaymentRule };
}

/** `walletId` is the way to pay of the wallet; it is used where no other was chosen. */
export function toOrder(data: AutoPaymentDataService, walletId: string | null): AutoPaymentOrder {
  const { receiver, selectedAutoPaymentParam: param, selectedAutoPaymentRule: rule } = data;
  return {
    receiver,
    rule: toRule(data),
    setup: toSetup(data, walletId),
    ...(param && rule && { selected: { param, rule } }),
  };
}

/** The rule that was put together in the wizard, or changed there. */
function toRule(data: AutoPaymentDataService): AutoPaymentRule {
  const { selectedAutoPaymentRule: selected, isPRP, dayOfMonth, amountValue } = data;
  if (!isPRP) {
    // the bill decides on the day, so one that is left from another number must not be sent
    const cycle = { cycleType: AutoPaymentCycleType.DAY_OF_MONTH };
    return { ruleType: AutoPaymentRuleType.DIRECT_DEBIT, cycle };
  }
  const ruleType = AutoPaymentRuleType.REGULAR;
  if (data.isRatePlan) {
    // the plan decides on the day, so one that was chosen before must not be sent
    const cycle = { cycleType: AutoPaymentCycleType.DAY_BEFORE_PAYMENT };
    return { ruleType, cycle, amount: { amountType: AutoPaymentAmountType.RATE_PLAN } };
  }
  return {
    ruleType,
    cycle: {
      cycleType: AutoPaymentCycleType.DAY_OF_MONTH,
      ...dayOf(dayOfMonth ?? selected?.cycle.dayOfTheMonth),
    },
    amount: {
      amountType: AutoPaymentAmountType.FIXED,
      fixedValue: amountValue || selected?.amount?.fixedValue,
    },
  };
}

/** Who is topped up, and how it is paid. */
function toSetup(data: AutoPaymentDataService, walletId: string | null): Omit<AutoPaymentParam, 'rules'> {
  const { paymentCard, selectedAutoPaymentParam: selected } = data;
  // a subscriber who has chosen the wallet must not be charged from the old card
  const before = isWallet(paymentCard) ? undefined : selected?.paymentMethod?.id;
  const id = paymentCard?.token || before || walletId;
  const { name, paymentSystem } = selected?.paymentMethod ?? {};
  return {
    receiverMsisdn: data.receiver,
    paymentMethod: {
      ...(id && { id }),
      name: paymentCard ? paymentCard.name : paymentSystem?.name || name,
      paymentSystem: { id: PAYMENT_SYSTEM },
    },
    portalAccount: { id: data.parentSession },
  };
}

/** The stored setup with the new choices; its rules stay as they are. */
export function mergeSetup(
  stored: AutoPaymentParam,
  { receiverMsisdn, paymentMethod, portalAccount }: Omit<AutoPaymentParam, 'rules'>,
): AutoPaymentParam {
  return {
    ...stored,
    receiverMsisdn,
    paymentMethod: {
      ...stored.paymentMethod,
      ...paymentMethod,
      paymentSystem: { ...stored.paymentMethod?.paymentSystem, ...paymentMethod?.paymentSystem },
    },
    portalAccount: { ...stored.portalAccount, ...portalAccount },
  };
}

/** The stored rule with the new choices, marked to be activated. */
export function mergeRule(
  stored: AutoPaymentRule,
  { ruleType, cycle, amount }: AutoPaymentRule,
): AutoPaymentRule {
  // the wizard cannot change such a rule, only activate it
  if (stored.ruleType === AutoPaymentRuleType.LOW_BALANCE)
    return { ...stored, status: AutoPaymentStatus.ACTIVE };
  const { dayOfTheMonth } = { ...stored.cycle, ...cycle };
  const isOnDay = cycle.cycleType === AutoPaymentCycleType.DAY_OF_MONTH;
  return {
    ...stored,
    status: AutoPaymentStatus.ACTIVE,
    ruleType,
    cycle: { cycleType: cycle.cycleType, ...(isOnDay && dayOf(dayOfTheMonth)) },
    ...(amount && { amount }),
  };
}

/** Removes the texts that the middleware adds for people. They are not sent back. */
export function withoutTexts({
  reason: _reason,
  template: _template,
  ...rule
}: AutoPaymentRule): AutoPaymentRule {
  return rule;
}

export function isWallet(card: PaymentCard | undefined): boolean {
  return card?.type === PaymentSourceType.GOOGLE_PAY || card?.type === PaymentSourceType.APPLE_PAY;
}

/** Identifies a rule by when it tops up, whatever the amount. */
export function timeOf(rule: AutoPaymentRule): string {
  return `${AutoPaymentDataService.getRuleSignature(rule)}/${rule.cycle.dayOfTheMonth ?? ''}`;
}

function keyOf(rule: AutoPaymentRule): string {
  return `${timeOf(rule)}/${Number(rule.amount?.fixedValue ?? 0)}`;
}

/** Identifies an order by its rule, and by the way to pay if one was chosen. */
export function itemOf(rule: AutoPaymentRule, paymentMethod = ''): string {
  return `${keyOf(rule)}/${paymentMethod}`;
}

/**
 * The stored rule that tops up at the same time by the same amount: a second one beside it would pay twice.
 */
export function findEqual(
  rules: readonly AutoPaymentRule[],
  rule: AutoPaymentRule,
): AutoPaymentRule | undefined {
  return rules.find((known) => known.status !== AutoPaymentStatus.REMOVED && keyOf(known) === keyOf(rule));
}

/** The operator calls a rule inactive until its activation is through; here it counts as being activated. */
export function statusOf({ status, reason }: AutoPaymentRule): AutoPaymentStatus | undefined {
  return reason?.includes(ACTIVATION_SENT) ? AutoPaymentStatus.ACTIVATION : status;
}

function dayOf(dayOfTheMonth: number | undefined): { dayOfTheMonth?: number } {
  return dayOfTheMonth === undefined ? {} : { dayOfTheMonth };
}
