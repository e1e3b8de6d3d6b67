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
  /** For whom it acts, and who had signed in; nine digits. */
  readonly number: string;
  readonly owner: string;
  /** What must not be ordered twice at a time; nothing where the number says it all. */
  readonly subject: string;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** Under this name the operator carries it out: it was accepted. Empty where he has named none. */
  readonly workId?: string;
  /**
   * When it was first seen to have ended, in milliseconds since 1970: the work was done, or the money was paid. What the
   * operator's other answers show may still be older.
   */
  readonly endedAt?: number;
  /** It is over. It stays a while, as the operator may not show yet what money it has moved. */
  readonly isDone?: boolean;
  /** By what the feature that ordered it asks for it, where that is more; it outlives a sign-out. */
  readonly trace?: Readonly<Record<string, string | boolean>>;
  /** After a sign-out there is only what its feature recognises the end by, and that not of every kind. */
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
  /** Hryvnias that it takes from the balance; nothing where it costs none, or nobody knows. */
  readonly price?: number;
  /** What was there before; by this the feature tells whether the order has been carried out. */
  readonly before?: unknown;
}
