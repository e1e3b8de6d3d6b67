/** Names and values of an order that changes the services of a number. */
export enum ServiceOrderField {
  CODE = 'serviceCode',
  ADD = 'active',
  REMOVE = 'terminated',
  REFERRED_TYPE = 'msisdn',
  CHANGE_PLAN_CODE = 'TARGET_TARIFF_PLAN_CODE',
  GIFT_CODE = 'giftCode',
}

/** What is going on with a service; the values are the keys of the texts on its badge. */
export enum ServiceActionState {
  DISABLE = 'disable',
  ACTIVATION = 'activation',
  DEACTIVATION = 'deactivation',
  STATIC = 'static',
  WARNING = 'warning',
  STOPPED = 'stopped',
  OKAY = 'okay',
  CONTINUE = 'continue',
}
