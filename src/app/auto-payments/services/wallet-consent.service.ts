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

/** What has been paid for, and is in no stored rule yet. It outlives the drawer and the app. */
interface PaidConsent {
  /** What the wallet can be charged with. */
  readonly id?: string;
  /** The payment while nobody knows what has become of it. Its id is empty while the provider has not answered. */
  readonly payment?: HryvniaPayment;
}

interface HryvniaPayment extends PaymentReference {
  readonly startedAt: number;
  /** The payer has closed the provider's first page, or still has it before him: without his answer nothing is paid. */
  readonly isUnanswered?: boolean;
}

/** Hryvnias. */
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
   * What an earlier payment has brought; empty when the hryvnia is to be paid, null when the payer would rather not pay it
   * once more. Fails while it may still be booked.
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
    // its answer may get lost, and the app be closed before it comes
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

  /** A stored rule is paid with it: from now on the list of rules tells it. */
  settle(id: string | undefined): void {
    if (id && id === this.paid.id) this.storage.remove(StorageKey.WALLET_CONSENT);
  }

  /** Null when the provider does not tell. */
  private read(payment: HryvniaPayment): Observable<PaymentRecord | null> {
    return payment.id ? this.payments.readPayment(payment, false).pipe(catchError(() => of(null))) : of(null);
  }

  /** Without an id nothing will ever tell more of it. */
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

  /** What is answered after a sign-out is no consent of whoever signs in next. */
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
