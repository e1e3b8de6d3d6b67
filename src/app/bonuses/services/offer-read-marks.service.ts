import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, filter, firstValueFrom, of, switchMap } from 'rxjs';
import { readPrice } from '../../core/common/readers';
import { CatalogService } from '../../core/settings/catalog.service';
import { DbService } from '../../core/storage/db.service';
import { SettingKey } from '../../core/tables/setting-key';
import { RtmContext } from '../tables/rtm';

/** An offer that was opened, by its campaign, and until when it counts as read. */
export interface RtmReadMark {
  readonly key: string;
  readonly ttl: string;
}

const DEFAULT_HOURS = 24;
const HOUR = 3_600_000;

/** Remembers on this phone which offers were opened. */
@Service()
export class OfferReadMarksService {
  private readonly catalog = inject(CatalogService);
  private readonly db = inject(DbService);
  private lastChange: Promise<unknown> = Promise.resolve();

  /** The marks that still count. */
  get(): Observable<readonly RtmReadMark[]> {
    return this.change((marks) => marks);
  }

  add(campaignId: string): Observable<readonly RtmReadMark[]> {
    const hours = readPrice(this.catalog.settings()[SettingKey.OFFER_CACHE_TIME]) || DEFAULT_HOURS;
    const ttl = new Date(Date.now() + hours * HOUR).toISOString();
    return this.change((marks) => [...marks, { key: campaignId, ttl }]);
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
        // a full phone must not cost anybody the offers
        return this.db.insert(RtmContext.READ_RTM, marks).pipe(catchError(() => of(marks)));
      }),
      filter((marks) => !!marks),
    );
  }
}
