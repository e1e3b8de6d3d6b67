/** How a number came to the account. */
export const AccessType = {
  /** The number was added in the app. */
  MA: 'MA',
  /** The number belongs to a postpaid account. */
  PA: 'PA',
  CORP: 'CORP',
  /** The storage key for the access type of the active number. */
  ACCESS_TYPE: 'accessType',
} as const;
export type AccessType = (typeof AccessType)[keyof typeof AccessType];

/** Rights of a corporate number, the highest first: their order counts. */
export const RelatedPartyRole = {
  HOLDING_ADMINISTRATOR: 'Holding Administrator',
  CONTRACT_ADMINISTRATOR: 'Contract Administrator',
  PA_ADMINISTRATOR: 'PA Administrator',
  NUMBER_ADMINISTRATOR: 'Number Administrator',
  USER: 'User',
  NO_ACCESS: 'No access to My Tarnello',
} as const;
export type RelatedPartyRole = (typeof RelatedPartyRole)[keyof typeof RelatedPartyRole];

/** Users with these roles see their own numbers, but neither personal accounts nor their bills. */
export const ROLES_WITHOUT_ACCOUNTS: readonly (string | undefined)[] = [
  RelatedPartyRole.NO_ACCESS,
  RelatedPartyRole.USER,
  RelatedPartyRole.NUMBER_ADMINISTRATOR,
];

/** Order of the numbers of a postpaid account. */
export const NumberSort = {
  MSISDN_ASC: '+msisdn',
  MSISDN_DESC: '-msisdn',
  ICCID_ASC: '+iccid',
  ICCID_DESC: '-iccid',
} as const;
export type NumberSort = (typeof NumberSort)[keyof typeof NumberSort];
