/** The phone's answers about a permission. The different words of its plugins are translated to these. */
export const PermissionStatus = {
  NOT_REQUESTED: 'NOT_REQUESTED',
  NOT_DETERMINED: 'not_determined',
  DENIED_ONCE: 'DENIED_ONCE',
  DENIED: 'denied',
  /** Only the settings of the phone can change this. */
  DENIED_ALWAYS: 'DENIED_ALWAYS',
  DENIED_ALWAYS_IOS: 'denied_always',
  GRANTED: 'GRANTED',
  AUTHORIZED: 'authorized',
  OK: 'OK',
  GRANTED_PUSH: 'granted',
  RESTRICTED: 'RESTRICTED',
  GRANTED_WHEN_IN_USE: 'GRANTED_WHEN_IN_USE',
  /** No answer of the phone: under this name the settings page stores that contacts may not be read. */
  DENIED_CONTACTS: 'DENIED_CONTACTS',
  PROMPT: 'prompt',
  PROMPT_WITH_RATIONALE: 'prompt-with-rationale',
  LIMITED: 'limited',
  /** The subscriber said no to the drawer that explains. */
  CANCEL: 'cancel',
  GRANTED_LIMITED: 'granted_limited',
} as const;
export type PermissionStatus = (typeof PermissionStatus)[keyof typeof PermissionStatus];

/** Rows of the settings page, some of which are permissions. */
export const PermissionSettingKind = {
  CONTACTS: 0,
  NOTIFICATIONS: 1,
  CAMERA: 2,
  BIOMETRIC: 3,
  DARK_MODE: 4,
  TERMS: 5,
  LANGUAGE: 6,
  SECURITY: 7,
  GALLERY: 8,
} as const;
export type PermissionSettingKind = (typeof PermissionSettingKind)[keyof typeof PermissionSettingKind];

/** What a row of the settings page is operated with. */
export const SettingControlType = { TOGGLE: 0, ROUTE: 1, MODAL: 2, NO: 3 } as const;
export type SettingControlType = (typeof SettingControlType)[keyof typeof SettingControlType];
