/*
 * Exchanges bonuses for a gift, from the last question to the message about the result. The
 * confirmation modal gets a callback that places the order in the ledger; the ledger sends it
 * through the function inside the order, and the answer's event is then followed until its status
 * is known. What came of it is kept in a variable of the running call and explained only after the
 * modal has given its result. The same modal can also end in joining the bonus programme, if no
 * order was placed. Failures of the order are turned into an outcome, not thrown at the page.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, Observable, catchError, defer, map, of, switchMap, take, takeUntil, tap } from 'rxjs';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { BlockService } from '../../blocks/services/block.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { readFailure } from '../../core/common/failure-reader';
import { formatInKyiv } from '../../core/common/kyiv-time';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { fillText } from '../../core/common/placeholders';
import { toPlainText } from '../../core/common/texts';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { Order, OrderEnd } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusedError } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { MwProfile } from '../../core/tables/mw-profile';
import { OrderKind } from '../../core/tables/orders';
import { ProcessStatus } from '../../core/tables/process';
import { ServiceOrderField } from '../../core/tables/service-order';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { BonusGift, BonusesBefore } from '../tables/bonus';
import { BonusGiftsService } from './bonus-gifts.service';
import { BonusProgrammeService } from './bonus-programme.service';
import { BonusService } from './bonus.service';

const CHANNEL = 'ZUZUDUDURI-APP';
/** The key of a refusal: the gift was received before, and can be ordered again only later. */
const GIFT_BLOCKED = 'error.activation.order.gift.blocked';
/** Names of categories with donations to the army, which have a message of thanks of their own. */
const ARMY_CATEGORIES: readonly string[] = ['Help the Ukrainian Army', 'Допомога Українській Армії'];

/**
 * What redeem does once the modal is closed. It emits isSettled only when explain emits, so
 * explain must emit at least once, even if there is nothing to say.
 */
interface Outcome {
  /** The gift cannot be ordered any more for now. */
  readonly isSettled: boolean;
  /** Explains the result. Ends when the subscriber has read it. */
  readonly explain: () => Observable<unknown>;
}

const DONE: Outcome = { isSettled: true, explain: () => of(null) };

/** Exchanges bonuses for a gift. */
@Service()
export class BonusExchangeService {
  private readonly blocks = inject(BlockService);
  private readonly bonuses = inject(BonusService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly errors = inject(ErrorToasterService);
  private readonly gifts = inject(BonusGiftsService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly programme = inject(BonusProgrammeService);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  /**
   * Asks for a last yes, then exchanges. True when nothing more can be done with this gift now. If the
   * question is closed before the end is known, the ledger tells it.
   */
  redeem(gift: BonusGift): Observable<boolean> {
    // Each subscription gets its own number, flag and outcome, so a second attempt does not start
    // with the result of the first.
    return defer(() => {
      const number = this.session.getSession() ?? '';
      let isOrdered = false;
      // This outcome stays if the modal closes before the order has ended: redeem then emits false
      // and shows nothing.
      let outcome: Outcome = { isSettled: false, explain: () => of(null) };
      // The modal may pass a product of its own, such as the gift that renew brought up to date;
      // without one, the gift on the page is ordered.
      const carryOut = (closed$: Observable<unknown> = NEVER, product = gift) => {
        // Set before the order is placed, so that a closed modal with an order still under way is
        // not taken for a yes to joining.
        isOrdered = true;
        return this.ledger.place(this.toOrder(product, number)).pipe(
          takeUntil(closed$),
          tap((end) => (outcome = this.toOutcome(end))),
          map(({ state }) => state === 'accepted'),
        );
      };
      // The name must match an entry exactly, in one of the two languages; a gift without a
      // category is not patriotic.
      const isPatriotic = ARMY_CATEGORIES.includes(gift.categories?.name ?? '');
      const acceptance$ = this.confirmation.handleAcceptance(
        gift,
        ConfirmationKind.BONUS,
        { isPatriotic },
        carryOut,
        (shown: BonusGift) => this.gifts.renew(shown, number),
      );
      return acceptance$.pipe(
        switchMap((result) => {
          // The outcome is read only now, after carryOut may have replaced it.
          if (isOrdered) return of(outcome);
          // the yes only counts for the number that the question was about
          const isAsked = this.session.getSession() === number;
          const isJoining = result?.event === ModalRole.SUBMIT && isAsked && this.canJoin;
          // Joining does not settle the gift: isSettled stays false, so the gift can still be
          // ordered later.
          return of({ ...outcome, explain: () => (isJoining ? this.join() : of(null)) });
        }),
        switchMap(({ isSettled, explain }) => explain().pipe(map(() => isSettled))),
      );
    });
  }

  /**
   * Sorts the end of an order into three: accepted needs no words, a blocked gift is settled and
   * gets a warning with the date, and anything else stays open and is explained by the order's own
   * words.
   */
  private toOutcome(end: OrderEnd): Outcome {
    if (end.state === 'accepted') return DONE;
    // Only a refused end carries a failure to read; for other ends null is read.
    const { errorKey, body } = readFailure(end.state === 'refused' ? end.failure : null);
    if (errorKey !== GIFT_BLOCKED) {
      return { isSettled: false, explain: () => this.words.explain(OrderKind.BONUS_GIFT, end) };
    }
    // The wording's name serves as the title and its link as the text, in which the date is filled
    // in.
    const { name, link } = this.wording.getWording(LinkKey.BONUS_CHANGE_SERVICE_CODE);
    const text = fillText(link, { date: blockEnd(body['params']) });
    return { isSettled: true, explain: () => this.confirmation.handleWarningModal(name, text) };
  }

  /** Whether the question offered to join the programme. A barred number was only asked to top up. */
  private get canJoin(): boolean {
    // Without known blockers, or for a number already in the programme, the answer is no. With
    // graceBarring set, it is yes only if isExcludedGraceBarring says so.
    const { blockers } = this.blocks;
    if (!blockers || blockers.bonusProgram) return false;
    return !blockers.graceBarring || this.blocks.isExcludedGraceBarring(blockers);
  }

  /** Joins the bonus programme, without which there are no gifts. */
  private join(): Observable<unknown> {
    // A failure is explained here and becomes a value, so redeem still emits its false instead of
    // an error.
    return this.programme.activateBonusesProgram().pipe(
      tap(() => {
        const content: string = this.translate.instant('bonus.pending');
        this.toaster.init({ type: ToasterType.SUCCESS, isAnimated: true, content });
      }),
      catchError((failure: unknown) => {
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        return of(false);
      }),
    );
  }

  /**
   * The order, without a subject: only one exchange can run at a time, as the balance cannot tell two apart.
   */
  private toOrder(gift: BonusGift, number: string): Order {
    const cost = Number(gift.price.cost);
    // The balance is noted before anything is sent, and is undefined if none was loaded for this
    // number. With 120 bonuses and a price of 50 the order carries 120 and 50, not the 70 that
    // remain.
    const before: BonusesBefore = { balance: this.bonuses.lastBalanceOf(number), cost };
    // An empty name counts as missing too, so the title falls back to the group's name and then to
    // the description.
    const title = toPlainText(gift.name || gift.group?.name || gift.description);
    return {
      kind: OrderKind.BONUS_GIFT,
      number,
      name: this.translate.instant('bonuses.order-name', { title }) as string,
      item: gift.id,
      before,
      // Nothing is sent while the order is being built; the ledger decides when to call this.
      send: () => this.send(gift, number),
    };
  }

  /**
   * Posts the order and follows its event. An empty answer is passed on as null, without an event
   * to follow.
   */
  private send({ id }: BonusGift, number: string): Observable<Record<string, never> | null> {
    const profile = MwProfile.ORDER_GIFT;
    const body = {
      serviceSpecification: { id: profile },
      state: ServiceOrderField.ADD,
      relatedParty: [{ id: phoneWithCountryCode(number), '@referredType': ServiceOrderField.REFERRED_TYPE }],
      serviceCharacteristic: [{ name: ServiceOrderField.GIFT_CODE, value: id }],
    };
    const headers = { profile, Channel: CHANNEL, Accept: 'application/json' };
    const request = { url: HTTP_PATHS.SERVICE_ACTIVATION, headers, body, xDevMode: true, phone: number };
    // Must come before the request: the stored balance is no longer relied on even if the answer
    // never arrives.
    this.bonuses.distrust(number);
    return this.transporter.of<{ id?: string }>(HttpMethod.POST, request).pipe(
      take(1),
      switchMap((answer) => (answer ? this.followEvent(answer.id, number) : of(null))),
    );
  }

  private followEvent(eventId: string | undefined, number: string): Observable<Record<string, never>> {
    return this.eventStatus.follow(eventId, OperationResultEvent.BONUSES_REDEEM, undefined, number).pipe(
      map(({ status }) => {
        // The post itself succeeded, so a failed exchange shows only in this status and has to be
        // thrown to count as a failure. Any other status that is emitted counts as success.
        if (status === ProcessStatus.FAILED) throw new RefusedError('The bonuses were not exchanged');
        return {};
      }),
    );
  }
}

/**
 * The parameters come from a failure's body and can have any shape, so each step is checked;
 * without a date as a string the text gets an empty one.
 */
function blockEnd(params: unknown): string {
  const end = typeof params === 'object' && params && 'blockEndDate' in params && params.blockEndDate;
  return typeof end === 'string' ? formatInKyiv(end, 'dd.MM.yyyy HH:mm') : '';
}
