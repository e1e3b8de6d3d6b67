import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, map, of } from 'rxjs';
import { NetworkService } from '../../device/network.service';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { isOffline } from '../common/failure-reader';
import { writeAmount } from '../common/numbers';
import { escapeHtml, fillHtml } from '../common/placeholders';
import { Question, QuestionDrawerService } from '../common/question-drawer.service';
import { isExplained } from '../middleware/explained-failures';
import { TokenService } from '../session/token.service';
import { WordingService } from '../settings/wording.service';
import { LinkEntry, LinkKey } from '../tables/link-key';
import { ModalRole } from '../tables/modal-role';
import { OpenOrder, OrderDetails, OrderKind } from '../tables/orders';
import { OrderEnd } from './order';
import { RefusalService, beforeOrder } from './refusal.service';

type FindChange = NonNullable<Question['findChange']>;

const WARNING = 'warning_hi_light';
const QUESTION = 'info_hi_light';
/** Milliseconds: longer than usual, as it is about money and orders. */
const TOASTER_TIME = 15_000;

const NOT_KNOWN = ['orders.not-known.title', 'orders.not-known.text'] as const;
const EARLIER = ['orders.earlier.title', 'orders.earlier.text'] as const;
/** The texts for orders that somebody else was quicker with. */
const REASONS = {
  had: ['orders.had.title', 'orders.had.text'],
  gone: ['orders.gone.title', 'orders.gone.text'],
} as const;

/** The texts that name the page on which the effect of an order can be seen. */
const PLACES: Readonly<Record<OrderKind, string>> = {
  [OrderKind.ADDON]: 'orders.places.add-ons',
  [OrderKind.AUTO_PAYMENT]: 'orders.places.auto-payment',
  [OrderKind.BLOCK]: 'orders.places.number',
  [OrderKind.BONUS_GIFT]: 'orders.places.bonuses',
  [OrderKind.DOUBLE_SIM]: 'orders.places.add-ons',
  [OrderKind.FRIEND_GIFT]: 'orders.places.offers',
  [OrderKind.OFFER]: 'orders.places.offers',
  [OrderKind.PACKAGE]: 'orders.places.plan',
  [OrderKind.PLAN]: 'orders.places.plan',
  [OrderKind.REMOVAL]: 'orders.places.number',
  [OrderKind.SIM]: 'orders.places.number',
  [OrderKind.TOP_UP]: 'orders.places.expenses',
  [OrderKind.TRANSFER]: 'orders.places.expenses',
  [OrderKind.TV]: 'orders.places.tv',
};

/** The names of orders after a sign-out, when only their kind is known. */
const KINDS: Readonly<Partial<Record<OrderKind, string>>> = {
  [OrderKind.ADDON]: 'orders.some-add-on',
  [OrderKind.DOUBLE_SIM]: 'orders.second-sim',
  [OrderKind.FRIEND_GIFT]: 'orders.some-friend-gift',
  [OrderKind.OFFER]: 'orders.some-offer',
  [OrderKind.PACKAGE]: 'orders.package',
  [OrderKind.PLAN]: 'orders.some-plan',
  [OrderKind.SIM]: 'sim-change.name',
  [OrderKind.TOP_UP]: 'orders.some-top-up',
  [OrderKind.TRANSFER]: 'orders.some-transfer',
};

/** All texts about the end of an order. */
@Service()
export class OrderWordsService {
  private readonly network = inject(NetworkService);
  private readonly phone = inject(FormatPhonePipe);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refusals = inject(RefusalService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** Explains in a drawer why an order was not accepted. Ends when it is closed. A success needs no text. */
  explain(kind: OrderKind, end: OrderEnd): Observable<void> {
    return defer(() => {
      const text = this.describe(kind, end);
      if (!text) return of(undefined);
      const step = { icon: WARNING, title: text.name, description: text.link, secondaryBtn: 'buttons.ok' };
      return this.questions
        .ask({ confirmationProperties: [step], isDismissible: true })
        .pipe(map(() => undefined));
    });
  }

  /** Wraps the look before an order. If it fails, nothing is ordered, and the subscriber is told so. */
  explainUnknown(kind: OrderKind, look$: ReturnType<FindChange>): ReturnType<FindChange> {
    return beforeOrder(look$).pipe(
      catchError((failure: unknown) =>
        of(() => this.explain(kind, { state: 'refused', failure }).pipe(map(() => undefined))),
      ),
    );
  }

  /**
   * Tells the end in a toaster that names the order and its number, for subscribers who are on another page
   * by now. Not after a sign-out.
   */
  tell({ kind, number, details }: Pick<OpenOrder, 'kind' | 'number' | 'details'>, end: OrderEnd): void {
    if (end.state === 'withdrawn' || (number && !this.tokens.owner)) return;
    // the subscriber was asked to wait, and hears that he can order again
    const isFree = end.state === 'refused' && !end.failure;
    const isBegun = end.state === 'accepted' && end.isBegun;
    const isLate = end.state === 'not-known' && end.isLate;
    const news = isFree ? 'not-done' : isBegun ? 'begun' : isLate ? 'late' : end.state;
    const text = this.say(`orders.told.${news}`, {
      name: details?.name ?? this.say(KINDS[kind] ?? 'orders.some-order'),
      number: number && this.say('orders.told.number', { phone: this.phone.inText(number) }),
      place: this.say(PLACES[kind]),
    });
    const reason = end.state === 'refused' ? this.findReason(end)?.link : undefined;
    const type = { accepted: ToasterType.SUCCESS, refused: ToasterType.ERROR, 'not-known': ToasterType.INFO };
    this.toaster.init({
      type: type[end.state],
      content: reason ? `${text} ${reason}` : text,
      duration: TOASTER_TIME,
      isAnimated: true,
    });
  }

  /** Tells the subscriber that nothing was ordered for the number that he has left. */
  tellLeft(number: string): void {
    if (!this.tokens.owner) return;
    this.toaster.init({
      type: ToasterType.INFO,
      content: this.say('orders.left', { phone: this.phone.inText(number) }),
      duration: TOASTER_TIME,
      isAnimated: true,
    });
  }

  /**
   * Asks whether to order again what was, or may have been, carried out. `amount` is what it would cost now.
   */
  askAgain(
    details: OrderDetails | undefined,
    amount = details?.amount,
    isSurelyDone = false,
  ): Observable<boolean> {
    const title = isSurelyDone ? this.say('orders.again.done') : this.sayMaybe(details?.amount, amount);
    const primaryBtn = amount
      ? this.say('orders.again.pay', { amount: writeAmount(amount) })
      : 'orders.again.repeat';
    const step = {
      icon: QUESTION,
      title,
      primaryBtn,
      secondaryBtn: 'buttons.cancel',
    };
    return this.questions
      .ask({ confirmationProperties: [step], isDismissible: true })
      .pipe(map((result) => result?.event === ModalRole.SUBMIT));
  }

  /** The question about an earlier order. After a sign-out its amount is not known. */
  private sayMaybe(earlier?: number, amount?: number): string {
    if (!amount) return this.say('orders.again.order');
    return earlier
      ? this.say('orders.again.money', { amount: writeAmount(earlier) })
      : this.say('orders.again.some-money');
  }

  /** The text for the end; undefined if there is nothing to explain, or that was done already. */
  describe(kind: OrderKind, end: OrderEnd): LinkEntry | undefined {
    if (end.state === 'not-known') {
      const [title, text] = end.isEarlier ? EARLIER : NOT_KNOWN;
      return { name: this.say(title), link: this.say(text, { place: this.say(PLACES[kind]) }) };
    }
    if (end.state !== 'refused' || isExplained(end.failure)) return undefined;
    // checked again, as only the look before the order may have failed
    if (!end.reason && isOffline(end.failure) && !this.network.isNetworkConnected) {
      return { name: this.say('orders.unsent.title'), link: this.say('orders.unsent.text') };
    }
    const known = this.findReason(end);
    if (known || !this.refusals.isUnsent(end.failure)) {
      return known ?? this.wording.getWording(LinkKey.MW_SERVER_ERROR);
    }
    return { name: this.say('orders.not-sent.title'), link: this.say('orders.not-sent.text') };
  }

  private findReason({ failure, reason }: Extract<OrderEnd, { state: 'refused' }>): LinkEntry | undefined {
    if (!reason) return this.refusals.findWording(failure);
    const [title, text] = REASONS[reason];
    return { name: this.say(title), link: this.say(text) };
  }

  private say(key: string, values: Readonly<Record<string, string | number>> = {}): string {
    return fillHtml(escapeHtml(this.translate.instant(key) as string), values);
  }
}
