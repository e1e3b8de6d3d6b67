/*
 * Runs a table of texts through the mask: it stops when the digits run out, and drops digits that
 * find no place.
 */
import { maskDigits } from './digit-mask';

describe('maskDigits', () => {
  it.each([
    ['671234567', '00 000 00 00', '67 123 45 67'],
    ['67', '00 000 00 00', '67'],
    ['671', '00 000 00 00', '67 1'],
    ['6712345678', '00 000 00 00', '67 123 45 67'],
    ['67-12 3', '00 000 00 00', '67 123'],
    ['', '(00) 00', ''],
    ['1', '(00) 00', '(1'],
  ])('writes "%s" into "%s"', (text, mask, shown) => {
    expect(maskDigits(text, mask)).toBe(shown);
  });
});
