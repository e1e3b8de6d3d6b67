/** Names of the cached histories. */
export enum BalanceHistoryType {
  BALANCE_HISTORY = 'BALANCE_HISTORY',
  PAYMENT_HISTORY = 'PAYMENT_HISTORY',
}

/** What a charge was for. */
export enum ExpenseCategoryType {
  SMS = 'SMS',
  SERVICE = 'SERVICE',
  CALLS = 'CALL',
  INTERNET = 'INTERNET',
  OTHER = 'OTHER',
}

/** Which history an event is from; each shows its events differently. */
export enum HistoryTab {
  EXPENSES = 'expenses',
  BONUSES = 'bonuses',
}

/** A charge or a top-up, as the middleware lists it. */
export interface HistoryEvent {
  /** An ISO date and time. */
  itemDate?: string;
  /** Stands in for a missing `itemDate`. */
  period?: string;
  type?: ExpenseCategoryType;
  name?: string;
  /** The category. */
  item?: { name?: string };
  cost?: { amount?: number };
  /** Top-ups carry their amount here. */
  amount?: number;
  /** Seconds of a call. */
  duration?: number;
  /** The number at the other end comes first. */
  relatedParty?: { id?: string }[];
  /** The additional balance before and after, with ";" between. */
  amaBalance?: string;
}

/** An event of the expenses, ready to be shown. */
export interface ExpenseItem extends Omit<HistoryEvent, 'duration'> {
  duration: string;
  /** "yyyy-MM-dd", by the calendar in Kyiv; empty for an event without a date. */
  day: string;
  /** The word for paid or free events. */
  paidStatus: string;
  /** The name that the phone book has for the other number, if any. */
  phonebookName?: string;
}

/** Bonuses that came or went. */
export interface BonusEvent {
  name?: string;
  description?: string;
  /** Stands in for a missing description. */
  changeType?: string;
  /** "HH:mm" */
  eventTime?: string;
  amount?: number | string;
  isTopUp?: boolean;
}
