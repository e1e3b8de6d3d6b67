/*
 * Asks for the amount and the card of a rule, and leads to the next step: entering a new card,
 * activating at once, or choosing a date. The data service carries the choices between pages, as
 * this component is created anew whenever the drawer comes back to it. Signals derive the shown
 * card, the limits and the errors from the loaded cards and the typed amount. After a card was
 * added on another page, the list is loaded repeatedly until it appears, and the step is then
 * confirmed without a tap. Fields are initialised in order, and several need isPrepaid and
 * isRatePlan first.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, catchError, map, of, switchMap, take, timer } from 'rxjs';
import { groupThousands } from '../../../core/common/numbers';
import { readPrice } from '../../../core/common/readers';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { PaymentCard, PaymentSourceType, TopUpLinkKey } from '../../../core/tables/payment';
import { SettingKey } from '../../../core/tables/setting-key';
import { TopUpInitializer } from '../../../core/tables/top-up-initializer';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkPaymentPickerComponent } from '../../../kit/payment-picker/rk-payment-picker.component';
import { RkRefillInputComponent } from '../../../kit/refill-input/rk-refill-input.component';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentPresentationService } from '../../../payments/services/auto-payment-presentation.service';
import { injectMissingCards } from '../../../payments/services/missing-cards';
import { PhoneWalletService } from '../../../payments/services/phone-wallet.service';
import { AutoPaymentDrawerStep } from '../../../payments/tables/auto-payment';
import { PlanService } from '../../../plans/services/plan.service';
import { AmountPipe } from '../../../shell/money/amount.pipe';
import { RefillSliderComponent } from '../../../shell/refill-slider/refill-slider.component';
import { RefillTermsComponent } from '../../../shell/refill-terms/refill-terms.component';
import {
  AutoPaymentActivationService,
  WALLET_TEST_AMOUNT,
} from '../../services/auto-payment-activation.service';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { isWallet } from '../../services/auto-payment-order';
import { AutoPaymentWorkService } from '../../services/auto-payment-work.service';
import { AutoPaymentDrawerPages } from '../../tables/auto-payment-pages';
import { AutoPaymentReceiverComponent } from './auto-payment-receiver.component';

/** Hryvnias, unless the operator has set another limit. */
const MAX_AMOUNT = 500;
/** How often, and how many milliseconds apart, the list is loaded until a new card is in it. */
const CARD_READS = 4;
/**
 * Four reads have three pauses between them, so the last one starts at least 15 seconds after the
 * first.
 */
const BETWEEN_READS = 5000;

/** How much, and from which card or wallet. */
@Component({
  selector: 'app-auto-payment-settings',
  imports: [
    AmountPipe,
    AutoPaymentReceiverComponent,
    RefillSliderComponent,
    RefillTermsComponent,
    RkButtonComponent,
    RkIconComponent,
    RkPaymentPickerComponent,
    RkRefillInputComponent,
    TranslatePipe,
  ],
  templateUrl: './auto-payment-settings.component.html',
  styleUrl: './auto-payment-settings.component.scss',
})
export class AutoPaymentSettingsComponent {
  private readonly activation = inject(AutoPaymentActivationService);
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly plans = inject(PlanService);
  private readonly presentation = inject(AutoPaymentPresentationService);
  private readonly wording = inject(WordingService);
  private readonly work = inject(AutoPaymentWorkService);
  private readonly data = inject(AutoPaymentDataService);

  /**
   * Read once: a change in the data service counts only for the next instance. An unknown value is
   * treated as not prepaid.
   */
  protected readonly isPrepaid = !!this.data.isPRP;
  /** The amount is not chosen, but comes from the plan or the bill. */
  protected readonly isRatePlan = !this.isPrepaid || this.data.isRatePlan;
  protected readonly cardsType = TopUpLinkKey.CARDS;
  protected readonly initializer = TopUpInitializer.DEFAULT;

  protected readonly info = computed(() => this.wording.getWording(this.infoKey));
  /**
   * Only a prepaid number whose amount follows its plan gets this text, the same case in which the
   * price is loaded.
   */
  protected readonly planInfo = computed(() =>
    this.isPrepaid && this.isRatePlan ? this.wording.findText(LinkKey.AUTO_PAYMENT_TP_INFO) : undefined,
  );
  /**
   * Undefined until the plan has come, and for good if it brings no single price.
   */
  protected readonly planPrice = toSignal(this.readPlanPrice());

  /** The amount; for a rule that is changed, the present one. */
  protected readonly amount = signal(
    this.data.amountValue ?? String(this.data.selectedAutoPaymentRule?.amount?.fixedValue ?? ''),
  );
  /**
   * For display only. The amount itself stays without separators, as Number() has to read it.
   */
  protected readonly shownAmount = computed(() => groupThousands(this.amount()));
  /**
   * Keeps an empty field from being called an error before anything was typed.
   */
  private readonly isAmountTouched = signal(false);
  /**
   * A setting that is missing, unreadable or zero falls back to MAX_AMOUNT.
   */
  private readonly maxAmount = computed(
    () => readPrice(this.catalog.settings()[SettingKey.AUTO_PAYMENT_MAX_AMOUNT]) || MAX_AMOUNT,
  );
  /**
   * The limit itself is allowed: with 500 as the limit, 500 passes and 501 does not.
   */
  private readonly isTooMuch = computed(() => Number(this.amount()) > this.maxAmount());
  /**
   * Only wording: the button depends on isValid, so an amount that is too high stays blocked even
   * if its text is missing and this is empty.
   */
  protected readonly amountError = computed(() => {
    if (this.isTooMuch()) return this.wording.findText(LinkKey.AUTO_PAYMENT_MAX_AMOUNT) ?? '';
    const isMissing = this.isAmountTouched() && !Number(this.amount());
    return isMissing ? this.wording.getTranslation('refill.enter-amount') : '';
  });
  /**
   * An amount from the plan or the bill needs no check, as nobody types it. Otherwise an empty or
   * unreadable text fails too, since neither 0 nor NaN is above 0.
   */
  protected readonly isValid = computed(
    () => this.isRatePlan || (Number(this.amount()) > 0 && !this.isTooMuch()),
  );

  protected readonly cards = signal<readonly PaymentCard[]>([]);
  /**
   * Starts with the card kept in the data service, so an earlier choice outlives this component.
   */
  private readonly choice = signal(this.data.paymentCard);
  /**
   * Undefined until the answer comes, which counts as not ready, so no wallet is offered as the
   * default before that.
   */
  private readonly isWalletReady = toSignal(inject(PhoneWalletService).isReady());
  /** The card to show: the chosen one, else that of the changed rule, else the first that can pay here. */
  protected readonly cardIndex = computed(() => {
    // Entries without a saved card share an empty token, so a choice is compared by type as well,
    // and an empty token never matches the method of a rule. Take a list of Google Pay, card a and
    // the new card, with nothing chosen: a rule paid by a gives 1, and so does no rule while the
    // wallet is not ready. Once it is ready, no rule gives 0.
    const [cards, choice] = [this.cards(), this.choice()];
    const method = this.data.selectedAutoPaymentParam?.paymentMethod?.id;
    const known = cards.findIndex(({ type, token }) =>
      choice ? type === choice.type && token === choice.token : token !== '' && token === method,
    );
    return known === -1 ? cards.findIndex((card) => this.isWalletReady() || !isWallet(card)) : known;
  });
  /**
   * Undefined while the list is empty, as the index is then -1. confirm() relies on that to do
   * nothing.
   */
  private readonly card = computed((): PaymentCard | undefined => this.cards()[this.cardIndex()]);
  protected readonly isNewCard = computed(() => this.card()?.type === PaymentSourceType.NEW);
  /** The chosen wallet, whose own button confirms the page. Null for cards. */
  protected readonly walletType = computed(() => {
    // A fixed amount still needs its date page, so there a wallet goes on by the ordinary button.
    const card = this.card();
    return this.isRatePlan && card && isWallet(card) ? card.type : null;
  });
  /** The slider that is open. */
  protected readonly openSlider = signal('');

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
    // The service outlives this page, so the type from an earlier visit is cleared.
    this.analytics.selectedPaymentCardType = undefined;
    // the amount is left from the wallet's test payment, nobody has chosen it
    if (this.isRatePlan && this.data.amountValue === WALLET_TEST_AMOUNT) this.data.amountValue = undefined;
    this.work.ask(this.findCards(), (cards) => this.begin(cards));
    // Each signal from here loads the cards again, and a newer load replaces one that still runs.
    // Only the list changes: the choice stays, and its index is worked out anew.
    injectMissingCards(this.cards)
      .pipe(
        switchMap(() => this.facade.getPaymentCards()),
        takeUntilDestroyed(),
      )
      .subscribe((cards) => this.cards.set(cards));
  }

  /**
   * What is typed always shows, but only a valid amount is stored. After 50 and then 501 the data
   * service still holds 50, and confirm() is blocked by the 501 on the page.
   */
  protected onAmount(amount: string): void {
    this.isAmountTouched.set(true);
    this.amount.set(amount);
    if (this.isValid()) this.data.amountValue = amount;
  }

  /**
   * The choice has to be set first, as card() is derived from it. An index refers to the list as
   * it is shown now.
   */
  protected chooseCard(index: number): void {
    this.choice.set(this.cards()[index]);
    // if the subscriber comes back to this page, the card is still chosen
    this.data.paymentCard = this.card();
    this.analytics.selectedPaymentCardType = this.card()?.type;
  }

  /**
   * Called by the page and also by begin(), so it checks for itself and does not count on a
   * disabled button.
   */
  protected confirm(): void {
    const card = this.card();
    if (!this.isValid() || !card) return;
    // The card may be the default that nobody has tapped, so it is stored here as well.
    this.data.paymentCard = card;
    // A new card comes first: it has to be entered before anything can be ordered, even when the
    // amount follows the plan.
    if (this.isNewCard()) this.open(AutoPaymentDrawerStep.NEW_PAYMENT_CARD);
    else if (this.isRatePlan) this.activation.activate();
    else this.open(AutoPaymentDrawerStep.DATE_SELECTION);
  }

  /** Goes on at once if a card was just added, as it was added for this rule. */
  private begin(cards: readonly PaymentCard[]): void {
    // The list has to be in place before confirm(), which finds the card through it.
    this.cards.set(cards);
    const { newPaymentCardToken: added } = this.data;
    if (!added) return;
    // if the card appears later, it must not be taken without asking
    this.data.newPaymentCardToken = undefined;
    const card = cards.find(({ token }) => token === added);
    if (card) {
      this.choice.set(card);
      // Reported as new, although the list now holds it as a saved card.
      this.analytics.selectedPaymentCardType = PaymentSourceType.NEW;
      // An amount typed before the card was added is still in the data service, so this new
      // instance starts with it and is valid again.
      return this.confirm();
    }
    // All the reads are used up. The subscriber stays here and can pay with another card.
    const { name, link } = this.wording.getWording(LinkKey.AUTO_PAYMENT_CARD_NOT_SAVED);
    this.presentation.initToaster(`${name} ${link}`);
  }

  /** Loads the cards, again and again until one that was just added is among them. */
  private findCards(readsLeft = CARD_READS): Observable<readonly PaymentCard[]> {
    // One answer per read, so a source that emits again cannot start a second chain of reads.
    return this.facade.getPaymentCards().pipe(
      take(1),
      switchMap((cards) => {
        const { newPaymentCardToken: added } = this.data;
        // With no added card this is true at the first answer, and the page does not wait.
        // Otherwise the last read returns its list even without the card, and begin() tells the
        // subscriber.
        const isFound = !added || cards.some(({ token }) => token === added);
        if (isFound || readsLeft === 1) return of(cards);
        return timer(BETWEEN_READS).pipe(switchMap(() => this.findCards(readsLeft - 1)));
      }),
    );
  }

  /**
   * Asked for only where the page can show it. A failure gives no price instead of an error, as
   * the rule can be set up without it.
   */
  private readPlanPrice(): Observable<number | undefined> {
    if (!this.isPrepaid || !this.isRatePlan) return of(undefined);
    return this.plans.getCurrentPlan(this.data.receiver).pipe(
      map((plan) => {
        const { productPrice } = plan ?? {};
        // A list of prices names no single amount, so none is shown.
        return Array.isArray(productPrice) ? undefined : productPrice?.price?.taxIncludedAmount?.value;
      }),
      catchError(() => of(undefined)),
    );
  }

  /**
   * The order matters: isRatePlan is also true for a number that is not prepaid, which therefore
   * has to be sorted out first.
   */
  private get infoKey(): LinkKey {
    if (!this.isPrepaid) return LinkKey.AUTO_PAYMENT_DIRECT_DEBIT_TEXT;
    return this.isRatePlan ? LinkKey.AUTO_PAYMENT_BY_TARIFF_TEXT : LinkKey.AUTO_PAYMENT_FIXED_AMOUNT_TEXT;
  }

  private open(step: AutoPaymentDrawerStep): void {
    this.drawer.navigateForward(AutoPaymentDrawerPages[step]);
  }
}
