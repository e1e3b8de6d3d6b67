import { FirstLetterPipe } from './first-letter.pipe';
import { FormatPersonalAccountPipe } from './format-personal-account.pipe';
import { FormatPhonePipe } from './format-phone.pipe';
import { FormatSimPipe } from './format-sim.pipe';

describe('FormatPhonePipe', () => {
  it.each([
    ['671234567', '067 123 45 67'],
    ['0671234567', '067 123 45 67'],
    ['380671234567', '067 123 45 67'],
    ['+380671234567', '067 123 45 67'],
    ['67123456', '67123456'],
    ['', ''],
    [undefined, undefined],
  ])('shows %s as %s', (stored, shown) => {
    expect(new FormatPhonePipe().transform(stored)).toBe(shown);
  });
});

describe('FirstLetterPipe', () => {
  it.each([
    ['олена коваль', 'ОК'],
    ['  Олена   Коваль Іванівна ', 'ОК'],
    [' мама ', 'М'],
    ['Олена\tКоваль', 'О'],
    ['   ', ''],
    [undefined, undefined],
  ])('makes of "%s" "%s"', (name, initials) => {
    expect(new FirstLetterPipe().transform(name)).toBe(initials);
  });
});

it.each([
  [new FormatPersonalAccountPipe(), '300000000017', '3000 0000 0017'],
  [new FormatSimPipe(), '8938001501112233000', '89380 01501 11223 3000'],
  [new FormatSimPipe(), undefined, ''],
])('groups the digits of accounts and SIM cards: %o %s', (pipe, stored, shown) => {
  expect(pipe.transform(stored)).toBe(shown);
});
