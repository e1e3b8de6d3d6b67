/** The add-on that sends balance to another number. */
export const MoneyTransferProductCode = { PRPMNTRNSFR: 'PRPMNTRNSFR' } as const;

export const MoneyTransferPage = { AMOUNT: 'AMOUNT', OTP: 'OTP', CONFIRMATION: 'CONFIRMATION' } as const;
export type MoneyTransferPage = (typeof MoneyTransferPage)[keyof typeof MoneyTransferPage];

/** Sent in place of a code, it asks for another SMS. */
export const MoneyTransferAction = { RESEND: 'RESEND' } as const;

/** Translation keys. */
export const MoneyTransferAmountError = {
  AMOUNT_EMPTY: 'refill.enter-amount',
  AMOUNT_OVER: 'money-transfer.max-amount',
} as const;
export type MoneyTransferAmountError =
  (typeof MoneyTransferAmountError)[keyof typeof MoneyTransferAmountError];
