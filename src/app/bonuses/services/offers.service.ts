import { Injector, Service, inject } from '@angular/core';
import { BehaviorSubject, Observable, defer, forkJoin, map, of, switchMap, take, tap } from 'rxjs';
import { SharedLoad } from '../../core/common/shared-load';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { SessionService } from '../../core/session/session.service';
import { OfferYes, RtmOffer, RtmOffers, RtmPromotion } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { RtmButton, RtmContactPoint, RtmContext, RtmPlacement, RtmResult } from '../../core/tables/rtm';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AnsweredOffersService } from './answered-offers.service';
import { DuaService } from './dua.service';
import { bestOffer, isOf, offersOf, withReadFlags, withoutPackage } from './offer-lists';
import { OfferReadMarksService, RtmReadMark } from './offer-read-marks.service';

/** Responses with which the subscriber accepts an offer, which may cost money. */
const AGREEMENTS: readonly (RtmResult | undefined)[] = [RtmResult.AGREE_DETAIL, RtmResult.CONFIRMED];

type Entries = RtmOffers['promotionQualificationItem'];

export interface OfferEventDetails {
  readonly key: string;
  readonly offer: RtmOffer;
  /** The context or page of the offer. */
  readonly typeRtm?: string;
  readonly params?: EventParams;
}

/** The personal offers of the number in use: what is unread, what stands on home, what was answered. */
@Service()
export class OffersService {
  private readonly analytics = inject(AnalyticsService);
  private readonly answered = inject(AnsweredOffersService);
  private readonly dua = inject(DuaService);
  private readonly injector = inject(Injector);
  private readonly marks = inject(OfferReadMarksService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly loads = new SharedLoad<RtmOffers | null>();
  private readonly details$ = new BehaviorSubject<RtmOffer | null>(null);

  /** Emits offers that were answered, so that pages can remove them. */
  readonly removed$ = this.answered.removed$;

  /** The number that the offers are for. */
  private number: string | null = null;

  /** The offers that were loaded last, for any place. */
  rtmOffers: readonly RtmOffer[] = [];
  /** The id of the answer with which they came. */
  campaignId = '';
  unreadRTM = 0;
  /** The offers with gifts for the quizzes on home. */
  quizRtm: readonly RtmOffer[] = [];
  quickAccessRtm: RtmOffer | null = null;
  /** The offer for the banner of home. */
  bestRtm: RtmOffer | null = null;
  /** The offer whose details are open, and the page that has opened them. */
  rtmIdValue: { id?: string; promotionPage?: OfferStartPoint } = {};

  constructor() {
    this.removed$.subscribe(({ campaignId }) => this.forget(campaignId));
  }

  getRTM(context: RtmContext): Observable<RtmOffers | null> {
    const loadOf = () => `${this.session.getSession()} ${context}`;
    return this.loads.getForCurrent(loadOf, (load) => {
      this.forgetOther();
      return this.loadOffers(context).pipe(
        switchMap((answer) => this.marks.get().pipe(map((marks) => answer && withReadFlags(answer, marks)))),
        // not if the number has changed meanwhile: the offers were for the one before
        tap((answer) => loadOf() === load && this.keep(answer, context)),
      );
    });
  }

  /** Marks the offer as read, for as long as the operator's settings say. */
  setReadingRTMMessages({ promotion }: RtmOffer): Observable<readonly RtmReadMark[]> {
    return this.marks.add(promotion.campaignId);
  }

  /**
   * Sends the response that the offer has for this button; null if it has none. A yes is sent as an order.
   */
  sendDuaResponse(button: RtmButton, promotion: RtmPromotion | undefined): Observable<unknown> {
    const config = promotion?.interactionConfig[button];
    if (!config) return of(null);
    return AGREEMENTS.includes(config.result)
      ? this.accept({ promotion, button })
      : this.dua.handleResponseSending(config, promotion.responseConfig).pipe(take(1));
  }

  /**
   * Accepts an offer, once, and removes it. Emits when it is accepted. Ends without a value if the end is not
   * known, which the subscriber was told. If nobody listens any more, the ledger tells the end.
   */
  accept(yes: OfferYes): Observable<unknown> {
    return this.loadOrders().pipe(switchMap((orders) => orders.place(yes)));
  }

  /** Whether the operator offers this number to renew its package early. */
  isPPMOffer(): Observable<boolean> {
    const contexts = [RtmContext.START, RtmContext.OFFER];
    return forkJoin(contexts.map((context) => this.loadOffers(context))).pipe(
      map((answers) => answers.some((answer) => offersOf(answer).some(isOf(RtmContext.PPM)))),
    );
  }

  /** Shows the operator's message after a yes or a no. */
  initToaster({ promotion }: RtmOffer, isAgreed = true): void {
    const { characteristic } = promotion;
    const texts = isAgreed
      ? [characteristic['offerAgreeHeader'], characteristic['offerAgreeText']]
      : [characteristic['offerCancelHeader'], characteristic['offerCancelText']];
    const content = texts.filter(Boolean).join('<br>');
    if (content) this.toaster.init({ type: ToasterType.SUCCESS, content, isAnimated: true });
  }

  logEvent({ key, offer, typeRtm, params }: OfferEventDetails, force = false): void {
    const { campaignId, placementObjectName, characteristic } = offer.promotion;
    const event = {
      CONTEXT_PARAM_1: typeRtm,
      templateId: characteristic.templateId || characteristic.offerType || '',
      offerTitle: characteristic['offerHeader'] || characteristic['name'],
      offerId: characteristic.offerId,
      placement_object: placementObjectName,
      code: campaignId,
      ...params,
    };
    this.analytics.logEvent(key, event, force);
  }

  logOfferExistenceEvent(entries: Entries, context: RtmContext): void {
    for (const offer of entries) {
      if (offer) this.logEvent({ key: OfferEvent.EXIST, offer, typeRtm: context }, true);
    }
  }

  setDataRTMDetails(offer: RtmOffer | null): void {
    this.details$.next(offer);
  }

  getDataRTMDetails(): Observable<RtmOffer | null> {
    return this.details$.asObservable();
  }

  private loadOrders() {
    return defer(() => import('./offer-order.service')).pipe(
      map(({ OfferOrderService }) => this.injector.get(OfferOrderService)),
    );
  }

  private loadOffers(context: RtmContext): Observable<RtmOffers | null> {
    return this.dua.getOffers(context, RtmContactPoint.OFFER).pipe(
      map((answer) => {
        const isOrdered = !!this.openOrders.findPackage(this.session.getSession());
        return answer && isOrdered ? withoutPackage(answer) : answer;
      }),
    );
  }

  private forget(campaignId: string): void {
    const unlessRemoved = (offer: RtmOffer | null) =>
      offer?.promotion.campaignId === campaignId ? null : offer;
    this.bestRtm = unlessRemoved(this.bestRtm);
    this.quickAccessRtm = unlessRemoved(this.quickAccessRtm);
    this.quizRtm = this.quizRtm.filter(unlessRemoved);
  }

  /** Removes the offers of the last number, so that they do not show for this one. */
  private forgetOther(): void {
    const number = this.session.getSession();
    if (number !== this.number) this.keep(null, RtmContext.START);
    this.number = number;
  }

  private keep(answer: RtmOffers | null, context: RtmContext): void {
    const offers = offersOf(answer);
    this.campaignId = answer?.id ?? '';
    this.rtmOffers = offers;
    this.unreadRTM = offers.filter(({ promotion }) => !promotion.characteristic.read).length;
    // only the offers for home decide about its banner, its shortcut and its quizzes
    if (context !== RtmContext.START) return;
    this.bestRtm = bestOffer(offers);
    this.quizRtm = offers.filter(isOf(RtmContext.STORIES));
    this.quickAccessRtm =
      offers.find(
        ({ promotion }) => promotion.responseConfig.response['placementObject'] === RtmPlacement.QUICK_ACCESS,
      ) ?? null;
    this.logOfferExistenceEvent(offers, context);
  }
}
