/*
 * Asks the operator whether an offer still stands in the places that showed it, and reads its
 * absence as a yes. The answer is true, false or, for an order without places, null. On true alone
 * the offer is taken out of the lists and the add-ons are told of a change.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, of } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { OrderFollower } from '../../core/orders/order-follower';
import { MONEY_ROWS } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { RtmContext } from '../../core/tables/rtm';
import { AnsweredOffersService } from './answered-offers.service';
import { DuaService } from './dua.service';

const PLACES = [RtmContext.START, RtmContext.OFFER, RtmContext.SERVICES, RtmContext.EXPENSES];

/** Finds out whether an offer was accepted: the operator then no longer sends it. */
@Service()
export class OfferFollowerService implements OrderFollower {
  private readonly addons = inject(AddonsPresentationService);
  private readonly answered = inject(AnsweredOffersService);
  private readonly dua = inject(DuaService);

  readonly patience = 180_000;
  /**
   * One row name for each place, built as the order service builds it when it looks for a fresh
   * list.
   */
  readonly rows = [...PLACES.map((place) => `${MwProfile.DUA}.${place}`), MwProfile.SERVICES, ...MONEY_ROWS];

  findOut(order: OpenOrder): Observable<boolean | null> {
    const places = placesOf(order);
    // Without places nobody can be asked; null means unknown, and refresh then changes nothing.
    if (!places) return of(null);
    return this.dua.isOffered(order.subject, places, order.number).pipe(map((isOffered) => !isOffered));
  }

  refresh(order: OpenOrder, isDone: boolean | null): void {
    if (!isDone) return;
    // An order without places is cleaned from all four. The empty handler keeps a failure from
    // surfacing as an unhandled error.
    this.answered
      .takeAway(order.subject, placesOf(order) ?? PLACES, order.number)
      .subscribe({ error: () => undefined });
    this.addons.tellChanged();
  }
}

/** The places that show the offer; undefined after a sign-out. */
function placesOf({ details }: OpenOrder): readonly RtmContext[] | undefined {
  return details?.before as readonly RtmContext[] | undefined;
}
