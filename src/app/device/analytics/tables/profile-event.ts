/** The page of one number: name, role, blocking. */
export enum AccountDetailsEvent {
  EDIT_NAME = 'R_account_details_edit_name_edit',
  SAVE_NAME = 'R_account_details_edit_name_save',
  ADD_NUMBER = 'R_account_details_add_number',
  DELETE_NUMBER = 'R_account_details_delete_number',
  SWITCH_ACCOUNT = 'R_account_details_switch',
  SWITCH_TO_PARENT = 'R_account_details_switch_parent',
  SWITCH_TO_CHILD = 'R_account_details_switch_subnumber',
  ADMIN_NUMBER = 'R_account_details_change_role_admin',
  USER = 'R_account_details_change_role_user',
  NO_RK = 'R_account_details_change_role_no_rk',
  BLOCK_NUMBER = 'R_confirm_button_block_number',
  UNBLOCK_NUMBER = 'R_confirm_button_unblock_number',
}

/** The chosen language, theme or permission follows the first names. */
export enum SettingsEvent {
  LANGUAGE_SELECTION = 'R_settings_language_',
  ACCESS_TO = 'R_settings_access_to_',
  AGREEMENT = 'R_settings_agreement',
  NEW_VERSION_AVAILABLE = 'R_settings_market',
  SETTING_THEME = 'R_settings_theme_',
  PIN_ON = 'R_settings_pin_on',
  PIN_OFF = 'R_settings_pin_off',
}
