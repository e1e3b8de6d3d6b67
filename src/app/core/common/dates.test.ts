import { dateParams, formatDay, parseDay, parseMoment, timeSince } from './dates';

describe('dates', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubEnv('TZ', 'Europe/Kiev');
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it.each([
    ['05.01.2026 00:00', parseDay],
    ['2026-01-05T23:30:00.000+0200', parseMoment],
    ['2026-01-04T22:30:00Z', parseMoment],
    ['2026-01-05', parseMoment],
  ])('takes the date %j apart', (text, parse) => {
    expect(dateParams(parse(text))).toMatchObject({
      date: '05',
      short: 'Jan',
      full: 'January',
      year: '2026',
      index: '1',
      fullDate: '05.01.2026',
    });
  });

  it('keeps a date without a time on its day west of Greenwich too', () => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(formatDay(parseMoment('2026-01-05'))).toBe('05.01.2026');
  });

  it.each([
    [90_000, 90_000],
    [-2000, 0],
    [-3600_000, Infinity],
  ])('what was noted %i ms ago is %i ms old', (age, time) => {
    vi.setSystemTime(new Date('2026-05-04T22:59:30'));
    expect(timeSince(Date.now() - age)).toBe(time);
  });
});
