import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, tap } from 'rxjs';
import { isAhead } from '../../core/common/dates';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusalService } from '../../core/orders/refusal.service';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { PaymentMethodType, PaymentStatus, RecurrentKey } from '../../core/tables/payment';
import { StorageKey } from '../../core/tables/storage-key';
import { isAnswerable, isFresh } from '../../payments/services/open-payments.service';
import { PaymentRecord, PaymentReference, PaymentService } from '../../payments/services/payment.service';
import { ProviderPageService } from '../../payments/services/provider-page.service';
import { AutoPaymentParam } from '../../payments/tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';

/** A consent that was paid for, but is part of no stored rule yet. It is kept when the app closes. */
interface PaidConsent {
  /** The id with which the wallet can be charged. */
  readonly id?: string;
  /** A payment whose result is not known yet. Its id is empty until the provider has answered. */
  readonly payment?: HryvniaPayment;
}

interface HryvniaPayment extends PaymentReference {
  readonly startedAt: number;
  /** The payer has not answered on the provider's page, so nothing was paid. */
  readonly isUnanswered?: boolean;
}

/** Hryvnias that the consent costs. */
const PRICE = 1;

/** The consent of the phone's wallet to be charged again and again. It costs one hryvnia, and that only once. */
@Service()
export class WalletConsentService {
  private readonly api = inject(AutoPaymentApiService);
  private readonly payments = inject(PaymentService);
  private readonly provider = inject(ProviderPageService);
  private readonly refusals = inject(RefusalService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);
  private readonly words = inject(OrderWordsService);

  /** What the owner's wallet can be charged with; null while it has not consented. */
  find(selected?: AutoPaymentParam): string | null {
    const { paymentMethod, portalAccount } = selected ?? {};
    const isOwnWallet =
      portalAccount?.isOwner !== false && paymentMethod?.id?.includes(RecurrentKey.RECURRENT_ID);
    const known = isOwnWallet ? paymentMethod?.id : this.paid.id;
    return known ?? this.storage.get<string>(StorageKey.DIGITAL_WALLET_ID);
  }

  /**
   * The wallet's id from an earlier payment. Empty if the hryvnia has to be paid, null if the payer does not
   * want to pay it again. Fails while the payment may still be booked.
   */
  recall(): Observable<string | null> {
    return defer(() => {
      const { id = '', payment } = this.paid;
      if (!payment) return of(id);
      const { owner } = this.tokens;
      return this.read(payment).pipe(
        switchMap((record) => {
          const { status, paymentMethod } = record ?? {};
          if (status === PaymentStatus.SUCCESS && paymentMethod?.id)
            return of(this.keep(paymentMethod.id, owner));
          const isLeft = status === PaymentStatus.INIT && (payment.isUnanswered || !isAnswerable(payment));
          if (!isLeft && status !== PaymentStatus.FAILURE) return this.askAgain(payment);
          this.remember({}, owner);
          return of('');
        }),
      );
    });
  }

  /** Pays the hryvnia; `token` is what the wallet has confirmed it with. */
  pay(token: string, purchaseType: PaymentMethodType, receiver: string): Observable<string> {
    const { owner } = this.tokens;
    const begun = { id: '', purchaseType, startedAt: Date.now() };
    // stored before the request, as the answer can be lost and the app be closed
    this.remember({ payment: begun }, owner);
    return this.api.createAutoPaymentGPayApplePay(token, purchaseType, receiver).pipe(
      tap({ error: (failure: unknown) => this.refusals.isRefusal(failure) && this.remember({}, owner) }),
      switchMap(({ correlatorId: id = '', pointOfInteraction, paymentMethod }) => {
        const page = pointOfInteraction?.href;
        const payment = { ...begun, id };
        this.remember({ payment: { ...payment, isUnanswered: !!page } }, owner);
        if (!page) return of(paymentMethod);
        return this.provider
          .openProviderPage(page, () => this.remember({ payment }, owner))
          .pipe(
            switchMap(() => this.payments.getPaymentStatus(payment)),
            map((record) => record.paymentMethod),
          );
      }),
      map((method) => this.keep(method?.id, owner)),
    );
  }

  /** Forgets the consent once a stored rule uses it, as the rule then contains the id. */
  settle(id: string | undefined): void {
    if (id && id === this.paid.id) this.storage.remove(StorageKey.WALLET_CONSENT);
  }

  /** The state of the payment; null if the provider does not answer. */
  private read(payment: HryvniaPayment): Observable<PaymentRecord | null> {
    return payment.id ? this.payments.readPayment(payment, false).pipe(catchError(() => of(null))) : of(null);
  }

  /** Asks whether to pay again, if nobody will ever know how the last payment has ended. */
  private askAgain(payment: HryvniaPayment): Observable<string | null> {
    if (payment.id && isFresh(payment)) throw new Error('The bank has not decided yet');
    return this.words
      .askAgain({ name: '', amount: PRICE }, PRICE)
      .pipe(map((isWanted) => (isWanted ? '' : null)));
  }

  private keep(id: string | undefined, owner: string): string {
    if (!id) throw new Error('The wallet cannot be charged again');
    this.remember({ id }, owner);
    return id;
  }

  /** Stores the consent, unless somebody else has signed in meanwhile. */
  private remember(consent: PaidConsent, owner: string): void {
    if (owner === this.tokens.owner) this.storage.set(StorageKey.WALLET_CONSENT, consent);
  }

  private get paid(): PaidConsent {
    const consent = this.storage.get<PaidConsent>(StorageKey.WALLET_CONSENT) ?? {};
    const { payment } = consent;
    if (!payment || !isAhead(payment.startedAt)) return consent;
    const current = { payment: { ...payment, startedAt: Date.now() } };
    this.remember(current, this.tokens.owner);
    return current;
  }
}
