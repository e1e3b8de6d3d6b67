import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, filter, firstValueFrom, of, switchMap, timeout } from 'rxjs';
import { readPrice } from '../../core/common/readers';
import { HOUR_MS } from '../../core/common/times';
import { CatalogService } from '../../core/settings/catalog.service';
import { DbService } from '../../core/storage/db.service';
import { RtmContext } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';

/** An offer that was opened, by its campaign, and until when it counts as read. */
export interface RtmReadMark {
  readonly key: string;
  readonly ttl: string;
}

const DEFAULT_HOURS = 24;
const PATIENCE = 500;

/** Remembers on this phone which offers were opened. */
@Service()
export class OfferReadMarksService {
  private readonly catalog = inject(CatalogService);
  private readonly db = inject(DbService);
  private lastChange: Promise<unknown> = Promise.resolve();
  /** The marks that were last read or written in this run of the app. */
  private known: readonly RtmReadMark[] = [];

  /** The marks that still count. If a busy phone opens its cache late, the known ones are used. */
  get(): Observable<readonly RtmReadMark[]> {
    return this.change((marks) => marks).pipe(timeout({ first: PATIENCE, with: () => of(this.known) }));
  }

  add(campaignId: string): Observable<readonly RtmReadMark[]> {
    const hours = readPrice(this.catalog.settings()[SettingKey.OFFER_CACHE_TIME]) || DEFAULT_HOURS;
    const mark = { key: campaignId, ttl: new Date(Date.now() + hours * HOUR_MS).toISOString() };
    this.known = [...this.known, mark];
    return this.change((marks) => [...marks, mark]);
  }

  /** One change after another, so that no mark is lost. */
  private change(
    toMarks: (marks: readonly RtmReadMark[]) => readonly RtmReadMark[],
  ): Observable<readonly RtmReadMark[]> {
    return defer(() => {
      const change = this.lastChange.then(() => firstValueFrom(this.write(toMarks), { defaultValue: [] }));
      this.lastChange = change.catch(() => null);
      return change;
    });
  }

  private write(
    toMarks: (marks: readonly RtmReadMark[]) => readonly RtmReadMark[],
  ): Observable<readonly RtmReadMark[]> {
    return this.db.find<readonly RtmReadMark[]>(RtmContext.READ_RTM).pipe(
      switchMap((row) => {
        const valid = (row?.data ?? []).filter(({ ttl }) => Date.parse(ttl) > Date.now());
        const marks = toMarks(valid);
        this.known = marks;
        // offers must show even if the phone is full
        return this.db.insert(RtmContext.READ_RTM, marks).pipe(catchError(() => of(marks)));
      }),
      filter((marks) => !!marks),
    );
  }
}
