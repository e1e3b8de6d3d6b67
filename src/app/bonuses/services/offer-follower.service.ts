import { Service, inject } from '@angular/core';
import { Observable, forkJoin, map, of } from 'rxjs';
import { OrderFollower } from '../../core/orders/order-follower';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { RtmContext } from '../tables/rtm';
import { DuaService } from './dua.service';
import { OffersService } from './offers.service';

const PLACES = [RtmContext.START, RtmContext.OFFER, RtmContext.SERVICES, RtmContext.EXPENSES];

/** An offer that was accepted is offered no longer. */
@Service()
export class OfferFollowerService implements OrderFollower {
  private readonly dua = inject(DuaService);
  private readonly offers = inject(OffersService);

  readonly patience = 180_000;
  readonly rows = PLACES.map((place) => `${MwProfile.DUA}.${place}`);

  findOut(order: OpenOrder): Observable<boolean | null> {
    const places = placesOf(order);
    if (!places) return of(null);
    return this.dua.isOffered(order.subject, places, order.number).pipe(map((isOffered) => !isOffered));
  }

  refresh(order: OpenOrder, isDone: boolean | null): void {
    if (isDone) this.takeAway(order.subject, placesOf(order) ?? PLACES, order.number);
  }

  /** Nobody is to say yes again while the operator has not noticed yet. */
  takeAway(campaignId: string, places: readonly RtmContext[], number: string): void {
    forkJoin(places.map((place) => this.offers.updateDB(campaignId, place, number))).subscribe({
      error: () => undefined,
    });
  }
}

/** Nothing after a sign-out. */
function placesOf({ details }: OpenOrder): readonly RtmContext[] | undefined {
  return details?.before as readonly RtmContext[] | undefined;
}
