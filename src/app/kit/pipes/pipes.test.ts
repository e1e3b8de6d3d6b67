import { FirstLetterPipe } from './first-letter.pipe';
import { FormatPhonePipe } from './format-phone.pipe';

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
