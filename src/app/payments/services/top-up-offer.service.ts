import { Service, inject } from '@angular/core';
import { Observable, catchError, of, tap, timeout } from 'rxjs';
import { readPrice } from '../../core/common/readers';
import { TopUpRtmOffer } from '../../core/tables/offers';
import { NumberKind, RtmContext } from '../../core/tables/rtm';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { TopUpEventsService } from './top-up-events.service';
import { TopUpGiftService } from './top-up-gift.service';

/** Milliseconds for which the news of a payment waits for this offer. */
const PATIENCE = 3000;

/** The gift that may be offered for another top-up. */
@Service()
export class TopUpOfferService {
  private readonly events = inject(TopUpEventsService);
  private readonly gifts = inject(TopUpGiftService);

  /** The gift that was accepted, and comes with the next top-up. */
  private accepted?: TopUpRtmOffer;

  get isAccepted(): boolean {
    return this.accepted !== undefined;
  }

  /** The gift to offer after a top-up. Never fails. */
  find(amount: number, relation: NumberKind): Observable<TopUpRtmOffer | null> {
    return this.gifts.find(amount, relation).pipe(
      timeout(PATIENCE),
      catchError(() => of(null)),
      tap((offer) => {
        if (!offer) return;
        this.log(OfferEvent.EXIST, offer);
        if (!this.accepted) this.log(OfferEvent.DETAILS, offer);
      }),
    );
  }

  accept(offer: TopUpRtmOffer): void {
    this.accepted = offer;
    this.gifts.accept(offer);
    this.log(OfferEvent.AGREE, offer);
  }

  refuse(offer: TopUpRtmOffer, isByClosing: boolean): void {
    this.accepted = undefined;
    this.gifts.refuse(offer);
    this.log(isByClosing ? OfferEvent.CLOSE : OfferEvent.NOT_INTERESTING, offer);
  }

  /**
   * Called when the next top-up is paid. Answers the operator's text if the amount was enough for the gift.
   */
  fulfil(amount: number): string {
    const { accepted } = this;
    this.accepted = undefined;
    if (amount < (readPrice(accepted?.['AGREE-BUTTON']) ?? 0)) return '';
    if (accepted) this.log(OfferEvent.TOP_UP_OK, accepted);
    return accepted?.['AGREE-MESSAGE'] ?? '';
  }

  reset(): void {
    this.accepted = undefined;
  }

  private log(event: OfferEvent, { id, description }: TopUpRtmOffer): void {
    this.events.log(event, {
      CONTEXT_PARAM_1: RtmContext.TOP_UP,
      templateId: RtmContext.TOP_UP,
      offerTitle: description,
      offerId: id,
    });
  }
}
