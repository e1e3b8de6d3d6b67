/** `CONFIRM_MODAL`, the subject, the activation suffix, "_" and the answer make one name. */
export enum ConfirmEvent {
  CONFIRM_BUTTON = 'R_confirm_button_',
  CONFIRM_MODAL = 'R_modal_',
  NOT_ENOUGH_MONEY = 'nomoney',
  NOT_ENOUGH_MONEY_CANCEL = 'nomoney_no',
  NOT_ENOUGH_BONUS_POINTS = 'nobonuses',
  NOT_ENOUGH_BONUS_POINTS_OK = 'nobonuses_ok',
  PERMISSION_FORBIDDEN = 'permit',
  PERMISSION_FORBIDDEN_OK = 'permit_ok',
  BLOCKED = 'blocked',
  BLOCKED_OK = 'blocked_ok',
  TOP_UP = 'topup',
  CONFIRM = 'confirm',
  CANCEL = 'cancel',
  OK_AFTER_ACTION = 'ok_button',
  ACTION_DRAWER = 'action_drawer',
}

/** What a confirmation is about. */
export enum ConfirmSubject {
  BONUS = 'bonuses_exchange',
  ADDON = 'addons',
  TARIFF = 'tariff',
  BLOCKING = 'blocking',
  FRIENDS = 'forfriends',
}

export enum ActivationSuffix {
  DEACTIVATION = '_deactivation',
  ACTIVATION = '_activation',
}
