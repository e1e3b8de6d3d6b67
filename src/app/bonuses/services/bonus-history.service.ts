/*
 * Loads the last months of bonus movements and arranges them by day, as Kyiv counts days. The
 * request is built anew for each subscriber; the answer is then sorted by moment, given clock
 * times and cut into days. Sorting comes first, as the days and the events inside them take their
 * order from it.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, map, take } from 'rxjs';
import { parseMoment } from '../../core/common/dates';
import { FreshnessService } from '../../core/common/freshness.service';
import { kyivClock, formatInKyiv } from '../../core/common/kyiv-time';
import { groupByKey } from '../../core/common/lists';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { noneIfEmpty } from '../../core/middleware/none-if-empty';
import { TransporterService } from '../../core/middleware/transporter.service';
import { BonusEvent } from '../../core/tables/history';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { BonusHistoryDay } from '../tables/bonus';

const MONTHS = 6;

interface InteractionItem extends BonusEvent {
  readonly itemDate: string;
}

/** How the bonuses came and went. */
@Service()
export class BonusHistoryService {
  private readonly freshness = inject(FreshnessService);
  private readonly transporter = inject(TransporterService);

  /** The last half-year, the latest day first. */
  getBonusHistory(): Observable<BonusHistoryDay[]> {
    // The period ends at the moment of subscribing, not at the moment the method was called.
    return defer(() => {
      const profile = MwProfile.BONUS_HISTORY;
      const now = new Date();
      const from = new Date(now);
      from.setMonth(from.getMonth() - MONTHS);
      const params = {
        historyDateFrom: from.toISOString(),
        historyDateTo: now.toISOString(),
        historyPageSize: '175',
        historyPageNumber: '1',
        historySortOrder: 'Asc',
        profile,
      };
      const request = { url: HTTP_PATHS.PARTY_INTERACTION, params, headers: { profile } };
      // The key leaves out the dates, which differ at each call; with them a stored answer would
      // never be found again.
      const cache = { key: profile, expired: this.freshness.minutes() };
      return this.transporter.of<{ interactionItem?: InteractionItem[] }>(HttpMethod.GET, request, cache);
    }).pipe(
      noneIfEmpty({}),
      take(1),
      map((answer) => {
        // A missing answer is an error, so that it cannot be mistaken for a number without any
        // movements, which gives an empty list.
        if (!answer) throw new Error('The history of the bonuses could not be asked for');
        return toDays(answer.interactionItem ?? []);
      }),
    );
  }
}

function toDays(items: readonly InteractionItem[]): BonusHistoryDay[] {
  // The true moments are compared, not the texts, as texts with different offsets would sort
  // wrongly. An amount that is missing, zero or negative is not a top-up.
  const events = items
    .map((item) => ({ ...item, moment: parseMoment(item.itemDate) }))
    .sort((one, other) => other.moment.getTime() - one.moment.getTime())
    .map((item) => ({
      ...item,
      eventTime: formatInKyiv(item.itemDate, 'HH:mm'),
      isTopUp: Number(item.amount) > 0,
    }));
  // The key is the Kyiv date, so 22:30 UTC in winter already falls on the next day. Each group has
  // at least one event, so its first can safely give the date.
  return groupByKey(events, ({ itemDate }) => formatInKyiv(itemDate)).map((day) => ({
    date: kyivClock(day[0].itemDate),
    events: day,
  }));
}
