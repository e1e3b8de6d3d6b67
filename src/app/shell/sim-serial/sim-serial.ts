/** The first digits of every SIM card of the operator. People enter only those that follow. */
export const SERIAL_PREFIX = '893800';
export const SERIAL_DIGITS = 12;

/** The digits to enter, out of whatever was copied or read by the camera. */
export function serialDigits(text: string): string {
  const digits = text.replace(/\D/g, '');
  const isWhole = digits.length >= SERIAL_PREFIX.length + SERIAL_DIGITS && digits.startsWith(SERIAL_PREFIX);
  const start = isWhole ? SERIAL_PREFIX.length : 0;
  return digits.slice(start, start + SERIAL_DIGITS);
}
