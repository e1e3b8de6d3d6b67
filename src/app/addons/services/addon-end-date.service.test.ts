/*
 * Checks the text and the "soon" flag that AddonEndDateService derives from an end date, with the
 * clock fixed at noon on 28 March 2026 in Kyiv. Dates from the next morning on therefore carry
 * +03:00 instead of +02:00.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { WordingService } from '../../core/settings/wording.service';
import { AddonCharacteristics } from '../../core/tables/addon-item';
import { AddonEndDateService } from './addon-end-date.service';

describe('AddonEndDateService', () => {
  const read = (values: Partial<AddonCharacteristics>) =>
    TestBed.inject(AddonEndDateService).read(values as AddonCharacteristics);

  beforeEach(() => {
    // the clocks in Kyiv go forward in the night that follows
    vi.useFakeTimers({ now: new Date('2026-03-28T12:00:00+02:00') });
    // Both stubs echo the key they are asked for, so the expected text shows which wording was
    // chosen and which time or date was put into it.
    TestBed.configureTestingModule({
      providers: [
        { provide: WordingService, useValue: { getWording: (key: string) => ({ link: `${key} {time}` }) } },
        {
          provide: TranslateService,
          useValue: {
            instant: (key: string, { date }: { date: string }) => `${key.split('.').pop()} ${date}`,
          },
        },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  // Calendar days count, not hours: 00:30 on the 29th is half a day away, yet it is tomorrow. A
  // date already past reads as today, and an unreadable or absent one gives an empty text.
  it.each([
    [{ dateTo: '2026-03-28T21:30:00+02:00' }, 'ExpiredToday 21:30', true],
    [{ dateTo: '2026-03-27T10:00:00+02:00' }, 'ExpiredToday 10:00', true],
    [{ dateTo: '2026-03-29T00:30:00+02:00' }, 'ExpiredTomorrow 00:30', true],
    [{ dateTo: '2026-03-30T09:00:00+03:00' }, 'ActiveTill 30.03.2026 09:00', false],
    [{ cycleEndDate: '2026-03-29T10:00:00+03:00' }, 'expired-tomorrow 29.03.2026', true],
    [{ dateTo: 'soon' }, '', undefined],
    [{}, '', undefined],
  ])('tells of %j in Kyiv time, wherever the phone is', (values, endDate, isExpiredSoon) => {
    // Where the row expects undefined, the flag is left out of the comparison.
    expect(read(values)).toMatchObject({ endDate, ...(isExpiredSoon !== undefined && { isExpiredSoon }) });
  });
});
