import { ExpirationPipe } from './expiration.pipe';
import { GbToMbPipe } from './gb-to-mb.pipe';
import { IsCounterMaximumPipe } from './is-counter-maximum.pipe';
import { NotUnlimitedPipe } from './not-unlimited.pipe';
import { UnitsFormatterPipe } from './units-formatter.pipe';

const counter = (amount: number | string, units = 'GB', categoryType = 'INTERNET') => ({
  categoryType,
  remainingValue: { amount, units },
});

describe('counter pipes', () => {
  it.each([
    [counter(0.5), 512, 'mb', true],
    [counter(0.9999), 1023, 'mb', true],
    [counter('0.25'), 256, 'mb', true],
    [counter(1), 1, 'gb', true],
    [counter(99_999), 99_999, 'gb', true],
    [counter(100_000), 100_000, 'gb', false],
    [counter('Unlimited'), 'Unlimited', 'gb', false],
    [counter(0.5, 'MINUTE', 'MINUTE'), 0.5, 'minute', true],
    [counter('Unlimited', 'MINUTE', 'MINUTE'), 'Unlimited', 'minute', false],
    [counter(100_000, 'SMS/MMS', 'SMS/MMS'), 100_000, 'sms/mms', true],
  ])('%j shows %s %s, limited: %s', (shown, amount, unit, isLimited) => {
    expect(new GbToMbPipe().transform(shown.remainingValue.amount, shown.categoryType)).toBe(amount);
    expect(new UnitsFormatterPipe().transform(shown, true)).toBe(`allowances.counters.units.${unit}`);
    expect(new UnitsFormatterPipe().transform(shown)).not.toContain('mb');
    expect(new NotUnlimitedPipe().transform(shown)).toBe(isLimited);
  });

  it.each([
    [{ ...counter(3), maximumAmount: 10 }, true],
    [{ ...counter(10), maximumAmount: 10 }, true],
    [{ ...counter(12), maximumAmount: 10 }, false],
    [{ ...counter(3) }, false],
    [{ ...counter('Unlimited'), maximumAmount: 10 }, false],
    [{ ...counter(3), maximumAmount: 10, displayMaximum: false }, false],
    [{ ...counter(3), maximumAmount: 10, displayMaximum: undefined }, false],
    [{ ...counter(50, 'MINUTE', 'MINUTE'), maximumAmount: 100, displayMaximum: false }, true],
  ])('%j names its maximum: %s', (shown, isNamed) => {
    expect(new IsCounterMaximumPipe().transform(shown)).toBe(isNamed);
  });

  describe('expiration', () => {
    afterEach(() => vi.useRealTimers());

    // `now` is 14:00 in Kyiv
    it.each([
      ['2026-01-12T11:00:00Z', 2, false, true],
      ['2026-01-12T13:00:00Z', 2, false, false],
      ['2026-01-09T12:00:00Z', 2, false, true],
      ['2026-01-10T21:59:00Z', 1, true, true],
      ['2026-01-10T22:30:00Z', 1, true, false],
      ['2026-01-10T22:30:00Z', 2, true, true],
      ['soon', 2, false, false],
    ])('%s within %d days, by the day in Kyiv: %s, gives %s', (date, days, byKyivDay, isNear) => {
      vi.useFakeTimers({ now: new Date('2026-01-10T12:00:00Z') });
      expect(new ExpirationPipe().transform(date, days, byKyivDay)).toBe(isNear);
    });
  });
});
