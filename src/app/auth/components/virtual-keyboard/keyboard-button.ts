export const KeyboardButtonType = { NUMBER: 'number', CUSTOM: 'custom', BACKSPACE: 'backspace' } as const;
export type KeyboardButtonType = (typeof KeyboardButtonType)[keyof typeof KeyboardButtonType];

/** A key of the keypad: a digit, or an icon that may be hidden. */
export interface KeyboardButton {
  readonly type: KeyboardButtonType;
  readonly value?: string;
  readonly iconValue?: string;
  readonly isVisible?: boolean;
}
