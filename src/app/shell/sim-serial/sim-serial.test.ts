import { serialDigits } from './sim-serial';

describe('serialDigits', () => {
  it.each([
    ['1234 5678 9012', '123456789012'],
    ['12345678901234567890', '123456789012'],
    ['8938 0012 3456 7890 12', '123456789012'],
    ['893800123456', '893800123456'],
    ['/../x?y=1234', '1234'],
    ['', ''],
  ])('finds in "%s" the digits %s', (text, digits) => {
    expect(serialDigits(text)).toBe(digits);
  });
});
