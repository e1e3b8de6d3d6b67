/** Prepaid or postpaid. */
export const PaymentSchema = {
  PRP: 'PRP',
  POP: 'POP',
} as const;
export type PaymentSchema = (typeof PaymentSchema)[keyof typeof PaymentSchema];

/** Marketing categories with special treatment. */
export const StaffMarketingCategory = {
  KRV_STAFF: '1740',
  TL_IT_STAFF: '1748',
  TL_RETAIL: '1747',
  PRIVATE: '1733',
  TEST: '1746',
} as const;
export type StaffMarketingCategory = (typeof StaffMarketingCategory)[keyof typeof StaffMarketingCategory];

/** Operations of a JSON patch. */
export const PatchOp = {
  ADD: 'add',
  REPLACE: 'replace',
  REMOVE: 'remove',
} as const;
export type PatchOp = (typeof PatchOp)[keyof typeof PatchOp];

/** What a JSON patch of a customer changes; the linked number follows the related party. */
export const CustomerPatchPath = {
  NAME: '/name',
  RELATED_PARTY: '/relatedParty/380',
  RELATED_PHONE: '/related-phone/-',
} as const;
export type CustomerPatchPath = (typeof CustomerPatchPath)[keyof typeof CustomerPatchPath];

/** The first two digits of a mobile number, for as long as the remote setting is not known. */
export const OPERATOR_CODES = '50;66;99;95;39;67;68;96;97;98;63;93;91;92;94;73;75;77';
