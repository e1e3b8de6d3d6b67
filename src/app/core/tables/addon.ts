/** Whether a number has an add-on or may have it. */
export enum ServiceState {
  ACTIVE = 'active',
  QUALIFIED = 'qualified',
  CONTENT = 'content',
}

/** Position of a price in the price list of an add-on. */
export enum ChargeType {
  ONE_TIME = 0,
  RECURRENT = 1,
}

/** Groups of the add-ons page, and the words of end-date labels. */
export enum ServiceGroup {
  ROAMING = 'ROAMING',
  TOP_UP_SERVICE = 'top-up',
  ENTERTAINMENTS = 'CONTENT',
  REACTIVATE_SERVICE = 'reactivate-service',
  SIM_OPERATION = 'OPERATIONSsim',
  TODAY = 'today',
  TOMORROW = 'tomorrow',
  TILL = 'till',
}

/** Add-ons that open a flow of their own. */
export enum OperationServiceGroup {
  DOUBLE_DATA_SIM = 'DOUBLE_DATA_SIM',
  SIM_CHANGE = 'SIM_CHANGE',
  CONTENT = 'CONTENT',
  ROAMING = 'ROAMING',
  E_SIM = 'E_SIM',
  MONEY_TRANSFER = 'MONEY_TRANSFER',
}

/** Marks a catalogue item that is an operation, not a product. */
export enum QualificationItemType {
  OPERATION_PRODUCT_OFFERING = 'ServiceOperationProductOfferingQualificationItem',
}

/** Marks in the data of an add-on; the mirror suffix is written with a zero. */
export enum ServiceMarker {
  YEAR_OF_SERVICE = 'YEAR_OF_SERVICE',
  MIRROR_SUFFIX = 'MIRR0R',
}

/** Texts by which top-ups and barrings are recognised. */
export enum BalanceOperation {
  TOP_UP = 'Пополнение',
  BARRING_CODE_BLOCK = 'FRGRACE',
}

/** Add-ons that the app treats by name. */
export enum ServiceCode {
  INTERNATIONAL_ROAMING = 'POPFRSROAM',
  PRP_PPM = 'PPMRCNNCTN',
}
