import { getFormatPhone, phoneWithCountryCode, sameNumber, substrPhoneNumber } from './phone-number';

describe('phone numbers', () => {
  it.each([
    ['+38 (067) 123-45-67', false, false, '671234567'],
    ['+38 (067) 123-45-67', true, false, '0671234567'],
    ['0671234567', false, false, '671234567'],
    ['671234567', false, false, '671234567'],
    ['12345678901', false, false, undefined],
    ['12345678901', false, true, '12345678901'],
    ['', true, true, undefined],
    [null, false, false, undefined],
  ])('%j with zero %s and long %s becomes %j', (text, withZero, keepLong, result) => {
    expect(substrPhoneNumber(text, withZero, keepLong)).toBe(result);
  });

  it('shows a number that is still being typed', () => {
    expect(getFormatPhone('12345', true)).toBe('012345');
  });

  it.each([
    ['0501234567', undefined, '380501234567'],
    ['501234567', '48', '48501234567'],
    ['12345678901', undefined, ''],
    ['no number', undefined, ''],
    ['', undefined, ''],
  ])('%j with the code %j goes out as %j', (text, code, result) => {
    expect(phoneWithCountryCode(text, code)).toBe(result);
  });

  it.each([
    ['+380671234567', '067 123 45 67', true],
    ['671234567', '380671234568', false],
    ['', '', false],
    [undefined, null, false],
  ])('%j and %j are the same number: %s', (one, other, same) => {
    expect(sameNumber(one, other)).toBe(same);
  });
});
