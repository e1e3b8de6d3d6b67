/** The add-on that sends balance to another number. */
export const MoneyTransferProductCode = { PRPMNTRNSFR: 'PRPMNTRNSFR' } as const;
