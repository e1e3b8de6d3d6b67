import { Service, computed, inject, signal } from '@angular/core';
import { EMPTY, Observable, defer, filter, map, of, switchMap, take, takeUntil, tap } from 'rxjs';
import { AnsweredOffersService } from '../../bonuses/services/answered-offers.service';
import { DuaService } from '../../bonuses/services/dua.service';
import { offersOf } from '../../bonuses/services/offer-lists';
import { OffersService } from '../../bonuses/services/offers.service';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { readPrice, sortByOrder } from '../../core/common/readers';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { SessionService } from '../../core/session/session.service';
import { RtmPromotion } from '../../core/tables/offers';
import { OrderKind } from '../../core/tables/orders';
import { RtmButton, RtmContactPoint, RtmContext } from '../../core/tables/rtm';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { ExpensesOfferEvent, OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { RedirectionService } from '../../device/links/redirection.service';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { OpenPayment, OpenPaymentsService } from '../../payments/services/open-payments.service';

/** Milliseconds that the drawer takes to close, before another page opens. */
const REDIRECTION_DELAY = 400;

/** What follows an answer to the offer: it is over, or needs a top-up first. */
export type OfferOutcome = 'over' | 'top-up';

/** Loads the personal offer of the expenses tab, and sends the answers to it. */
@Service()
export class ExpensesOfferService {
  private readonly analytics = inject(AnalyticsService);
  private readonly answered = inject(AnsweredOffersService);
  private readonly dua = inject(DuaService);
  private readonly offers = inject(OffersService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly payments = inject(OpenPaymentsService);
  private readonly redirection = inject(RedirectionService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly toaster = inject(ToasterService);

  private readonly current = signal<RtmPromotion | null>(null);
  /** When the top-up for the offer was opened, in milliseconds. */
  private askedAt = 0;

  /** The offer that is shown. */
  readonly offer = this.current.asReadonly();

  /** Whether the offer was accepted and waits for the operator, perhaps since the last run of the app. */
  readonly isOrdered = computed(() => {
    const { campaignId, responseConfig } = this.current() ?? {};
    return !!this.openOrders.find(OrderKind.OFFER, responseConfig?.number ?? null, campaignId);
  });

  constructor() {
    // an order whose answer was lost has just turned out to be accepted
    this.offers.removed$
      .pipe(filter(({ campaignId }) => campaignId === this.current()?.campaignId))
      .subscribe(() => this.current.set(null));
  }

  /** Loads the offers and keeps the best one. */
  getOffer(): Observable<RtmPromotion | null> {
    return this.dua.getOffers(RtmContext.EXPENSES, RtmContactPoint.EXPENSES).pipe(
      take(1),
      map((answer) => {
        const offers = offersOf(answer);
        this.offers.logOfferExistenceEvent(offers, RtmContext.EXPENSES);
        const [best] = sortByOrder(offers, ({ promotion }) => promotion.characteristic.offerPriority);
        return best?.promotion ?? null;
      }),
      tap((promotion) => this.current.set(promotion)),
    );
  }

  /** Forgets the offer, as the next visit may be with another number. */
  forget(): void {
    this.current.set(null);
  }

  /** Follows the link of the offer, asks for the money that it needs, or simply agrees. */
  handleSubmit(): Observable<OfferOutcome> {
    return defer(() => {
      const link = this.text('transferLink');
      const domain = Environment.tarnelloDomain;
      if (domain && link.includes(domain)) return this.follow(link, link.split(domain)[1]);
      const amount = readPrice(this.text('amount'));
      if (!amount) return this.agree();
      this.askedAt = Date.now();
      this.refill.setTopUpState({ cost: amount, initializer: TopUpInitializer.EXPENSES_OFFER });
      return of('top-up' as const);
    });
  }

  handleCancel(): Observable<OfferOutcome> {
    return defer(() => {
      this.logRtmOfferEvent(OfferEvent.NOT_INTERESTING);
      const campaignId = this.current()?.campaignId ?? '';
      return this.sendDuaResponse(RtmButton.DISAGREE_BUTTON).pipe(
        // removed from the cache too, or the offer would come back after its answer
        afterDone(() => this.answered.takeAway(campaignId, [RtmContext.EXPENSES])),
        map(() => this.end(this.text('cancelText'))),
      );
    });
  }

  /** Accepts the offer once its money has come, even if that happens after the top-up was closed. */
  handlePaymentStatus(): Observable<OfferOutcome> {
    return this.shared.getPaymentStatus().pipe(
      switchMap((isPaid) => (isPaid ? of(this.isForOffer(this.payments.lastPaid)) : this.waitForLateMoney())),
      filter(Boolean),
      take(1),
      // a top-up that is opened later for something else must not accept the offer
      takeUntil(this.refill.getTopUpState()),
      switchMap(() => this.agree()),
    );
  }

  /** Reports that the subscriber has looked at the details. */
  sendDuaResponse(button: RtmButton): Observable<unknown> {
    return this.offers.sendDuaResponse(button, this.current() ?? undefined);
  }

  logEvent(event: ExpensesOfferEvent, params: EventParams = {}): void {
    this.analytics.logEvent(event, { ...params, offerTitle: this.text('offerHeader') });
  }

  logRtmOfferEvent(key: OfferEvent): void {
    const promotion = this.current();
    if (promotion) this.offers.logEvent({ key, offer: { promotion }, typeRtm: RtmContext.EXPENSES });
  }

  /** Waits for a payment whose end was not known when the top-up was closed. Answers whether it has come. */
  private waitForLateMoney(): Observable<boolean> {
    const payment = this.payments.find(this.session.getSession() ?? '', false);
    return payment && this.isForOffer(payment)
      ? this.payments.hear(payment).pipe(map(({ state }) => state === 'accepted'))
      : EMPTY;
  }

  /** Whether the payment was for the offer: one that began before it was for something else. */
  private isForOffer(payment?: OpenPayment): boolean {
    return !!payment && payment.startedAt >= this.askedAt;
  }

  private follow(link: string, deepLink: string): Observable<OfferOutcome> {
    this.logEvent(ExpensesOfferEvent.NUBO_DETAILS_DEEPLINK, { deepLink });
    return this.accept().pipe(
      map(() => {
        this.redirection.checkRedirectUrl(link, REDIRECTION_DELAY);
        return this.end();
      }),
    );
  }

  private agree(): Observable<OfferOutcome> {
    const thanks = this.text('agreeText');
    return this.accept().pipe(map(() => this.end(thanks)));
  }

  private accept(): Observable<unknown> {
    return defer(() => {
      this.logRtmOfferEvent(OfferEvent.AGREE);
      const promotion = this.current();
      if (!promotion) return EMPTY;
      const places = [RtmContext.EXPENSES];
      return this.offers.accept({ promotion, button: RtmButton.OFFER_OK_BUTTON, places });
    });
  }

  private end(content = ''): OfferOutcome {
    this.current.set(null);
    if (content) this.toaster.init({ type: ToasterType.SUCCESS, content, isAnimated: true });
    return 'over';
  }

  private text(element: string): string {
    return String(this.current()?.characteristic[element] ?? '');
  }
}
