import { OnDestroy, Service, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, Subscription, defaultIfEmpty, merge, timer } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { timeSince } from '../../core/common/dates';
import { readFailure } from '../../core/common/failure-reader';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { BOOKING_TIME } from '../../core/orders/open-orders.service';
import { SessionService } from '../../core/session/session.service';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { PaymentFeedback } from '../../core/tables/payment';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { EventParams } from '../../device/analytics/analytics.service';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { TopUpEvent } from '../../device/analytics/tables/payments-event';
import { AdditionalPPMService } from '../../diagnostics/services/additional-ppm.service';
import { PpmActivationResult } from '../../diagnostics/tables/service-package';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AutoPaymentOfferService } from './auto-payment-offer.service';
import { EarlierPaymentService } from './earlier-payment.service';
import { OpenPayment, OpenPaymentsService, isFresh } from './open-payments.service';
import { PaymentFeedbackService, errorCodeOf } from './payment-feedback.service';
import { OpenPaymentError, PaymentProcessService, PaymentStage } from './payment-process.service';
import { MissingWalletError } from './phone-wallet.service';
import { TopUpEventsService } from './top-up-events.service';
import { TopUpMoneyService } from './top-up-money.service';
import { TopUpOfferService } from './top-up-offer.service';
import { TopUpPackageService } from './top-up-package.service';
import { TopUpReportService } from './top-up-report.service';
import { BarredTopUpError, NothingDueError, TopUpOrder, TopUpResult, TopUpService } from './top-up.service';

/** Milliseconds to wait for the offer of an automatic top-up. After that the result shows without it. */
const OFFER_PATIENCE = 1000;
const PACKAGE_INITIALIZERS: readonly string[] = [TopUpInitializer.PPM, TopUpInitializer.ADDITIONAL_PPM];

/**
 * The payments of one top-up drawer: what it shows of them, and what the app is told when the drawer is
 * closed.
 */
@Service({ autoProvided: false })
export class RefillResultService implements OnDestroy {
  private readonly additionalPackage = inject(AdditionalPPMService);
  private readonly autoPayments = inject(AutoPaymentOfferService);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly earlier = inject(EarlierPaymentService);
  private readonly errors = inject(ErrorToasterService);
  private readonly events = inject(TopUpEventsService);
  private readonly feedback = inject(PaymentFeedbackService);
  private readonly money = inject(TopUpMoneyService);
  private readonly offers = inject(TopUpOfferService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly packages = inject(TopUpPackageService);
  private readonly process = inject(PaymentProcessService);
  private readonly report = inject(TopUpReportService);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly topUps = inject(TopUpService);
  private readonly translate = inject(TranslateService);

  readonly isBusy = this.topUps.isBusy;
  /** The result, or the state of the payment, shows instead of the form. */
  readonly isShown = computed(() => this.process.stage() !== PaymentStage.NONE);
  readonly card = signal<PaymentFeedback | null>(null);
  /** A line with the number that the money on the card was for. */
  readonly receiver = computed(() => this.receiverOf(this.card()));
  /** The top-up was not sent, as the number is barred. */
  readonly isBarred = signal(false);
  readonly processingText = computed(() =>
    PACKAGE_INITIALIZERS.includes(this.initializer()) ? this.packages.progress() : '',
  );

  private readonly initializer = signal<string>(TopUpInitializer.DEFAULT);
  private readonly visit = this.topUps.openVisit();
  private isPaid = false;
  /** Hryvnias that the number on view has got through this drawer. */
  private received = 0;
  /** The balance was loaded again, but the page below the drawer still shows the old one. */
  private isReadAnew = false;
  private last?: TopUpResult;
  private isGone = false;
  /**
   * The card is about a payment that is still open. Its main button asks about that, and does not begin the
   * next one.
   */
  private isOpen = false;
  private watching = Subscription.EMPTY;
  private lookingBack = Subscription.EMPTY;
  /** The payment whose end this drawer will show. */
  private followed?: Observable<TopUpResult | null>;

  constructor() {
    effect(() => {
      if (this.process.stage() === PaymentStage.AT_PROVIDER) this.log(TopUpEvent.OPEN_PARTNER_FRAME);
    });
    inject(CountersService)
      .loaded$.pipe(takeUntilDestroyed())
      .subscribe(() => this.forgetReceived());
  }

  start(initializer: string, properties?: EventParams): void {
    this.initializer.set(initializer);
    this.events.start(initializer, properties);
    this.offers.reset();
  }

  /** Shows what has become of an earlier payment to this receiver. */
  lookBack(receiver: string, isAccountPayment: boolean): void {
    const result$ = this.topUps.resume(receiver, isAccountPayment, this.initializer());
    // the payment is followed already, and its money must not count twice
    if (result$ === this.followed) return;
    this.lookingBack.unsubscribe();
    this.lookingBack = this.follow(result$);
  }

  /** Finds out whether an automatic top-up can be offered later. Called once the drawer can be used. */
  lookAhead(): void {
    if (this.initializer() === TopUpInitializer.DEFAULT) this.autoPayments.prepare();
  }

  pay(order: Omit<TopUpOrder, 'initializer'>): void {
    this.lookingBack.unsubscribe();
    // from now on a toaster tells the end of the earlier payment
    this.watching.unsubscribe();
    this.isBarred.set(false);
    this.isPaid = false;
    this.log(TopUpEvent.TOP_UP_CONFIRM + order.card.type);
    this.follow(this.topUps.pay({ ...order, initializer: this.initializer() }));
  }

  /** Called by the main button of the card. Answers the amount for the form, if a gift needs another one. */
  retry(): string | undefined {
    // a second tap must not count
    if (!this.isShown() || this.isBusy()) return undefined;
    const { offer } = this.last ?? {};
    if (this.card()?.isRtmOffer && offer) {
      this.offers.accept(offer);
      this.process.reset();
      return this.card()?.topUp;
    }
    this.log(TopUpEvent.TOP_UP_OOPS_TRY_AGAIN);
    if (this.isOpen) this.follow(this.topUps.checkAgain(true));
    else this.process.reset();
    return undefined;
  }

  /**
   * Called by the card's second button or by the close button. If a gift is declined, the result of the
   * payment stays.
   */
  close(isByControl: boolean): void {
    const card = this.card();
    if (this.isShown() && !this.isBusy() && card?.isRtmOffer && this.last?.offer) {
      this.offers.refuse(this.last.offer, isByControl);
      this.card.set(this.feedback.success(this.last.amount));
      return;
    }
    if (this.isShown() && card?.primaryBtn) this.log(TopUpEvent.TOP_UP_OOPS_CLOSE);
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: false });
  }

  /** Explains a failure that is not about a payment. */
  explain(failure: unknown): void {
    this.errors.explain(failure, this.feedback.error(failure).description);
  }

  log(event: string, params: EventParams = {}): void {
    this.events.log(event, params);
  }

  ngOnDestroy(): void {
    this.isGone = true;
    this.watching.unsubscribe();
    // the end of a payment that is still under way is told when it comes
    if (this.isBusy()) return;
    this.lookingBack.unsubscribe();
    this.tell();
  }

  /** Called when the balance was loaded again: it contains the money, which must not be added once more. */
  private forgetReceived(): void {
    if (!this.received) return;
    this.received = 0;
    this.isReadAnew = true;
    this.money.distrustBlocks(this.session.getSession() ?? '');
  }

  private follow(result$: Observable<TopUpResult | null>): Subscription {
    this.followed = result$;
    return result$.pipe(defaultIfEmpty(null)).subscribe({
      next: (result) => {
        if (!this.isMine) return;
        if (result) this.succeed(result);
        // the payer wants to wait, and the app has to be told that this drawer is over
        else if (this.isGone && !this.isBusy()) this.tell();
      },
      error: (failure: unknown) => this.isMine && this.fail(failure),
    });
  }

  private receiverOf(card: PaymentFeedback | null): readonly ConfirmationCost[] {
    const payment = this.process.payment();
    return payment && card ? this.feedback.receiverOf(payment, card) : [];
  }

  /** Whether this drawer tells the end of its payments. After it was closed, the next one does so. */
  private get isMine(): boolean {
    return !this.isGone || this.topUps.isLastVisit(this.visit);
  }

  private succeed(result: TopUpResult): void {
    this.last = result;
    this.isPaid = true;
    if (result.isForActiveNumber) {
      if (result.isInFigures) this.isReadAnew = true;
      else this.received += result.amount;
    }
    this.log(OperationResultEvent.TOP_UP_SUCCESS, { count: result.amount });
    const card = this.toCard(result);
    if (card && result.isRepeatable && !this.isGone) return this.offerRepetition(result.amount, card);
    this.card.set(card);
    if (this.isGone) {
      // the drawer is closed, so there is nothing to offer any more
      const news = card && !card.isRtmOffer ? card : this.feedback.success(result.amount, result.giftText);
      const receiver = this.receiverOf(news).map(
        ({ text, amount }) => `<br>${this.translate.instant(text)} ${amount}`,
      );
      this.toaster.init({
        type: ToasterType.SUCCESS,
        content: [news.description, ...receiver].join(''),
        isAnimated: true,
      });
      this.tell();
    } else if (!card) {
      // the money has come, but the package was not ordered
      this.errors.show(this.feedback.package(PpmActivationResult.NEGATIVE)?.description);
      this.close(false);
    }
  }

  /** Opens the offer of an automatic top-up, which also tells that the money has come. */
  private offerRepetition(amount: number, card: PaymentFeedback): void {
    // shown only if the offer takes long, as a card that is replaced at once cannot be read
    this.card.set(null);
    const late = setTimeout(() => this.card.set(card), OFFER_PATIENCE);
    this.autoPayments
      .open(amount, this.process.payment()?.receiver ?? '', this.receiverOf(card))
      .then(
        () => this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: false }),
        () => this.card.set(card),
      )
      .finally(() => clearTimeout(late));
  }

  private toCard(result: TopUpResult): PaymentFeedback | null {
    const { amount, balance, activation, offer, giftText, isForActiveNumber } = result;
    const isEnough = isForActiveNumber && !activation && this.packages.updateCard();
    if (activation?.state === PpmActivationResult.NEGATIVE) return null;
    const packageCard = activation && this.feedback.package(activation.state);
    if (packageCard) return packageCard;
    if (this.initializer() === TopUpInitializer.ADDITIONAL_PPM) {
      const {
        icon = '',
        title = '',
        description = '',
        secondaryBtn,
      } = this.additionalPackage.successPaymentFeedback(amount);
      return { icon, title, description, secondaryBtn };
    }
    if (offer) return this.feedback.offer(offer, amount);
    if (balance !== undefined || !amount) return this.feedback.arrived(balance);
    return isEnough ? this.feedback.packageIsPaid(amount) : this.feedback.success(amount, giftText);
  }

  private fail(failure: unknown): void {
    this.isPaid = false;
    this.isOpen = false;
    // the caller that has opened the drawer explains it
    if (failure instanceof NothingDueError) return this.isGone ? this.tell() : this.close(false);
    this.log(OperationResultEvent.TOP_UP_FAIL);
    const usual = this.offers.isAccepted ? LinkKey.PAYMENT_RTM_OFFER_ERROR : LinkKey.PAYMENT_DEFAULT_ERROR;
    const card =
      failure instanceof OpenPaymentError ? this.hold(failure) : this.feedback.error(failure, usual);
    const payment = this.process.payment();
    if (this.process.stage() === PaymentStage.UNANSWERED && payment) {
      this.isOpen = true;
      this.watch(payment);
    }
    this.card.set(card);
    const isBarred = failure instanceof BarredTopUpError;
    // closing the wallet's sheet is no failure
    const isToExplain = isBarred || failure instanceof MissingWalletError || !!readFailure(failure).status;
    if (this.isGone) {
      if (this.isShown() || isToExplain) this.errors.explain(failure, card.description);
      this.tell();
    } else if (this.isShown()) {
      this.log(TopUpEvent.TOP_UP_OOPS, { error_code: errorCodeOf(failure) });
    } else if (isBarred) this.isBarred.set(true);
    else if (isToExplain) this.explain(failure);
  }

  private hold(failure: OpenPaymentError): PaymentFeedback {
    const { payment, finding, hasWayBack } = failure;
    const isPayersToJudge = this.earlier.isPayersToJudge(payment, finding, this.initializer());
    this.isReadAnew = true;
    this.isOpen = hasWayBack || !isPayersToJudge;
    // by then the money should have come, and the payer need not wait any longer
    this.watch(payment, isFresh(payment) ? timer(BOOKING_TIME - timeSince(payment.startedAt)) : EMPTY);
    return this.feedback.open(failure, isPayersToJudge);
  }

  /** Shows the end of the payment on the card. If the drawer is closed, a toaster tells it. */
  private watch(payment: OpenPayment, late$: Observable<unknown> = EMPTY): void {
    this.watching.unsubscribe();
    if (this.isGone) return;
    this.watching = merge(this.openPayments.watch(payment), late$).subscribe(() =>
      this.follow(this.topUps.checkAgain()),
    );
  }

  private tell(): void {
    const { isPaid, isReadAnew, received } = this;
    this.process.reset();
    this.report.tell({
      isPaid,
      isReadAnew,
      received,
      isRepeatable: !!this.last?.isRepeatable,
    });
  }
}
