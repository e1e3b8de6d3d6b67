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
/** Money and orders are worth a second look. */
const TOASTER_TIME = 15_000;

const NOT_KNOWN = ['orders.not-known.title', 'orders.not-known.text'] as const;
const EARLIER = ['orders.earlier.title', 'orders.earlier.text'] as const;
/** Somebody else was quicker. */
const REASONS = {
  had: ['orders.had.title', 'orders.had.text'],
  gone: ['orders.gone.title', 'orders.gone.text'],
} as const;

/** The page that shows whether an order was carried out. */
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

/** What is known of an order after a sign-out. */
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

/** Tells how an order has ended. */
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

  /** In a drawer, to whoever waits for it; ends when it is closed. A success speaks for itself. */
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

  /**
   * For a look before an order leaves: where nobody can tell how things stand, nothing is ordered, and whoever has said yes
   * reads so.
   */
  explainUnknown(kind: OrderKind, look$: ReturnType<FindChange>): ReturnType<FindChange> {
    return beforeOrder(look$).pipe(
      catchError((failure: unknown) =>
        of(() => this.explain(kind, { state: 'refused', failure }).pipe(map(() => undefined))),
      ),
    );
  }

  /**
   * In a toaster that names what and for which number, to whoever does something else by now, but has not signed out. Guests
   * have no number.
   */
  tell({ kind, number, details }: Pick<OpenOrder, 'kind' | 'number' | 'details'>, end: OrderEnd): void {
    if (end.state === 'withdrawn' || (number && !this.tokens.owner)) return;
    // who was asked to wait hears that the waiting is over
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

  /** To whoever was to be asked about a number, and has gone on to another one. */
  tellLeft(number: string): void {
    if (!this.tokens.owner) return;
    this.toaster.init({
      type: ToasterType.INFO,
      content: this.say('orders.left', { phone: this.phone.inText(number) }),
      duration: TOASTER_TIME,
      isAnimated: true,
    });
  }

  /** Whether to order once more what was or may have been carried out, where nobody can be asked; `amount` would go now. */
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

  /** After a sign-out nobody knows how much it was. */
  private sayMaybe(earlier?: number, amount?: number): string {
    if (!amount) return this.say('orders.again.order');
    return earlier
      ? this.say('orders.again.money', { amount: writeAmount(earlier) })
      : this.say('orders.again.some-money');
  }

  /** Nothing where there is nothing to explain, or where it was explained already. */
  describe(kind: OrderKind, end: OrderEnd): LinkEntry | undefined {
    if (end.state === 'not-known') {
      const [title, text] = end.isEarlier ? EARLIER : NOT_KNOWN;
      return { name: this.say(title), link: this.say(text, { place: this.say(PLACES[kind]) }) };
    }
    if (end.state !== 'refused' || isExplained(end.failure)) return undefined;
    // a look before the order may have failed with the phone online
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
