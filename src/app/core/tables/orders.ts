/** What can be ordered. The values are stored on phones: none may change. */
export enum OrderKind {
  ADDON = 'addon',
  AUTO_PAYMENT = 'auto-payment',
  BLOCK = 'block',
  BONUS_GIFT = 'bonus-gift',
  DOUBLE_SIM = 'double-sim',
  FRIEND_GIFT = 'friend-gift',
  OFFER = 'offer',
  PACKAGE = 'package',
  PLAN = 'plan',
  REMOVAL = 'removal',
  SIM = 'sim',
  TOP_UP = 'top-up',
  TRANSFER = 'transfer',
  TV = 'tv',
}

/** An order whose end nobody knows yet. It is stored until then, also when its subscriber signs out. */
export interface OpenOrder {
  readonly id: string;
  readonly kind: OrderKind;
  /** The number that the order acts for, and the one that had signed in; nine digits each. */
  readonly number: string;
  readonly owner: string;
  /** What must not be ordered twice at the same time; empty where the number alone says it. */
  readonly subject: string;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** The operator's id of the work, once he has accepted the order; empty where he has named none. */
  readonly workId?: string;
  /**
   * When it was first seen to have ended, in milliseconds since 1970: the work was done, or the money was paid. What the
   * operator's other answers show may still be older.
   */
  readonly endedAt?: number;
  /** It is over. It stays a while, as the operator may not show yet what money it has moved. */
  readonly isDone?: boolean;
  /**
   * What the feature needs to ask the operator about the order, where that is more; it outlives a sign-out.
   */
  readonly trace?: Readonly<Record<string, string | boolean>>;
  /**
   * After a sign-out, only what the feature needs to recognise the end is left, and not for every kind of
   * order.
   */
  readonly details?: OrderDetails;
}

/** What tells more of an order than that there is one. */
export interface OrderDetails {
  /** What the subscriber calls it, as it can stand in a sentence: "послугу «+5 ГБ»". */
  readonly name?: string;
  /** What exactly was ordered, where the subject leaves that open: the plan, who gets the gift. */
  readonly item?: string;
  /** Hryvnias that go to somebody else. */
  readonly amount?: number;
  /**
   * Hryvnias that the order takes from the balance; missing where it costs none, or the price is not known.
   */
  readonly price?: number;
  /** What the number had before the order: by this the feature tells whether the order was carried out. */
  readonly before?: unknown;
}
