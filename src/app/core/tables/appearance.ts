/** The theme that the subscriber chose. */
export const ThemeMode = {
  AUTO: 0,
  LIGHT: 1,
  DARK: 2,
} as const;
export type ThemeMode = (typeof ThemeMode)[keyof typeof ThemeMode];

/** Kinds of page toolbar. */
export const ToolbarType = {
  LOGO: 'LOGO',
  ACTIONS: 'actions',
  WHITE: 'white',
  DEFAULT: 'default',
  LOGO_WITH_CLOSE: 'logoWithAction',
} as const;
export type ToolbarType = (typeof ToolbarType)[keyof typeof ToolbarType];

/** Icons of the brand logo. */
export const LogoIcon = {
  BASE: 'tl-red-logo',
  LIGHT: 'tl-logo',
  SPLASH: 'tl-logo-splash',
} as const;
export type LogoIcon = (typeof LogoIcon)[keyof typeof LogoIcon];
