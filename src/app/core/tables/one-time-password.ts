/** Where a one-time password is sent. */
export const ContactMediumType = {
  PHONE_NUMBER: 'PHONE-NUMBER',
  EMAIL: 'EMAIL',
} as const;
export type ContactMediumType = (typeof ContactMediumType)[keyof typeof ContactMediumType];

/** What a one-time password confirms. */
export const OtpPurpose = {
  PIN_IOS: 'MYTL-APP-PIN-IOS',
  PIN_ANDROID: 'MYTL-APP-PIN-ANDROID',
  DIIA_IOS: 'MYTL-MSISDN-REGISTRATION-IOS',
  DIIA_ANDROID: 'MYTL-MSISDN-REGISTRATION-ANDROID',
  SIM_CHANGE: 'SIM-CHANGE',
  SIM_CHANGE_B2B: 'SIM-CHANGE-B2B',
  SIGNATURE_IOS: 'MYTL-SIGNATURE-CONFIRMATION-IOS',
  SIGNATURE_ANDROID: 'MYTL-SIGNATURE-CONFIRMATION-ANDROID',
  ESIM_SALE: 'MYTL-ESIM-SALE',
} as const;
export type OtpPurpose = (typeof OtpPurpose)[keyof typeof OtpPurpose];

/** Kinds of signature whose failed attempts are counted. */
export const SignatureKind = {
  PRP_TO_POP_MIGRATION_SIGNATURE: 0,
  DIIA_SIGNATURE: 1,
  NEW_SALE: 2,
} as const;
export type SignatureKind = (typeof SignatureKind)[keyof typeof SignatureKind];
