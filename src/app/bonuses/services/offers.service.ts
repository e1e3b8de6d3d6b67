import { Injector, Service, inject } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  Subject,
  defer,
  forkJoin,
  map,
  of,
  switchMap,
  take,
  tap,
  throwError,
} from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { characteristicToObject, Characteristic } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { SharedLoad } from '../../core/common/shared-load';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { OfferStartPoint } from '../../core/tables/process';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import {
  DuaAnswer,
  DuaItem,
  OfferYes,
  RtmOffer,
  RtmOffers,
  RtmPromotion,
  TopUpRtmOffer,
} from '../tables/offers';
import {
  NumberKind,
  QualificationQueryKey,
  QualificationState,
  RtmButton,
  RtmContactPoint,
  RtmContext,
  RtmPlacement,
  RtmResult,
} from '../tables/rtm';
import { DuaService, unsent } from './dua.service';
import { bestOffer, isOf, offersOf, withReadFlags } from './offer-lists';
import { OfferReadMarksService, RtmReadMark } from './offer-read-marks.service';

/** By these the subscriber accepts what is offered, which may cost money. */
const AGREEMENTS: readonly (RtmResult | undefined)[] = [RtmResult.AGREE_DETAIL, RtmResult.CONFIRMED];

type Entries = RtmOffers['promotionQualificationItem'];

export interface OfferEventDetails {
  readonly key: string;
  readonly offer: RtmOffer;
  /** The context or page of the offer. */
  readonly typeRtm?: string;
  readonly params?: EventParams;
}

export interface RemovedOffer {
  readonly campaignId: string;
  /** The place that it has left. */
  readonly context: RtmContext;
}

interface TopUpAnswer {
  promotionQualificationItem?: {
    id?: string;
    qualificationItemResult?: string;
    promotion?: { description?: string; characteristic?: Characteristic[] };
  }[];
}

/** The personal offers of the number in use: what is unread, what stands on home, what was answered. */
@Service()
export class OffersService {
  private readonly analytics = inject(AnalyticsService);
  private readonly dua = inject(DuaService);
  private readonly freshness = inject(FreshnessService);
  private readonly injector = inject(Injector);
  private readonly marks = inject(OfferReadMarksService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly transporter = inject(TransporterService);
  private readonly loads = new SharedLoad<RtmOffers | null>();
  private readonly details$ = new BehaviorSubject<RtmOffer | null>(null);
  private readonly removed = new Subject<RemovedOffer>();

  /** Offers that were answered: whoever shows them takes them off the screen. */
  readonly removed$ = this.removed.asObservable();

  /** Whose offers these are. */
  private number: string | null = null;

  /** Of the last load, whatever it was for. */
  rtmOffers: readonly RtmOffer[] = [];
  /** The id of that answer. */
  campaignId = '';
  unreadRTM = 0;
  /** The gifts of the quizzes on home. */
  quizRtm: readonly RtmOffer[] = [];
  quickAccessRtm: RtmOffer | null = null;
  /** The offer for the banner of home. */
  bestRtm: RtmOffer | null = null;
  /** The offer whose details are open, and the page that has opened them. */
  rtmIdValue: { id?: string; promotionPage?: OfferStartPoint } = {};

  getRTM(context: RtmContext): Observable<RtmOffers | null> {
    const loadOf = () => `${this.session.getSession()} ${context}`;
    return this.loads.getForCurrent(loadOf, (load) => {
      this.forgetOther();
      return this.dua.getOffers(context, RtmContactPoint.OFFER).pipe(
        switchMap((answer) => this.marks.get().pipe(map((marks) => answer && withReadFlags(answer, marks)))),
        // what was asked for another number describes nothing here
        tap((answer) => loadOf() === load && this.keep(answer, context)),
      );
    });
  }

  /** From now on the offer counts as read, for as long as the operator wants. */
  setReadingRTMMessages({ promotion }: RtmOffer): Observable<readonly RtmReadMark[]> {
    return this.marks.add(promotion.campaignId);
  }

  /** Takes an answered offer out of what the cache holds for the context. Null when it holds nothing. */
  updateDB(
    campaignId: string,
    context: RtmContext,
    number = this.session.getSession(),
  ): Observable<DuaAnswer | null> {
    const isOther = ({ promotion }: DuaItem) => promotion?.characteristic?.campaignId !== campaignId;
    return defer(() => {
      this.dua.hideAnswered(campaignId, context, number);
      if (number === this.session.getSession()) this.takeOffScreen({ campaignId, context });
      return this.rows.change<DuaAnswer>(
        `${number}.${MwProfile.DUA}.${context}`,
        ({ promotionQualificationItem: items, ...answer }) => ({
          ...answer,
          promotionQualificationItem: items?.filter(isOther),
        }),
        // the server may need a while to notice the answer
        this.freshness.minutes(),
      );
    });
  }

  updateDbStartAndOffer(campaignId: string): Observable<DuaAnswer | null> {
    // a busy cache must not keep the offer on the screen
    return forkJoin([
      this.updateDB(campaignId, RtmContext.START),
      this.updateDB(campaignId, RtmContext.OFFER),
    ]).pipe(map(([, inbox]) => inbox));
  }

  /** Answers as the offer says for this button; null when it says nothing. A yes is an order, whatever the button. */
  sendDuaResponse(button: RtmButton, promotion: RtmPromotion | undefined): Observable<unknown> {
    const config = promotion?.interactionConfig[button];
    if (!config) return of(null);
    return AGREEMENTS.includes(config.result)
      ? this.accept({ promotion, button })
      : this.dua.handleResponseSending(config, promotion.responseConfig).pipe(take(1));
  }

  /**
   * Says yes, once, and takes the offer away. Delivers when it was accepted, and ends without a word when the subscriber
   * was told that it is not known. Whoever stops listening before leaves it to the ledger to tell.
   */
  accept(yes: OfferYes): Observable<unknown> {
    return this.loadOrders().pipe(switchMap((orders) => orders.place(yes)));
  }

  /** The same for a gift that comes with another top-up. Nobody waits for it. */
  acceptTopUpGift(offer: TopUpRtmOffer): void {
    this.loadOrders().subscribe({
      next: (orders) => orders.acceptTopUpGift(offer),
      error: (failure: unknown) => console.warn('The gift was not accepted', failure),
    });
  }

  /** Whether the operator offers this number its package anew. */
  isPPMOffer(): Observable<boolean> {
    const contexts = [RtmContext.START, RtmContext.OFFER];
    return forkJoin(contexts.map((context) => this.dua.getOffers(context, RtmContactPoint.OFFER))).pipe(
      map((answers) => answers.some((answer) => offersOf(answer).some(isOf(RtmContext.PPM)))),
    );
  }

  /** What the operator says to whoever agreed or declined. */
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

  /** What is offered after a top-up of so much. */
  getTopUpRTM(amount: number | string, relation: NumberKind): Observable<TopUpRtmOffer | null> {
    return defer(() => {
      const params = {
        profile: MwProfile.RTM,
        [QualificationQueryKey.RELATED_PARTY]: phoneWithCountryCode(this.session.getSession()),
        [QualificationQueryKey.CHANNEL]: ChannelId.VERORAZ_TL_APP,
        [QualificationQueryKey.AMOUNT]: amount,
        [QualificationQueryKey.CONTEXT_PARAM_2]: Environment.version,
        [QualificationQueryKey.CONTEXT_PARAM_3]: relation,
      };
      const headers = { profile: MwProfile.RTM };
      const request = { url: HTTP_PATHS.PROMOTION_QUALIFICATION, params, headers, isParentRequest: true };
      return this.transporter.of<TopUpAnswer>(HttpMethod.GET, request);
    }).pipe(map((answer) => this.toTopUpOffer(answer)));
  }

  /** The answer to the offer after a top-up; fails when it was not sent. */
  partyInteraction(result: RtmResult, isPlainId: boolean, offerId: string, suffix = ''): Observable<unknown> {
    return defer(() => {
      const now = new Date().toISOString();
      const body = {
        '@type': 'promotionQualificationResponse',
        interactionDate: { startDateTime: now, endDateTime: now },
        status: 'CLOSED',
        relatedParty: [{ id: phoneWithCountryCode(this.session.getParentSession()), role: 'customer' }],
        channel: [{ id: ChannelId.CHANNEL_ID }],
        promotionQualificationResponseItem: [
          {
            responseItemResult: result,
            promotionQualification: { id: isPlainId ? offerId : `${offerId}:${suffix}` },
          },
        ],
      };
      const url = `${HTTP_PATHS.PARTY_INTERACTION}?profile=${MwProfile.RTM}`;
      return this.transporter.of(HttpMethod.POST, { url, headers: {}, body, isParentRequest: true });
    }).pipe(switchMap((answer) => (answer === null ? throwError(unsent) : of(answer))));
  }

  private loadOrders() {
    return defer(() => import('./offer-order.service')).pipe(
      map(({ OfferOrderService }) => this.injector.get(OfferOrderService)),
    );
  }

  private takeOffScreen(removed: RemovedOffer): void {
    const unlessRemoved = (offer: RtmOffer | null) =>
      offer?.promotion.campaignId === removed.campaignId ? null : offer;
    this.bestRtm = unlessRemoved(this.bestRtm);
    this.quickAccessRtm = unlessRemoved(this.quickAccessRtm);
    this.quizRtm = this.quizRtm.filter(unlessRemoved);
    this.removed.next(removed);
  }

  /** Until they are known, the number in use has no offers; those of the one before are not for it. */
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
    // the inbox knows neither the banner of home nor its shortcut and the gifts of its quizzes
    if (context !== RtmContext.START) return;
    this.bestRtm = bestOffer(offers);
    this.quizRtm = offers.filter(isOf(RtmContext.STORIES));
    this.quickAccessRtm =
      offers.find(
        ({ promotion }) => promotion.responseConfig.response['placementObject'] === RtmPlacement.QUICK_ACCESS,
      ) ?? null;
    this.logOfferExistenceEvent(offers, context);
  }

  private toTopUpOffer(answer: TopUpAnswer | null): TopUpRtmOffer | null {
    const item = answer?.promotionQualificationItem?.find(
      ({ qualificationItemResult }) => qualificationItemResult === QualificationState.QUALIFIED,
    );
    if (!item) return null;
    const { id = '', promotion } = item;
    const { description, characteristic } = promotion ?? {};
    this.analytics.logEvent(OfferEvent.EXIST, {
      CONTEXT_PARAM_1: RtmContext.TOP_UP,
      templateId: RtmContext.TOP_UP,
      offerTitle: description,
      offerId: id,
    });
    return { ...characteristicToObject(characteristic), id, description };
  }
}
