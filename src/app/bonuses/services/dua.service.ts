import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer, forkJoin, map, of, switchMap, throwError } from 'rxjs';
import { PlanProduct } from '../../core/account/plan';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { getCacheDateTime } from '../../core/common/kyiv-time';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { NO_ANSWER } from '../../core/middleware/http.service';
import { MwFailure, MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { DbService } from '../../core/storage/db.service';
import { rowOf } from '../../core/tables/cached-rows';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import {
  DuaAnswer,
  DuaItem,
  DuaPromotion,
  RtmButtonConfig,
  RtmOffers,
  RtmResponseConfig,
} from '../../core/tables/offers';
import {
  LoginKind,
  QualificationQueryKey,
  RtmContactPoint,
  RtmContext,
  RtmRequestType,
  RtmResponseKey,
  RtmResult,
} from '../../core/tables/rtm';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnsweredOffersMemoryService } from './answered-offers-memory.service';
import { buildResponseSendingConfig, buildResponseSendingId, mapDuaToRtm, namesOffer } from './dua-mapper';
import { PlanElements, toOfferedPlan, toPlanElements } from './offered-plan';

/** Creates a new failure each time, as a failure that was explained once is not explained again. */
export const unsent = (): MwFailure => ({ status: NO_ANSWER, isUnsent: true });
/** The contact point for the offers of each place. All others belong to the inbox. */
export const CONTACT_POINTS: Readonly<Partial<Record<RtmContext, RtmContactPoint>>> = {
  [RtmContext.EXPENSES]: RtmContactPoint.EXPENSES,
  [RtmContext.SERVICES]: RtmContactPoint.ADDONS,
};
const PLAN_OFFER_ROW = `${MwProfile.DUA}.${MwProfile.SWAP_AVAILABLE_PLANS}`;

/** Asks which personal offers stand at a place of the app, and tells the operator what became of them. */
@Service()
export class DuaService {
  private readonly answered = inject(AnsweredOffersMemoryService);
  private readonly db = inject(DbService);
  private readonly freshness = inject(FreshnessService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly transporter = inject(TransporterService);

  /** The texts of the last offered plan by name. */
  planElements: PlanElements = {};
  planPromotion: DuaPromotion | null = null;
  private planResponse: Omit<RtmResponseConfig, 'description'> = { id: '', response: {}, number: null };

  /** Null when nothing could be asked. */
  getOffers(context: RtmContext, contactPoint: RtmContactPoint): Observable<RtmOffers | null> {
    return defer(() => {
      const number = this.session.getSession();
      return this.ask(context, contactPoint, `${MwProfile.DUA}.${context}`).pipe(
        map((answer) => mapDuaToRtm(answer && this.withoutAnswered(answer, number), contactPoint, number)),
      );
    });
  }

  /** Asks the operator whether he still has the offer at one of these places, for any number. */
  isOffered(campaignId: string, contexts: readonly RtmContext[], phone: string): Observable<boolean> {
    const ask = (context: RtmContext) => {
      const request = this.request(context, CONTACT_POINTS[context] ?? RtmContactPoint.OFFER, phone);
      return this.transporter.of<DuaAnswer>(HttpMethod.GET, { ...request, phone });
    };
    return forkJoin(contexts.map(ask)).pipe(
      map((answers) => {
        if (!answers.every(Boolean)) throw new Error('The offers could not be asked for');
        return answers.some((answer) => answer && namesOffer(answer, campaignId));
      }),
    );
  }

  /** The plan that is offered to the number in use alone, as if it came from the catalogue. */
  getRTMAvailablePlan(): Observable<PlanProduct | null> {
    let number: string | null;
    return defer(() => {
      number = this.session.getSession();
      return this.ask(RtmContext.TARIFF, RtmContactPoint.PLAN, PLAN_OFFER_ROW);
    }).pipe(
      map((answer) => {
        const item = answer && this.withoutAnswered(answer, number).promotionQualificationItem?.[0];
        const elements = item && toPlanElements(item);
        // an offer for another number must not be accepted here
        if (!elements || this.session.getSession() !== number) return null;
        this.planElements = elements;
        this.planPromotion = item.promotion ?? null;
        this.planResponse = {
          id: buildResponseSendingId(item, answer.id),
          response: buildResponseSendingConfig(item),
          number,
        };
        return toOfferedPlan(elements);
      }),
      afterDone((plan) =>
        plan ? this.setStatistic(RtmResult.RECEIVED, StatisticOperation.DUA_PLAN_RECEIVE) : EMPTY,
      ),
    );
  }

  /**
   * Like `getRTMAvailablePlan`, but asks again if the stored offer is not fresh. Fails if the operator does
   * not answer.
   */
  renewRTMAvailablePlan(): Observable<PlanProduct | null> {
    return defer(() => {
      const row = rowOf(this.session.getSession(), PLAN_OFFER_ROW);
      return this.rows.askIfOld(row, () => this.getRTMAvailablePlan().pipe(map((plan) => ({ plan }))));
    }).pipe(
      map((answer) => {
        if (!answer) throw new Error('The offered plan is not known');
        return answer.plan;
      }),
    );
  }

  /** Sends a response to an offer. Fails if it does not arrive, or if the offer was for another number. */
  handleResponseSending(button: RtmButtonConfig, config: RtmResponseConfig): Observable<unknown> {
    return defer(() => {
      const { number = this.session.getSession() } = config;
      if (number !== this.session.getSession()) return throwError(unsent);
      const now = new Date().toISOString();
      const body = {
        '@type': 'duaPromotionQualificationResponse',
        interactionDate: { startDateTime: now, endDateTime: now },
        status: 'CLOSED',
        relatedParty: [{ id: this.numberInUse, role: 'customer' }],
        channel: [{ id: ChannelId.CHANNEL_ID }],
        promotionQualificationResponseItem: [
          {
            responseItemResult: button.result,
            responseDescription: config.description,
            promotionQualification: { id: config.id, characteristic: toCharacteristic(button, config) },
          },
        ],
      };
      const url = `${HTTP_PATHS.PARTY_INTERACTION}?profile=${MwProfile.DUA}`;
      return this.transporter.of(HttpMethod.POST, { url, headers: {}, body });
    }).pipe(switchMap((answer) => (answer === null ? throwError(unsent) : of(answer))));
  }

  /**
   * Like `handleResponseSending`, for the plan from `getRTMAvailablePlan`, if it was offered to this number.
   */
  handlePlanResponseSending(button: RtmButtonConfig, number = this.planResponse.number): Observable<unknown> {
    return defer(() => {
      // the plan of another number may have been loaded meanwhile
      if (this.planResponse.number !== number) return throwError(unsent);
      return this.handleResponseSending(button, { ...this.planResponse, description: this.numberInUse });
    });
  }

  /** Marks the stored offer of a plan as old, so that the next look asks the operator. */
  forgetPlanOffer(): Observable<unknown> {
    return defer(() => of(this.rows.distrust(rowOf(this.session.getSession(), PLAN_OFFER_ROW))));
  }

  /** Hides the offered plan after it was answered. */
  hidePlanOffer(number: string | null): Observable<unknown> {
    return defer(() => {
      const campaignId = this.planPromotion?.characteristic?.campaignId;
      if (campaignId && this.planResponse.number === number) this.answered.add(campaignId, number);
      const noOffers: DuaAnswer = { promotionQualificationItem: [] };
      return this.db.insert(rowOf(number, PLAN_OFFER_ROW), noOffers, 2);
    });
  }

  /** Reports once a day what was done with the offered plan. */
  setStatistic(result: RtmResult, operationId?: StatisticOperation): Observable<unknown> {
    return defer(() => {
      const key = `${this.session.getSession()}.${PLAN_OFFER_ROW}.${result}.statistic`;
      const { offerCode, offerFirstPrice, offerConstantPrice } = this.planElements;
      const record: StatisticRecord = {
        operationId,
        imei: Environment.version,
        pageId: ChannelId.CHANNEL_ID,
        serviceCode: offerCode?.value,
        status: offerFirstPrice?.value,
        uuid: offerConstantPrice?.value,
      };
      return this.db.find(key).pipe(
        switchMap((row) => {
          const isCounted = row && Date.parse(row.expireTime) > Date.now();
          return isCounted ? EMPTY : this.statistic.set([record]);
        }),
        switchMap((isCounted) =>
          isCounted ? this.db.insert(key, true, undefined, getCacheDateTime({ days: 1 })) : EMPTY,
        ),
      );
    });
  }

  /** Removes offers that were answered, even if the cache or the middleware still has them. */
  private withoutAnswered(answer: DuaAnswer, number: string | null): DuaAnswer {
    const isOpen = ({ promotion }: DuaItem) =>
      !this.answered.has(promotion?.characteristic?.campaignId, number);
    return { ...answer, promotionQualificationItem: answer.promotionQualificationItem?.filter(isOpen) };
  }

  private ask(context: RtmContext, contactPoint: RtmContactPoint, key: string): Observable<DuaAnswer | null> {
    return defer(() => {
      const cache = { key, expired: this.freshness.minutes(), canBeEmpty: true } as const;
      const request = this.request(context, contactPoint, this.session.getSession());
      return this.transporter.of<DuaAnswer>(HttpMethod.GET, request, cache);
    });
  }

  private request(context: RtmContext, contactPoint: RtmContactPoint, number: string | null): MwRequest {
    const isOwner = number === this.session.getParentSession();
    const params = {
      profile: MwProfile.DUA,
      [QualificationQueryKey.CHANNEL]: ChannelId.CHANNEL_ID,
      [QualificationQueryKey.RELATED_PARTY]: phoneWithCountryCode(number),
      [QualificationQueryKey.REQUEST_TYPE]: RtmRequestType.WEBSITE,
      [QualificationQueryKey.SESSION_ID]: '',
      [QualificationQueryKey.CONTEXT_PARAM_2]: Environment.version,
      [QualificationQueryKey.CONTEXT_PARAM_3]: isOwner ? LoginKind.PARENT : LoginKind.CHILD,
      [QualificationQueryKey.CONTACT_POINT]: contactPoint,
      [QualificationQueryKey.CONTEXT_PARAM_1]: context,
    };
    return { url: HTTP_PATHS.PROMOTION_QUALIFICATION, params, headers: {} };
  }

  private get numberInUse(): string {
    return phoneWithCountryCode(this.session.getSession());
  }
}

/** The values of a response. The flag is sent only for buttons that have one. */
function toCharacteristic({ isPropagated }: RtmButtonConfig, { response }: RtmResponseConfig) {
  return Object.entries({ ...response, [RtmResponseKey.IS_PROPAGATED]: isPropagated?.toString() })
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ({ name, value }));
}
