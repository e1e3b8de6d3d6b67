/*
 * Checks that the bonus history is grouped and timed by Kyiv's clock, whatever the time zone of
 * the phone.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { FakeTransporter } from '../../core/middleware/testing/fake-transporter';
import { BonusHistoryService } from './bonus-history.service';

describe('BonusHistoryService', () => {
  afterEach(() => vi.unstubAllEnvs());

  it.each(['Europe/Kiev', 'Europe/Warsaw', 'Asia/Tokyo'])(
    'tells the days and hours of Kyiv on a phone in %s, the latest first',
    async (zone) => {
      // Set before any date is made, so that the whole run sees the phone's zone.
      vi.stubEnv('TZ', zone);
      const transporter = new FakeTransporter();
      // Kyiv is two hours ahead of UTC on these days. 22:30 on the 4th is therefore 00:30 on the
      // 5th and belongs with 21:59 of the 5th, which is 23:59.
      const dates = ['2026-03-04T09:15:00Z', '2026-03-04T22:30:00Z', '2026-03-05T21:59:00Z'];
      transporter.answer = () => ({ interactionItem: dates.map((itemDate) => ({ itemDate })) });
      TestBed.configureTestingModule({ providers: [transporter.provider] });
      const days = await firstValueFrom(TestBed.inject(BonusHistoryService).getBonusHistory());
      expect(
        days.map(({ date, events }) => [date.getDate(), ...events.map(({ eventTime }) => eventTime)]),
      ).toEqual([
        [5, '23:59', '00:30'],
        [4, '11:15'],
      ]);
    },
  );
});
