/** What BankID is needed for. */
export enum BankIdProcessType {
  NEW_SALE = 'NEW-SALE',
  PRP_TO_POP_MIGRATION = 'PRP-TO-POP-MIGRATION',
}

/** What BankID has to know of the flow that asks for it. */
export interface BankIdConfig {
  /** Where the flow was started, for the analytics. */
  readonly initializer: string;
  /** The id of a sale's order, or the number that moves to a contract. */
  readonly userId: string;
  readonly processType: BankIdProcessType;
}

export enum BankIdStep {
  AGREE_LIST,
  DATA_WAITING,
  DATA_RESULT,
  WRONG_DATA,
  ERROR,
}
