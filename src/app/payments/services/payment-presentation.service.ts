import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, map, of, switchMap, tap } from 'rxjs';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { TokenService } from '../../core/session/token.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { CardBrand, PaymentCard, PaymentMethodType, PaymentSourceType } from '../../core/tables/payment';
import { TopUpEvent } from '../../device/analytics/tables/payments-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { errorCodeOf } from './payment-feedback.service';
import { PaymentService, SavedCard } from './payment.service';
import { PhoneWalletService } from './phone-wallet.service';
import { TopUpEventsService } from './top-up-events.service';

/** The card systems by the first digit of a card's number. All others count as the most common one. */
const brands: Readonly<Record<string, CardBrand | undefined>> = {
  '4': CardBrand.VISA,
  '9': CardBrand.PROSTOR,
};

/** The ways to pay that subscribers choose from. */
@Service()
export class PaymentPresentationService {
  private readonly events = inject(TopUpEventsService);
  private readonly payments = inject(PaymentService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);
  private readonly wallet = inject(PhoneWalletService);
  private readonly wording = inject(WordingService);

  /**
   * The payment methods that can show before the saved cards are loaded: the phone's wallet and a new card.
   */
  get paymentCardsPreset(): readonly PaymentCard[] {
    return this.toList([]);
  }

  /**
   * The payment methods: the phone's wallet, the saved cards and a new card. Without saved cards for guests,
   * or if they cannot be loaded.
   */
  getPaymentCards(): Observable<readonly PaymentCard[]> {
    return defer(() => (this.tokens.isParentTokenExist ? this.payments.getPaymentCards() : of([]))).pipe(
      catchError(() => of([])),
      map((cards) => this.toList(Array.isArray(cards) ? cards : [])),
    );
  }

  /** Asks whether to delete a saved card, and does so. True once it is deleted; fails if it cannot be. */
  handleCardDeletion(card: PaymentCard, isAutoPaymentCard: boolean): Observable<boolean> {
    return defer(() => {
      const key = isAutoPaymentCard ? LinkKey.PAYMENT_DELETE_AUTO_PAYMENT_CARD : LinkKey.PAYMENT_DELETE_CARD;
      const { name: title, link: description } = this.wording.getWording(key);
      const step = {
        icon: 'warning_hi_light',
        title,
        description,
        primaryBtn: 'buttons.delete',
        secondaryBtn: 'buttons.cancel',
      };
      return this.questions.ask(
        { confirmationProperties: [step] },
        { isDismissible: true, isBackdropDismissible: false },
      );
    }).pipe(
      switchMap((result) => {
        const isConfirmed = result?.event === ModalRole.SUBMIT;
        this.events.log(
          isConfirmed
            ? TopUpEvent.TOP_UP_MODAL_CONFIRM_DELETE_CARD
            : TopUpEvent.TOP_UP_MODAL_CANCEL_DELETE_CARD,
        );
        return isConfirmed ? this.remove(card) : of(false);
      }),
    );
  }

  private remove(card: PaymentCard): Observable<boolean> {
    return this.payments.removeCard(card).pipe(
      tap({
        next: () =>
          this.toaster.init({
            type: ToasterType.SUCCESS,
            content: this.translate.instant('refill.delete-card'),
            isAnimated: true,
          }),
        error: (failure: unknown) =>
          this.events.log(TopUpEvent.TOP_UP_OOPS, { error_code: errorCodeOf(failure) }),
      }),
      map(() => true),
    );
  }

  private toList(cards: readonly SavedCard[]): readonly PaymentCard[] {
    const newCard: PaymentCard = {
      type: PaymentSourceType.NEW,
      purchaseType: PaymentMethodType.NEW_WALLET,
      name: this.translate.instant('refill.new-card'),
      lastFourDigits: '',
      token: '',
    };
    return [this.wallet.card, ...cards.map(toPaymentCard), newCard];
  }
}

function toPaymentCard({ name, lastFourDigits = '', token }: SavedCard): PaymentCard {
  return {
    type: PaymentSourceType.TOKENIZED,
    purchaseType: PaymentMethodType.BANK_CARD,
    name,
    lastFourDigits,
    token,
    paymentSystem: brands[lastFourDigits.charAt(0)] ?? CardBrand.MASTERCARD,
  };
}
