import {
  convertLocalTimeToKyiv,
  formatInKyiv,
  getCacheDateTime,
  getCacheToNextDayTime,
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
  });

  it.each([
    ['2024-03-31T00:59:59Z', '+0200', '02:59'],
    ['2024-03-31T01:00:00Z', '+0300', '04:00'],
    ['2024-10-27T00:59:59Z', '+0300', '03:59'],
    ['2024-10-27T01:00:00Z', '+0200', '03:00'],
    ['2025-12-31T23:30:00Z', '+0200', '01:30'],
  ])('at %s the offset is %s and the clock says %s, wherever the phone is', (moment, offset, time) => {
    for (const zone of ['Europe/Kiev', 'Asia/Tokyo', 'America/New_York']) {
      at(zone, moment);
      expect(kyivTimezone()).toBe(offset);
      expect(formatInKyiv(new Date(), 'HH:mm')).toBe(time);
    }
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
    ['Europe/Kiev', '2026-05-04T23:00:00+03:00', undefined, 600],
    ['Europe/Kiev', '2026-05-04T08:59:30+03:00', undefined, 1440],
    ['Europe/Kiev', '2026-05-04T23:59:59+03:00', 0, 0],
    // the night is an hour shorter
    ['Europe/Kiev', '2026-03-28T21:00:00+02:00', undefined, 660],
    ['Asia/Tokyo', '2026-05-04T23:00:00+03:00', 0, 60],
    ['America/New_York', '2026-10-24T23:00:00+03:00', undefined, 660],
  ])('on a phone in %s at %s there are minutes until %s tomorrow', (zone, now, hour, minutes) => {
    at(zone, now);
    expect(getCacheToNextDayTime(hour)).toBe(minutes);
  });

  it.each([
    ['2026-05-04T22:59:30+03:00', { days: 1 }, '2026-05-05T00:00:00+03:00'],
    ['2026-05-05T00:30:00+03:00', { days: 0, minutes: 5 }, '2026-05-05T00:00:00+03:00'],
    // the clocks are put back and forward in that night
    ['2026-10-24T23:00:00+03:00', { days: 1 }, '2026-10-25T00:00:00+03:00'],
    ['2026-10-25T12:00:00+02:00', { days: 1 }, '2026-10-26T00:00:00+02:00'],
    ['2026-03-29T12:00:00+03:00', { days: 0 }, '2026-03-29T00:00:00+02:00'],
    ['2026-05-04T22:59:30+03:00', { minutes: 90 }, '2026-05-05T00:29:30+03:00'],
  ])('a row cached at %s with %j ends at %s, wherever the phone is', (now, life, end) => {
    for (const zone of ['Europe/Kiev', 'Asia/Tokyo', 'America/New_York']) {
      at(zone, now);
      expect(new Date(getCacheDateTime(life))).toEqual(new Date(end));
    }
  });

  it('without a lifetime a cached row has no end', () => expect(getCacheDateTime({})).toBe(''));

  it.each([
    ['Europe/Kiev', '2024-07-01T12:00:00Z', true],
    ['Europe/Helsinki', '2024-07-01T12:00:00Z', true],
    ['Europe/Warsaw', '2024-07-01T12:00:00Z', false],
    // Egypt kept its winter time all year
    ['Africa/Cairo', '2020-01-01T12:00:00Z', true],
    ['Africa/Cairo', '2020-07-01T12:00:00Z', false],
  ])('a phone in %s shows Kyiv time at %s: %s', (zone, moment, isShown) => {
    at(zone, moment);
    expect(isKyivTimezone()).toBe(isShown);
  });
});
