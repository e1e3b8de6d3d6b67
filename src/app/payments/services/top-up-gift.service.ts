/*
 * Looks up a gift for a top-up amount and sends the subscriber's yes or no to it. The lookup is
 * left to the caller to subscribe to, while a yes and a no subscribe by themselves and return
 * nothing. Both answers go through one request builder, but only the yes is placed in the order
 * ledger, repeated after a loss, and followed by a message when it does not end as accepted. The
 * id from the lookup ties the answer to the offer.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, map, of, retry, switchMap, throwError, timer } from 'rxjs';
import { unsent } from '../../bonuses/services/dua.service';
import { Environment } from '../../core/common/environment';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { Order } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusalService } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { TopUpRtmOffer } from '../../core/tables/offers';
import { OrderKind } from '../../core/tables/orders';
import { NumberKind, QualificationQueryKey, QualificationState, RtmResult } from '../../core/tables/rtm';

/** How often a yes is sent, until it arrives. */
const TRIES = 2;
/**
 * Milliseconds between two sends of the same yes.
 */
const RETRY_DELAY = 2000;

/**
 * Each level may be absent, so the reader below has to cope with a missing list, promotion or
 * characteristic.
 */
interface GiftAnswer {
  promotionQualificationItem?: {
    id?: string;
    qualificationItemResult?: string;
    promotion?: { description?: string; characteristic?: Characteristic[] };
  }[];
}

/** Asks the operator which gift comes with another top-up, and tells him what became of it. */
@Service()
export class TopUpGiftService {
  private readonly ledger = inject(OrderLedgerService);
  private readonly refusals = inject(RefusalService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);
  private readonly translate = inject(TranslateService);
  private readonly words = inject(OrderWordsService);

  /** The gift that the operator offers after a top-up of this amount. */
  find(amount: number, relation: NumberKind): Observable<TopUpRtmOffer | null> {
    // The session is read on subscription, so an observable that is kept for later asks for the
    // number in use at that moment.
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
      return this.transporter.of<GiftAnswer>(HttpMethod.GET, request);
    }).pipe(map(toOffer));
  }

  /**
   * Accepts the gift. The subscriber goes on at once, and is only told if the yes may not have arrived. It
   * can be sent twice without harm.
   */
  accept({ id }: TopUpRtmOffer): void {
    const order: Order = {
      kind: OrderKind.OFFER,
      number: this.session.getParentSession() ?? '',
      subject: `top-up ${id}`,
      isHarmless: true,
      name: this.translate.instant('orders.top-up-gift') as string,
      // The count covers the repeats after the first send. With 2, a yes that keeps getting lost
      // goes out three times, and then its failure reaches the ledger. The answer's content is
      // dropped, as an empty object is enough for success.
      send: () =>
        this.answer(RtmResult.AGREE_DETAIL, id).pipe(
          retry({ count: TRIES, delay: (failure: unknown) => this.whenToRetry(failure) }),
          map(() => ({})),
        ),
    };
    this.ledger.place(order).subscribe((end) => {
      if (end.state !== 'accepted') this.words.tell({ ...order, details: order }, end);
    });
  }

  /** Declines the gift. Nobody waits for it, and a failure does not matter. */
  refuse({ id }: TopUpRtmOffer): void {
    // The empty error handler is needed, as RxJS would otherwise report a failure as an unhandled
    // error.
    this.answer(RtmResult.REFUSE_DETAIL, id).subscribe({ error: () => undefined });
  }

  /**
   * Decides what follows a failed send. A refusal is thrown again, which ends the retries at once,
   * as the operator has already answered. Other failures wait for the timer, and its first value
   * starts the next send.
   */
  private whenToRetry(failure: unknown): Observable<unknown> {
    return this.refusals.isRefusal(failure) ? throwError(() => failure) : timer(RETRY_DELAY);
  }

  /** Sends the answer. Fails if it was not sent. */
  private answer(result: RtmResult, id: string): Observable<unknown> {
    // A retry subscribes again and runs this block anew, so each send carries its own time and the
    // number of the session at that moment.
    return defer(() => {
      const now = new Date().toISOString();
      const body = {
        '@type': 'promotionQualificationResponse',
        interactionDate: { startDateTime: now, endDateTime: now },
        status: 'CLOSED',
        relatedParty: [{ id: phoneWithCountryCode(this.session.getParentSession()), role: 'customer' }],
        channel: [{ id: ChannelId.CHANNEL_ID }],
        promotionQualificationResponseItem: [{ responseItemResult: result, promotionQualification: { id } }],
      };
      const url = `${HTTP_PATHS.PARTY_INTERACTION}?profile=${MwProfile.RTM}`;
      return this.transporter.of(HttpMethod.POST, { url, headers: {}, body, isParentRequest: true });
    }).pipe(switchMap((answer) => (answer === null ? throwError(unsent) : of(answer))));
  }
}

/**
 * Takes the first qualified item, or gives null if there is none or no answer came. The
 * characteristics become plain properties: a pair of name AGREE-BUTTON and value 150 turns into
 * 'AGREE-BUTTON': 150. The id and description are written last, so a characteristic of the same
 * name cannot replace them; a changed id would make the later yes or no point to another offer.
 */
function toOffer(answer: GiftAnswer | null): TopUpRtmOffer | null {
  const item = answer?.promotionQualificationItem?.find(
    ({ qualificationItemResult }) => qualificationItemResult === QualificationState.QUALIFIED,
  );
  if (!item) return null;
  const { id = '', promotion } = item;
  const { description, characteristic } = promotion ?? {};
  return { ...characteristicToObject(characteristic), id, description };
}
