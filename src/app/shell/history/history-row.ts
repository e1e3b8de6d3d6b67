import { formatInKyiv } from '../../core/common/kyiv-time';
import { writeAmount } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';
import { BonusEvent, ExpenseCategoryType, ExpenseItem } from '../../core/tables/history';

/** By these words the operator's texts show that a call or message came in. */
const INCOMING = /Входящее|Входящий|Вхідний|Вхідне|Incoming/;

/** What a row of a history says, whatever it is about. */
export interface HistoryRow {
  readonly icon: string;
  readonly name: string;
  /** Under the name. */
  readonly details: readonly string[];
  readonly amount: string;
  /** Translation key. */
  readonly unit: string;
  readonly isCredited?: boolean;
  /** The additional balance before and after, with ";" between. */
  readonly amaBalance?: string;
  readonly duration?: string;
}

export function expenseRow(event: ExpenseItem, amount: string): HistoryRow {
  const { name = '', phonebookName, relatedParty, itemDate, amaBalance, duration } = event;
  const time = itemDate && formatInKyiv(itemDate, 'HH:mm');
  return {
    icon: expenseIcon(event),
    name,
    details: [phonebookName, relatedParty?.[0]?.id, time].flatMap((line) => line || []),
    amount,
    unit: 'currency',
    amaBalance,
    duration,
  };
}

export function bonusRow(event: BonusEvent): HistoryRow {
  const { name = '', description, changeType, eventTime, amount = 0, isTopUp } = event;
  return {
    icon: isTopUp ? 'bonus_plus' : 'bonus_change',
    name,
    details: [description || changeType, eventTime].flatMap((line) => line || []),
    amount: `${isTopUp ? '+' : ''}${writeAmount(readPrice(amount) ?? 0)}`,
    unit: 'bonus-items',
    isCredited: isTopUp,
  };
}

function expenseIcon({ type, name = '' }: ExpenseItem): string {
  const way = INCOMING.test(name) ? 'incoming' : 'outgoing';
  switch (type) {
    case ExpenseCategoryType.CALLS:
      return `${way}_call`;
    case ExpenseCategoryType.SMS:
      return `${way}_sms`;
    case ExpenseCategoryType.INTERNET:
      return 'data';
    case ExpenseCategoryType.SERVICE:
      return 'coins';
    default:
      return 'bonus_plus';
  }
}
