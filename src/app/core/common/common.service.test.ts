import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { CommonService } from './common.service';

describe('CommonService', () => {
  let common: CommonService;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubEnv('TZ', 'Europe/Kiev');
    const translate = { instant: (key: string) => ({ 'months.January': 'Січень' })[key] ?? key };
    TestBed.configureTestingModule({ providers: [{ provide: TranslateService, useValue: translate }] });
    common = TestBed.inject(CommonService);
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it.each([
    ['05.01.2026 00:00', false, '05.01.2026'],
    ['2026-01-05T23:30:00.000+0200', true, '05.01.2026'],
    ['2026-01-04T22:30:00Z', true, '05.01.2026'],
    ['2026-01-05', true, '05.01.2026'],
  ])('takes the date %j apart', (value, isDate, fullDate) => {
    expect(common.getDateParams(value, isDate)).toMatchObject({
      date: '05',
      short: 'Jan',
      full: 'January',
      year: '2026',
      index: '1',
      fullDate,
      translateDate: 'Січень 2026',
    });
  });

  it('keeps a date without a time on its day west of Greenwich too', () => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(common.getDateParams('2026-01-05', true).date).toBe('05');
  });

  it.each([
    ['2026-01-31T10:00:00', '01.02.2026'],
    ['2026-12-15T10:00:00', '01.01.2027'],
  ])('the month after %s begins on %s', (now, first) => {
    vi.setSystemTime(new Date(now));
    expect(common.getNextMonthFirstDay()).toBe(first);
  });

  it.each([
    ['2026-05-04T23:00:00', undefined, 600],
    ['2026-05-04T08:59:30', undefined, 1440],
    ['2026-05-04T23:59:59', 0, 0],
    // the night is an hour shorter
    ['2026-03-28T21:00:00', undefined, 660],
  ])('at %s there are minutes until %s tomorrow', (now, hour, minutes) => {
    vi.setSystemTime(new Date(now));
    expect(common.getCacheToNextDayTime(hour)).toBe(minutes);
  });

  it.each([
    [{ days: 1 }, '2026-05-05T00:00:00'],
    [{ days: 0, minutes: 5 }, '2026-05-04T00:00:00'],
    [{ minutes: 90 }, '2026-05-05T00:29:30'],
  ])('a cached row with %j ends at %s', (life, end) => {
    vi.setSystemTime(new Date('2026-05-04T22:59:30'));
    expect(new Date(common.getCacheDateTime(life))).toEqual(new Date(end));
  });

  it('gives no end without a lifetime', () => expect(common.getCacheDateTime({})).toBe(''));

  it.each([
    [1.005, 1.01],
    [2.675, 2.68],
    [-1.005, -1],
    [12.345, 12.35],
  ])('rounds %d to %d', (value, rounded) => expect(common.roundNumber(value)).toBe(rounded));

  it('draws notification ids from 10001 to 100000', () => {
    const random = vi.spyOn(Math, 'random');
    const ids = [0, 0.999_999_9].map((drawn) => {
      random.mockReturnValue(drawn);
      return common.generateNotificationId();
    });
    random.mockRestore();
    expect(ids).toEqual([10_001, 100_000]);
  });

  it.each([
    ['EVENT_NAME', 'eventName'],
    ['STEP_2_DONE', 'step2Done'],
  ])('writes %s as %s', (text, result) => expect(common.toCamelCase(text)).toBe(result));

  it.each([
    ['{"a":1}', true],
    ['<html>', false],
    ['', false],
    [undefined, true],
  ])('%j is JSON: %s', (text, valid) => expect(CommonService.isValidJSONString(text)).toBe(valid));
});
