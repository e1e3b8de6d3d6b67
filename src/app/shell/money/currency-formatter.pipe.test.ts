import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { CurrencyFormatterPipe } from './currency-formatter.pipe';

describe('CurrencyFormatterPipe', () => {
  let pipe: CurrencyFormatterPipe;

  beforeEach(() => {
    const words: Record<string, string> = {
      'value-format.thousands': 'тис.',
      'value-format.million': 'млн.',
    };
    TestBed.configureTestingModule({
      providers: [{ provide: TranslateService, useValue: { instant: (key: string) => words[key] } }],
    });
    pipe = TestBed.inject(CurrencyFormatterPipe);
  });

  // 1.005 is stored slightly below its value, so a bare `toFixed(2)` would give 1.00. An amount
  // that rounds to zero loses its minus sign.
  it.each([
    [0, '0.00'],
    [0.1 + 0.2, '0.30'],
    [1.005, '1.01'],
    [-0.001, '0.00'],
    [-20, '-20.00'],
    [999.999, '1\u00a0000.00'],
    [1234.5, '1\u00a0234.50'],
    [-1234567.891, '-1\u00a0234\u00a0567.89'],
    [undefined, ''],
    [NaN, ''],
  ])('writes %s as "%s"', (amount, text) => expect(pipe.transform(amount)).toBe(text));

  // Rounding comes before the choice of form: 999.995 becomes 1000 and so is written without
  // decimals.
  it.each([
    [0, '0.00'],
    [12.5, '12.50'],
    [-0.5, '-0.50'],
    [-12.34, '-12.34'],
    [999.995, '1\u00a0000'],
    [1234.56, '1\u00a0234'],
    [-1000.5, '-1\u00a0001'],
    [10_000, '10 тис.'],
    [15_750, '15 тис.'],
    [-15_750, '-15 тис.'],
    [1_000_000, '1.00 млн.'],
    [2_345_678, '2.35 млн.'],
    [null, ''],
  ])('shortens %s to "%s"', (amount, text) => {
    const shown = document.createElement('p');
    // Puts a space before the unit, since `textContent` shows nothing of the margin that separates
    // it on screen.
    shown.innerHTML = pipe.transform(amount, true).replace('<span class="decimal with-margin">', ' $&');
    expect(shown.textContent).toBe(text);
  });
});
