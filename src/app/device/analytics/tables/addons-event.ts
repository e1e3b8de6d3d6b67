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
