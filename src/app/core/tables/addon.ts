/** Whether a number has an add-on or may have it. */
export const ServiceState = {
  ACTIVE: 'active',
  QUALIFIED: 'qualified',
  CONTENT: 'content',
} as const;
export type ServiceState = (typeof ServiceState)[keyof typeof ServiceState];

/** Position of a price in the price list of an add-on. */
export const ChargeType = {
  ONE_TIME: 0,
  RECURRENT: 1,
} as const;
export type ChargeType = (typeof ChargeType)[keyof typeof ChargeType];

/** Groups of the add-ons page, and the words of end-date labels. */
export const ServiceGroup = {
  ROAMING: 'ROAMING',
  TOP_UP_SERVICE: 'top-up',
  ENTERTAINMENTS: 'CONTENT',
  REACTIVATE_SERVICE: 'reactivate-service',
  SIM_OPERATION: 'OPERATIONSsim',
  TODAY: 'today',
  TOMORROW: 'tomorrow',
  TILL: 'till',
} as const;
export type ServiceGroup = (typeof ServiceGroup)[keyof typeof ServiceGroup];

/** Which line of an add-on a list shows. */
export const InfoField = {
  DESCRIPTION: 'description',
  LABEL: 'label',
} as const;
export type InfoField = (typeof InfoField)[keyof typeof InfoField];

/** Add-ons that open a flow of their own. */
export const OperationServiceGroup = {
  DOUBLE_DATA_SIM: 'DOUBLE_DATA_SIM',
  SIM_CHANGE: 'SIM_CHANGE',
  CONTENT: 'CONTENT',
  ROAMING: 'ROAMING',
  E_SIM: 'E_SIM',
  MONEY_TRANSFER: 'MONEY_TRANSFER',
} as const;
export type OperationServiceGroup = (typeof OperationServiceGroup)[keyof typeof OperationServiceGroup];

/** Marks a catalogue item that is an operation, not a product. */
export const QualificationItemType = {
  OPERATION_PRODUCT_OFFERING: 'ServiceOperationProductOfferingQualificationItem',
} as const;
export type QualificationItemType = (typeof QualificationItemType)[keyof typeof QualificationItemType];

/** Marks in the data of an add-on; the mirror suffix is written with a zero. */
export const ServiceMarker = {
  YEAR_OF_SERVICE: 'YEAR_OF_SERVICE',
  MIRROR_SUFFIX: 'MIRR0R',
} as const;
export type ServiceMarker = (typeof ServiceMarker)[keyof typeof ServiceMarker];

/** Texts by which top-ups and barrings are recognised. */
export const BalanceOperation = {
  TOP_UP: 'Пополнение',
  BARRING_CODE_BLOCK: 'FRGRACE',
} as const;
export type BalanceOperation = (typeof BalanceOperation)[keyof typeof BalanceOperation];

/** Add-ons that the app treats by name. */
export const ServiceCode = {
  INTERNATIONAL_ROAMING: 'POPFRSROAM',
  PRP_PPM: 'PPMRCNNCTN',
} as const;
export type ServiceCode = (typeof ServiceCode)[keyof typeof ServiceCode];

/** States of the monthly package on the page of an add-on. */
export const PpmCardState = {
  NOT_ACTIVATED: 'notActivated',
  MANUAL_TOASTER: 'manualToaster',
  BLOCK_SCREEN: 'blockScreen',
  AVAILABLE: 'available',
} as const;
export type PpmCardState = (typeof PpmCardState)[keyof typeof PpmCardState];
