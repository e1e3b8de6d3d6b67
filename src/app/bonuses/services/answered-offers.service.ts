import { Service, inject } from '@angular/core';
import { Observable, Subject, defer, forkJoin } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { SessionService } from '../../core/session/session.service';
import { rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { DuaAnswer, DuaItem } from '../../core/tables/offers';
import { RtmContext } from '../../core/tables/rtm';
import { AnsweredOffersMemoryService } from './answered-offers-memory.service';

export interface RemovedOffer {
  readonly campaignId: string;
  /** The place in the app from which it was removed. */
  readonly context: RtmContext;
}

/** Removes answered offers from the cache, as nobody must answer again before the operator has noticed. */
@Service()
export class AnsweredOffersService {
  private readonly freshness = inject(FreshnessService);
  private readonly memory = inject(AnsweredOffersMemoryService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly removed = new Subject<RemovedOffer>();

  /** Emits each answered offer at once, before the cache has lost it. */
  readonly removed$ = this.removed.asObservable();

  takeAway(
    campaignId: string,
    places: readonly RtmContext[],
    number = this.session.getSession(),
  ): Observable<unknown> {
    return defer(() => {
      this.memory.add(campaignId, number);
      return forkJoin(places.map((context) => this.takeFrom(context, campaignId, number)));
    });
  }

  private takeFrom(context: RtmContext, campaignId: string, number: string | null): Observable<unknown> {
    const isOther = ({ promotion }: DuaItem) => promotion?.characteristic?.campaignId !== campaignId;
    const row = rowOf(number, `${MwProfile.DUA}.${context}`);
    // else a return to the list would ask the operator for it again
    this.rows.trust(row);
    if (number === this.session.getSession()) this.removed.next({ campaignId, context });
    return this.rows.change<DuaAnswer>(
      row,
      ({ promotionQualificationItem: items, ...answer }) => ({
        ...answer,
        promotionQualificationItem: items?.filter(isOther),
      }),
      // stored as fresh, as the server may send the answered offer for a while
      this.freshness.minutes(),
    );
  }
}
