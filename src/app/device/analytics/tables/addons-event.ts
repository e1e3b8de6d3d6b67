export enum RoamingEvent {
  CHOSE_DESTINATION = 'R_addons_roaming_chose_destination',
  SELECTED_COUNTRY = 'R_addons_roaming_country',
  DETAILS_RECOMMENDED = 'R_addons_roaming_addons_details',
  PHONE_SUPPORT = 'R_addons_roaming_phone_support',
  PHONE_EMBASSY = 'R_addons_roaming_phone_embassy',
}

export enum AddonsEvent {
  BUY_NEW = 'R_addons_available_addons_button',
  FILTER_CATEGORIES = 'R_addons_available_addons_filter',
  OPEN_DETAILS_ACTIVATED = 'R_addons_myaddons_details',
  ADDONS_DETAILS = 'R_addons_available_addons_details',
  CONFIRM_BUTTON_ADDONS_ACTIVATION = 'R_confirm_button_addons_activation',
  INCLUSION_DETAILS = 'R_addons_info_activation_more',
  DETAILS_RESTRICTION = 'R_addons_details_restriction_',
  CHANGE_SIM = 'changeSim',
}

/** Add-ons switched on from the number diagnostics. */
export enum AddonActivationEvent {
  SUCCESS = 'R_status_addons_activation_success',
  FAIL = 'R_status_addons_activation_fail',
  MODAL_ACTIVATION_OK = 'R_modal_addons_activation_ok_button',
  MODAL_ACTIVATION_TOP_UP = 'R_modal_addons_activation_topup',
  MODAL_ACTIVATION_NO_MONEY = 'R_modal_addons_activation_nomoney',
  MODAL_ACTIVATION_NO_MONEY_CANCEL = 'R_modal_addons_activation_nomoney_no',
  MODAL_ACTIVATION_DRAWER = 'R_modal_addons_action_drawer',
  MODAL_ACTIVATION_CONFIRM = 'R_modal_addons_activation_confirm',
  MODAL_ACTIVATION_CANCEL = 'R_modal_addons_activation_cancel',
}
