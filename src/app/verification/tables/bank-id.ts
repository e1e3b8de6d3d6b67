/** For what BankID is asked. */
export enum BankIdProcessType {
  NEW_SALE = 'NEW-SALE',
  PRP_TO_POP_MIGRATION = 'PRP-TO-POP-MIGRATION',
}

/** What BankID has to know of the flow that asks for it. */
export interface BankIdConfig {
  /** Who began the flow, for analytics. */
  readonly initializer: string;
  /** The order of a sale, or the number that moves to a contract. */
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
