/** A new number, or a contract for an old one, that is put together step by step. */
export interface NumberOrder {
  readonly id: string;
  readonly itemId: string;
  readonly type: 'MYTL-NEW-SALE' | 'PRP-TO-POP-MIGRATION';
  /** Names the phone that the order was begun on, and the SIM card when there is one. */
  readonly externalId: string;
  /** The number of whoever was signed in. What a guest has begun belongs to his phone alone. */
  readonly creator?: string;
  readonly date: string;
  state: 'acknowledged' | 'inProgress' | 'completed' | 'failed' | 'rejected';
  /** What the app has written and the operator has added, by name. */
  readonly values: Record<string, string>;
  /** How often the app has asked for it since it was submitted. */
  looks: number;
}

/** How a journey wants an order to go. */
export interface Course {
  readonly isFailing: boolean;
  /** How many looks at a submitted order find it still in progress. */
  readonly questions: number;
}
