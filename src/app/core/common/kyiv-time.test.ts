import {
  convertLocalTimeToKyiv,
  formatInKyiv,
  getNextMonthFirstDay,
  isKyivTimezone,
  kyivTimezone,
} from './kyiv-time';

describe('Kyiv time', () => {
  const at = (zone: string, moment: string) => {
    vi.stubEnv('TZ', zone);
    vi.setSystemTime(new Date(moment));
  };

  beforeEach(() => vi.useFakeTimers());
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
    vi.unstubAllGlobals();
  });

  it.each([
    ['2024-03-31T01:00:00Z', '+0200'],
    ['2024-03-31T01:00:01Z', '+0300'],
    ['2024-10-27T01:59:59Z', '+0300'],
    ['2024-10-27T02:00:00Z', '+0200'],
    ['2025-03-30T00:59:00Z', '+0200'],
    ['2025-10-26T01:00:00Z', '+0300'],
    ['2025-12-31T12:00:00Z', '+0200'],
  ])('on a phone in Kyiv at %s the offset is %s', (moment, offset) => {
    at('Europe/Kiev', moment);
    expect(kyivTimezone()).toBe(offset);
  });

  it.each([
    ['America/New_York', '2024-07-01T22:30:00Z', [6, 2, 1, 30]],
    ['Asia/Tokyo', '2024-01-15T22:30:00Z', [0, 16, 0, 30]],
    // the clocks in New York go forward between the two readings
    ['America/New_York', '2024-03-10T06:30:00Z', [2, 10, 8, 30]],
  ])('reads as the clock in Kyiv on a phone in %s at %s', (zone, moment, clock) => {
    at(zone, moment);
    const kyiv = convertLocalTimeToKyiv();
    expect([kyiv.getMonth(), kyiv.getDate(), kyiv.getHours(), kyiv.getMinutes()]).toEqual(clock);
  });

  it('a date after the next change of the clocks keeps its own offset', () => {
    at('Europe/Kiev', '2026-10-10T12:00:00Z');
    const end = new Date('2026-11-03T23:59:59+02:00');
    expect(convertLocalTimeToKyiv(end)).toEqual(end);
    expect(kyivTimezone(end)).toBe('+0200');
  });

  it.each([
    ['2026-04-19T23:59:59+03:00', '19.04.2026 23:59'],
    ['2026-04-19T20:59:59.000Z', '19.04.2026 23:59'],
    ['2026-04-19T23:59:59', '19.04.2026 23:59'],
    ['2026-04-19', '19.04.2026 00:00'],
    ['', ''],
    ['soon', ''],
  ])('what the operator dates "%s" reads "%s" on a phone in Tokyo', (value, text) => {
    at('Asia/Tokyo', '2026-04-01T12:00:00Z');
    expect(formatInKyiv(value, 'dd.MM.yyyy HH:mm')).toBe(text);
  });

  it.each([
    ['Europe/Kiev', '2026-01-31T10:00:00Z', '01.02.2026'],
    ['Europe/Kiev', '2026-12-15T10:00:00Z', '01.01.2027'],
    // it is February there already
    ['Asia/Tokyo', '2026-01-31T18:00:00Z', '01.02.2026'],
  ])('on a phone in %s at %s the next month begins on %s', (zone, now, first) => {
    at(zone, now);
    expect(getNextMonthFirstDay()).toBe(first);
  });

  it.each([
    ['Europe/Kiev', 'Europe/Kiev', true],
    ['Europe/Warsaw', 'Europe/Warsaw', false],
    ['Europe/Helsinki', undefined, true],
    ['Europe/Warsaw', undefined, false],
  ])('a phone in %s that names its zone %s keeps Kyiv time: %s', (zone, timeZone, keeps) => {
    at(zone, '2024-07-01T12:00:00Z');
    vi.stubGlobal('Intl', { DateTimeFormat: () => ({ resolvedOptions: () => ({ timeZone }) }) });
    expect(isKyivTimezone()).toBe(keeps);
  });
});
