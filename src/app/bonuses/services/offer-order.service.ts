import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, concat, forkJoin, of, switchMap, throwError } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { toPlainText } from '../../core/common/texts';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { Order } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusalService } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { DuaAnswer, OfferYes, RtmPromotion } from '../../core/tables/offers';
import { OrderKind } from '../../core/tables/orders';
import { RtmContext, RtmResponseKey } from '../../core/tables/rtm';
import { AnsweredOffersService } from './answered-offers.service';
import { namesOffer } from './dua-mapper';
import { CONTACT_POINTS, DuaService } from './dua.service';
import { offerText } from './offer-content';

const USUAL_PLACES = [RtmContext.START, RtmContext.OFFER];
const OWN_PLACES = [RtmContext.SERVICES, RtmContext.EXPENSES];

/** Sends a yes to an offer. It may cost money, so it is sent once, for whichever friend it is. */
@Service()
export class OfferOrderService {
  private readonly answered = inject(AnsweredOffersService);
  private readonly asked = inject(AskedNumberService);
  private readonly dua = inject(DuaService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly refusals = inject(RefusalService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly words = inject(OrderWordsService);

  /**
   * Emits once the offer is accepted, and fails if the operator refuses it. All other ends are explained
   * here.
   */
  place(yes: OfferYes): Observable<unknown> {
    const { promotion, button, places = placesOf(promotion) } = yes;
    const number = promotion.responseConfig.number ?? this.session.getSession() ?? '';
    // some offers need no response
    if (!promotion.interactionConfig[button]) {
      this.answered.takeAway(promotion.campaignId, places, number).subscribe({ error: () => undefined });
      return of(null);
    }
    if (!this.asked.isOnView(number)) return EMPTY;
    const order = this.toOrder(yes, places, number);
    return this.ledger.place(order).pipe(
      switchMap((end) => {
        if (end.state === 'accepted') return of(true);
        if (end.state === 'refused' && !this.refusals.isUnsent(end.failure)) {
          return throwError(() => end.failure);
        }
        const isGone = end.state === 'refused' && end.reason === 'gone';
        // the page of the offer closes only when the subscriber has read the message
        const after$ = isGone ? this.answered.takeAway(promotion.campaignId, places, number) : EMPTY;
        concat(this.words.explain(order.kind, end), after$).subscribe({ error: () => undefined });
        return EMPTY;
      }),
    );
  }

  /**
   * Whether the offer is still there. Another phone may have accepted it, so the operator is asked if no
   * fresh list has it.
   */
  private isOffered(
    { campaignId }: RtmPromotion,
    places: readonly RtmContext[],
    number: string,
  ): Observable<boolean> {
    const lists = places.map((place) =>
      this.rows.findFresh<DuaAnswer>(rowOf(number, `${MwProfile.DUA}.${place}`)),
    );
    return forkJoin(lists).pipe(
      switchMap((found) =>
        found.some((row) => row && namesOffer(row.data, campaignId))
          ? of(true)
          : this.dua.isOffered(campaignId, places, number),
      ),
    );
  }

  private toOrder(
    { promotion, button, friend }: OfferYes,
    places: readonly RtmContext[],
    number: string,
  ): Order {
    const description = friend ? phoneWithCountryCode(friend) : promotion.responseConfig.description;
    const config = promotion.interactionConfig[button] ?? {};
    const titles = ['headerGift', 'offerHeader', 'offerHeader1', 'name'];
    const title = titles.map((name) => offerText(promotion, name)).find(Boolean) ?? promotion.name;
    return {
      kind: friend ? OrderKind.FRIEND_GIFT : OrderKind.OFFER,
      number,
      subject: promotion.campaignId,
      name: this.translate.instant(friend ? 'orders.friend-gift' : 'orders.offer', {
        title: toPlainText(title),
      }) as string,
      item: friend && description,
      price: readPrice(offerText(promotion, 'amount')),
      before: places,
      isStillThere: () => this.isOffered(promotion, places, number),
      send: () =>
        this.dua.handleResponseSending(config, { ...promotion.responseConfig, description }).pipe(
          // any answer of the operator means that he has received the yes
          switchMap(() => of({})),
        ),
    };
  }
}

/** The places that show the offer, by its contact point. The operator may name that without its version. */
function placesOf({ responseConfig }: RtmPromotion): readonly RtmContext[] {
  const point = responseConfig.response[RtmResponseKey.CONTACT_POINT];
  const own = OWN_PLACES.filter((place) => point && CONTACT_POINTS[place]?.startsWith(point));
  return own.length ? own : USUAL_PLACES;
}
