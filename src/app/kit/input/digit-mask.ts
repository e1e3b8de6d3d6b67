import { MaskitoOptions } from '@maskito/core';

/** A pattern such as "00 000 00 00": every "0" takes a digit, the rest is written by itself. */
export type DigitMask = string;

const DIGIT_PLACE = '0';
const NOT_A_DIGIT = /\D/g;

export function digitsOf(text: string): string {
  return text.replace(NOT_A_DIGIT, '');
}

export function countDigitPlaces(mask: DigitMask): number {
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

/** Leaves a phone number without the country code and the zero in front of it, which the field has no room for. */
export function lastDigits(text: string, count: number): string {
  return digitsOf(text).slice(-count);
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
          return { elementState: { value: '', selection: [0, 0] }, data: lastDigits(data, places) };
        }
        if (isWholeNumber(elementState.value)) {
          const value = maskDigits(lastDigits(elementState.value, places), mask);
          return { elementState: { value, selection: [value.length, value.length] }, data };
        }
        return { elementState, data };
      },
    ],
  };
}
