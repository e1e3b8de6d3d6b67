/** What is being done with the PIN; the first three are also what the operator is asked to do. */
export const PinOperation = {
  ADD: 'add',
  UPDATE: 'replace',
  DELETE: 'remove',
  ENTER: 'enter',
  /** The new PIN of a change is being typed. */
  REPEAT_NEW: 'repeat-new',
  /** A first PIN is being typed again. */
  REPEAT: 'repeat',
} as const;
export type PinOperation = (typeof PinOperation)[keyof typeof PinOperation];

/** What the digits that are kept during a PIN operation stand for. */
export const PinField = {
  VALUE: 'pin',
  UPDATE_PIN: 'update-pin',
  REPEAT_VALUE: 'repeat-pin',
} as const;
export type PinField = (typeof PinField)[keyof typeof PinField];

/** Too easy to guess. */
export const UNSAFE_PINS: readonly string[] = [
  ...['1234', '0000', '2580', '1111', '5555', '5683', '0852', '2222', '1212', '3333', '4444', '6666'],
  ...['7777', '8888', '9999', '1990', '1991', '1992', '1993', '1994', '1995', '1996', '1997', '1998', '1999'],
];
