export const CommonEvent = {
  TO_DETAILS: 'to_details',
} as const;
export type CommonEvent = (typeof CommonEvent)[keyof typeof CommonEvent];

/** What kind of thing was opened, in the parameter "type" of "to_details". */
export const EntityDetailsType = {
  BONUSES: 'bonuses',
  ADDONS: 'addons',
  TARIFFS: 'tariffs',
  OFFERS: 'offers',
  COUNTRY: 'country',
  PROMO_CODE: 'promocode',
  AUTO_PAYMENT: 'autotopup',
} as const;
export type EntityDetailsType = (typeof EntityDetailsType)[keyof typeof EntityDetailsType];

/** The brand logo in the toolbar was tapped. */
export const LogoEvent = {
  LOGO: 'R_tarnello_logo',
} as const;
export type LogoEvent = (typeof LogoEvent)[keyof typeof LogoEvent];

export const DeepLinkEvent = {
  ENTITY_NOT_FOUND: 'R_toast_deeplink_notfound',
  DEEP_LINK_OPEN: 'deep_link_open',
} as const;
export type DeepLinkEvent = (typeof DeepLinkEvent)[keyof typeof DeepLinkEvent];

/** The choices of the photo sheet follow `CAMERA_EVENT`. */
export const CameraEvent = {
  CAMERA_EVENT: 'R_camera_',
  ADD_PHOTO: 'add_photo',
  EDIT_PHOTO: 'edit_photo',
  REMOVE_PHOTO: 'remove_photo',
  MAKE_A_PHOTO: 'make_a_photo',
  CHOOSE_FROM_GALLERY: 'choose_from_gallery',
  CANCEL: 'cancel',
} as const;
export type CameraEvent = (typeof CameraEvent)[keyof typeof CameraEvent];

/** `EVENT_STATUS`, the operation, "_" and its result make one name. */
export const EventStatusPart = {
  EVENT_STATUS: 'R_status_',
  SUCCESSFUL: 'success',
  FAILED: 'fail',
  ERROR: 'error',
} as const;
export type EventStatusPart = (typeof EventStatusPart)[keyof typeof EventStatusPart];

/** Operations whose results are logged. */
export const OperationResultEvent = {
  SERVICE_ACTIVATION: 'addons_activation',
  SERVICE_DEACTIVATION: 'addons_deactivation',
  BLOCKING_ACTIVATION: 'blocking_activation',
  BLOCKING_DEACTIVATION: 'blocking_deactivation',
  TARIFF_CHANGE: 'tariff_activation',
  BONUSES_REDEEM: 'bonuses_exchange',
  PPM_ACTIVATION: 'ppm_activation',
  TOP_UP_SUCCESS: 'R_status_topup_success',
  TOP_UP_FAIL: 'R_status_topup_fail',
  ADV_STATUS_SUCCESS: 'adv_status_topup_success',
} as const;
export type OperationResultEvent = (typeof OperationResultEvent)[keyof typeof OperationResultEvent];
