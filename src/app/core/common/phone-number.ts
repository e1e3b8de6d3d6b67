const COUNTRY_CODE = '380';
const NATIONAL_LENGTH = 9;

const digitsOf = (text: string | null | undefined): string => (text ?? '').replace(/\D/g, '');

/** The nine national digits of a number however it is written; with a zero in front where it is shown. */
export function getFormatPhone(text: string | null | undefined, withZero = false): string {
  return (withZero ? '0' : '') + digitsOf(text).slice(-NATIONAL_LENGTH);
}

/** The nine national digits of a number; nothing for a foreign one, or all its digits with `keepLong`. */
export function substrPhoneNumber(
  text: string | null | undefined,
  withZero = false,
  keepLong = false,
): string | undefined {
  if (!text) return undefined;
  const digits = digitsOf(text);
  const isForeign = digits.length > NATIONAL_LENGTH + 1 && !digits.startsWith(COUNTRY_CODE);
  if (isForeign) return keepLong ? digits : undefined;
  return getFormatPhone(digits, withZero);
}

/** The number with its country code, as the middleware wants it; empty when the text holds no number. */
export function phoneWithCountryCode(text: string | null | undefined, code = COUNTRY_CODE): string {
  const phone = substrPhoneNumber(text);
  return phone ? code + phone : '';
}

/** Whether two texts mean the same number, however they are written. */
export function sameNumber(one: string | null | undefined, other: string | null | undefined): boolean {
  const phone = getFormatPhone(one);
  return phone !== '' && phone === getFormatPhone(other);
}
