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
  /** The place that it has left. */
  readonly context: RtmContext;
}

/** Offers that were answered leave the cache: nobody is to answer again while the operator has not noticed yet. */
@Service()
export class AnsweredOffersService {
  private readonly freshness = inject(FreshnessService);
  private readonly memory = inject(AnsweredOffersMemoryService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly removed = new Subject<RemovedOffer>();

  /** Tells at once, also while the cache is busy. */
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
    // who comes back to the list finds it without another question
    this.rows.trust(row);
    if (number === this.session.getSession()) this.removed.next({ campaignId, context });
    return this.rows.change<DuaAnswer>(
      row,
      ({ promotionQualificationItem: items, ...answer }) => ({
        ...answer,
        promotionQualificationItem: items?.filter(isOther),
      }),
      // the server may need a while to notice the answer
      this.freshness.minutes(),
    );
  }
}
