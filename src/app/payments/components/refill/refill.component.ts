import {
  Component,
  Injector,
  OnInit,
  Signal,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, Subject, finalize, map, merge, startWith, switchMap, take, tap, timer } from 'rxjs';
import { RefillService, TopUpContact } from '../../../core/account/refill.service';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { groupThousands, writeAmount } from '../../../core/common/numbers';
import { getFormatPhone, phoneWithCountryCode, sameNumber } from '../../../core/common/phone-number';
import { SessionService } from '../../../core/session/session.service';
import { PaymentCard, TopUpLinkKey } from '../../../core/tables/payment';
import { NumberKind } from '../../../core/tables/rtm';
import { TopUpInitializer } from '../../../core/tables/top-up-initializer';
import { TopUpEvent } from '../../../device/analytics/tables/payments-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkPaymentPickerComponent } from '../../../kit/payment-picker/rk-payment-picker.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkRefillInputComponent } from '../../../kit/refill-input/rk-refill-input.component';
import { RkSheetHeaderComponent } from '../../../kit/sheet-header/rk-sheet-header.component';
import { RkThemeService } from '../../../kit/theme/rk-theme.service';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { OtherNumberComponent } from '../../../shell/other-number/other-number.component';
import { RefillSliderComponent } from '../../../shell/refill-slider/refill-slider.component';
import { RefillTermsComponent } from '../../../shell/refill-terms/refill-terms.component';
import { AutoPaymentOfferService } from '../../services/auto-payment-offer.service';
import { injectMissingCards } from '../../services/missing-cards';
import { OpenPaymentsService, isLeft } from '../../services/open-payments.service';
import { PaymentPresentationService } from '../../services/payment-presentation.service';
import { PhoneWalletService } from '../../services/phone-wallet.service';
import { RefillResultService } from '../../services/refill-result.service';
import { StrangeReceiverService } from '../../services/strange-receiver.service';
import { amountError } from './amount';

/** Milliseconds that a payment waits for the saved cards. After that it uses the card on the screen. */
const CARDS_PATIENCE = 3000;

/** The top-up: who gets how much, how it is paid, and what came of it. */
@Component({
  selector: 'app-refill',
  imports: [
    ActionCardComponent,
    OtherNumberComponent,
    RkSheetHeaderComponent,
    RefillSliderComponent,
    RefillTermsComponent,
    RkButtonComponent,
    RkPaymentPickerComponent,
    RkRefillInputComponent,
    TranslatePipe,
  ],
  providers: [RefillResultService],
  templateUrl: './refill.component.html',
  styleUrl: './refill.component.scss',
})
export class RefillComponent implements OnInit {
  /** The account's numbers; the last entry adds another one. */
  readonly phones = input<readonly RelatedPartyEntry[]>([]);
  /** An account to pay instead of a number. */
  readonly accountNumber = input('');
  readonly contact = input<TopUpContact>();
  readonly initializer = input<string>(TopUpInitializer.DEFAULT);
  /** The number to top up cannot be changed. */
  readonly isPPMTopUp = input(false);
  readonly analyticsProperties = input<Readonly<Record<string, string | number>>>();
  /** An amount that the payer cannot change. */
  readonly newSaleCost = input<number>();
  /** Asked at the last tap, whether the payment is still needed. What it is for may have ended meanwhile. */
  readonly isStillDue = input<() => Observable<boolean>>();

  private readonly autoPayments = inject(AutoPaymentOfferService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly injector = inject(Injector);
  private readonly methods = inject(PaymentPresentationService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly strangers = inject(StrangeReceiverService);
  private readonly wallet = inject(PhoneWalletService);
  protected readonly result = inject(RefillResultService);

  protected readonly numbersType = TopUpLinkKey.NUMBERS;
  protected readonly cardsType = TopUpLinkKey.CARDS;
  protected readonly theme = inject(RkThemeService).themeName;
  /** The slider that was opened last. */
  protected readonly openSlider = signal('');
  protected readonly isTyping = signal(false);
  protected readonly isOtherNumber = signal(false);

  protected readonly amount = signal('');
  protected readonly shownAmount = computed(() => groupThousands(this.amount()));
  protected readonly isAmountFixed = signal(false);
  private readonly isAmountMissing = signal(false);
  /** The amount of a debt, or for a gift. It can be paid even if it is above the limit. */
  private readonly amountAsked = signal('');
  protected readonly amountError = computed(() => {
    const amount = this.amount();
    if (!amount) return this.isAmountMissing() && !this.isAmountFixed() ? 'refill.enter-amount' : '';
    return amount === this.amountAsked() ? '' : amountError(amount);
  });

  /** Numbers that were added in this drawer, and are not part of the account. */
  private readonly added = signal<readonly RelatedPartyEntry[]>([]);
  /** A number from a link, which the payer has not confirmed yet. */
  private readonly stranger = signal('');
  private readonly isAsking = signal(false);
  /** The order is under way, so its values cannot be changed. */
  protected readonly isOrdered = computed(() => this.isAsking() || this.result.isBusy());
  protected readonly entries = computed(() => {
    const phones = this.phones();
    return [...phones.slice(0, -1), ...this.added(), ...phones.slice(-1)];
  });
  /** The index of the chosen number, which gets the money. */
  protected readonly recipientIndex = signal(0);
  private readonly recipient = computed(() => getFormatPhone(this.entries()[this.recipientIndex()]?.id));
  private readonly receiver = computed(() => {
    const account = this.accountNumber();
    return { receiver: account || this.recipient(), isAccountPayment: account !== '' };
  });
  /** The amount, in hryvnias, of an earlier payment to this receiver that may still arrive. */
  protected readonly amountOnItsWay = linkedSignal<
    { readonly amount?: number; readonly isBusy: boolean },
    string | undefined
  >({
    source: () => {
      const { receiver, isAccountPayment } = this.receiver();
      const payment = this.openPayments.find(receiver, isAccountPayment);
      // if the bank's page was closed at once, nothing was paid
      const amount = payment && !isLeft(payment) ? payment.amount : undefined;
      return { amount, isBusy: this.result.isBusy() };
    },
    // while a payment is under way, it must not be reported as an earlier one
    computation: ({ amount, isBusy }, previous) => {
      if (isBusy) return previous?.value;
      return amount ? writeAmount(amount) : undefined;
    },
  });

  private readonly reload$ = new Subject<void>();
  private readonly loadedCards = toSignal(
    merge(
      this.reload$,
      injectMissingCards(() => this.cards()),
    ).pipe(
      startWith(undefined),
      switchMap(() => this.methods.getPaymentCards()),
      // first the cards show, then the rest loads
      tap(() => afterNextRender(() => this.result.lookAhead(), { injector: this.injector })),
    ),
  );
  private readonly isWalletReady = toSignal(this.wallet.isReady());
  private readonly hasWaited = toSignal(timer(CARDS_PATIENCE).pipe(map(() => true)));
  private readonly choice = signal<PaymentCard | null>(null);
  protected readonly cards: Signal<readonly PaymentCard[]> = computed(
    () => this.loadedCards() ?? this.methods.paymentCardsPreset,
  );
  /** The chosen card; else the phone's wallet if it is ready, else the first saved card or a new one. */
  protected readonly cardIndex = computed(() => {
    const choice = this.choice();
    const index = this.cards().findIndex(
      ({ type, token }) => type === choice?.type && token === choice.token,
    );
    return index === -1 ? Number(!this.isWalletReady()) : index;
  });
  protected readonly walletType = computed(() => {
    const { type } = this.cards()[this.cardIndex()];
    return type === this.wallet.card.type && this.isWalletReady() ? type : null;
  });

  protected readonly canPay = computed(() => {
    const isMethodKnown =
      this.choice() || this.hasWaited() || (this.loadedCards() && this.isWalletReady() !== undefined);
    const isAmountRight = this.amount() !== '' && !this.amountError();
    return !!isMethodKnown && isAmountRight && !this.result.isBarred() && !this.result.isBusy();
  });
  protected readonly barredNumber = computed(() => ({
    number: this.formatPhone.transform(this.recipient()),
  }));

  constructor() {
    const drawer: DrawerRef = inject(DrawerRef);
    drawer.onBack = () => (this.isOtherNumber() ? this.isOtherNumber.set(false) : this.result.close(true));
  }

  ngOnInit(): void {
    this.result.start(this.initializer(), this.analyticsProperties());
    this.result.log(TopUpEvent.OPEN);
    const active = this.session.getSession();
    this.recipientIndex.set(
      Math.max(
        0,
        this.phones().findIndex(({ id }) => sameNumber(id, active)),
      ),
    );
    const contact = this.contact();
    if (contact) this.addNumber(contact);
    else this.lookBack();
    this.refill
      .getTopUpValue()
      .pipe(take(1))
      .subscribe((prefill) => {
        const amount = this.newSaleCost() ?? Math.ceil(prefill);
        if (amount) this.ask(String(amount));
        this.isAmountFixed.set(amount > 0 && (!!this.accountNumber() || this.newSaleCost() !== undefined));
      });
  }

  protected chooseRecipient(index: number): void {
    this.result.isBarred.set(false);
    const entry = this.entries()[index];
    if (!entry.id) {
      this.result.log(TopUpEvent.NEW_ACCOUNT);
      this.isOtherNumber.set(true);
      return;
    }
    this.recipientIndex.set(index);
    this.lookBack();
    this.result.log(
      this.isOwner(entry.id) ? TopUpEvent.SELECT_PARENT_ACCOUNT : TopUpEvent.SELECT_ACCOUNT_FROM_MA,
    );
  }

  /** Adds a number to the list, and chooses it. One that is there already is only chosen. */
  protected addNumber(contact: TopUpContact): void {
    const { phoneNumber, displayName: text, avatar: imageUrl, isFromLink } = contact;
    this.result.isBarred.set(false);
    this.isOtherNumber.set(false);
    const isListed = this.entries().some(({ id }) => sameNumber(id, phoneNumber));
    if (!isListed) {
      const entry = { id: phoneWithCountryCode(phoneNumber), text, imageUrl };
      this.added.update((entries) => [...entries, entry]);
    }
    if (isFromLink && !isListed) this.stranger.set(phoneNumber);
    else if (sameNumber(this.stranger(), phoneNumber)) this.stranger.set('');
    this.recipientIndex.set(this.entries().findIndex(({ id }) => sameNumber(id, phoneNumber)));
    this.lookBack();
  }

  protected chooseCard(index: number): void {
    const card = this.cards()[index];
    this.result.log(TopUpEvent.SELECTED_PAYMENT_METHOD + card.type);
    this.choice.set(card);
  }

  protected deleteCard(card: PaymentCard): void {
    const isInUse = this.autoPayments.isPaidWith(card.token);
    this.methods.handleCardDeletion(card, isInUse).subscribe({
      next: (isDeleted) => isDeleted && this.reload$.next(),
      error: (failure: unknown) => this.result.explain(failure),
    });
  }

  protected onAmount(amount: string): void {
    this.amount.set(amount);
    if (Number(amount)) this.result.log(TopUpEvent.EDIT_AMOUNT);
  }

  protected onFocus(): void {
    this.isTyping.set(true);
    this.openSlider.set('');
  }

  protected pay(): void {
    this.isAmountMissing.set(!this.amount());
    if (!this.canPay()) return;
    if (!this.accountNumber() && sameNumber(this.stranger(), this.recipient())) return this.askFirst();
    this.result.pay({
      ...this.receiver(),
      amount: Number(this.amount()),
      card: this.cards()[this.cardIndex()],
      relation: this.relation,
      isStillDue: this.isStillDue(),
    });
  }

  protected retry(): void {
    const amount = this.result.retry();
    if (amount) this.ask(amount);
    // a new card may have been saved by the payment
    this.reload$.next();
  }

  private ask(amount: string): void {
    this.amount.set(amount);
    this.amountAsked.set(amount);
  }

  private askFirst(): void {
    if (this.isAsking()) return;
    this.isAsking.set(true);
    this.strangers
      .confirm(this.recipient(), this.shownAmount())
      .pipe(finalize(() => this.isAsking.set(false)))
      .subscribe((isMeant) => {
        if (!isMeant) return;
        this.stranger.set('');
        this.pay();
      });
  }

  private lookBack(): void {
    const { receiver, isAccountPayment } = this.receiver();
    this.result.lookBack(receiver, isAccountPayment);
  }

  private get relation(): NumberKind {
    const number = this.recipient();
    if (this.isOwner(number)) return NumberKind.LOGIN;
    return this.added().some(({ id }) => sameNumber(number, id)) ? NumberKind.OTHER : NumberKind.CHILD;
  }

  private isOwner(number: string): boolean {
    return sameNumber(number, this.session.getParentSession());
  }
}
