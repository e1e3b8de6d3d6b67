/** Who asked for a top-up; it decides what follows the payment. */
export enum TopUpInitializer {
  DEFAULT = 'default',
  PPM = 'ppm',
  BARRING = 'barring',
  NEW_SALE = 'new-sale',
  MIGRATION = 'migration',
  TARNELLO_TV = 'tarnellotv',
  RECOMMENDATION = 'recommendation',
  EXPENSES_OFFER = 'expenses-offer',
  AUTO_PAYMENT = 'auto-payment',
  ADDITIONAL_PPM = 'additional-ppm',
}
