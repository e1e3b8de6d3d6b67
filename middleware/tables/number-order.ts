/** An order for a new number, or for a contract, which is put together step by step. */
export interface NumberOrder {
  readonly id: string;
  readonly itemId: string;
  readonly type: 'MYTL-NEW-SALE' | 'PRP-TO-POP-MIGRATION';
  /** Names the phone on which the order was begun, and its SIM card if there is one. */
  readonly externalId: string;
  /** The number of the owner who was signed in. Without one, the order belongs to the phone. */
  readonly creator?: string;
  readonly date: string;
  state: 'acknowledged' | 'inProgress' | 'completed' | 'failed' | 'rejected';
  /** The values that the app has sent and the operator has added, by their names. */
  readonly values: Record<string, string>;
  /** How often the app has asked about the order since it was submitted. */
  looks: number;
}

/** How an order goes on in a journey. */
export interface Course {
  readonly isFailing: boolean;
  /** How many questions about a submitted order are answered with "in progress". */
  readonly questions: number;
}
