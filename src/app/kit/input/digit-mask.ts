import type { MaskitoOptions } from '@maskito/core';

/** A pattern such as "00 000 00 00": every "0" takes a digit, the rest is written by itself. */
export type DigitMask = string;

const DIGIT_PLACE = '0';
const NOT_A_DIGIT = /\D/g;
const PHONE_DIGITS = 9;
/** A number of this country with whatever can stand in front of it: "380", "80" or "0". */
const WHOLE_NUMBER = /^(?:(?:00)?3?8)?0\d{9}$/;

export function digitsOf(text: string): string {
  return text.replace(NOT_A_DIGIT, '');
}

function countDigitPlaces(mask: DigitMask): number {
  return mask.split(DIGIT_PLACE).length - 1;
}

/** Writes the digits of a text into the mask: "671234567" becomes "67 123 45 67". */
export function maskDigits(text: string, mask: DigitMask): string {
  const digits = [...digitsOf(text)];
  let masked = '';
  for (const place of mask) {
    if (digits.length === 0) break;
    masked += place === DIGIT_PLACE ? digits.shift() : place;
  }
  return masked;
}

/**
 * The digits that the field has room for: a phone number without its country code and zero. A foreign number
 * gives none, as its last digits would be the number of somebody in this country.
 */
export function fitDigits(text: string, mask: DigitMask): string {
  const digits = digitsOf(text);
  const places = countDigitPlaces(mask);
  const isForeign = places === PHONE_DIGITS && digits.length > PHONE_DIGITS + 1 && !WHOLE_NUMBER.test(digits);
  return isForeign ? '' : digits.slice(-places);
}

/** How a field follows the mask while someone types in it. */
export function toMaskito(mask: DigitMask, keepsEnd: boolean): MaskitoOptions {
  const places = countDigitPlaces(mask);
  const isWholeNumber = (text: string) => keepsEnd && digitsOf(text).length > places;
  return {
    mask: [...mask].map((place) => (place === DIGIT_PLACE ? /\d/ : place)),
    preprocessors: [
      // keyboards and browsers offer saved numbers with their country code
      ({ elementState, data }) => {
        if (isWholeNumber(data)) {
          return { elementState: { value: '', selection: [0, 0] }, data: fitDigits(data, mask) };
        }
        if (isWholeNumber(elementState.value)) {
          const value = maskDigits(fitDigits(elementState.value, mask), mask);
          return { elementState: { value, selection: [value.length, value.length] }, data };
        }
        return { elementState, data };
      },
    ],
  };
}
