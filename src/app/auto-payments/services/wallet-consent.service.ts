import { Service, inject } from '@angular/core';
import { Observable, defer, map, of, switchMap } from 'rxjs';
import { isAhead, timeSince } from '../../core/common/dates';
import { MINUTE_MS } from '../../core/common/times';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { PaymentMethodType, PaymentStatus, RecurrentKey } from '../../core/tables/payment';
import { StorageKey } from '../../core/tables/storage-key';
import { PaymentReference, PaymentService } from '../../payments/services/payment.service';
import { ProviderPageService } from '../../payments/services/provider-page.service';
import { AutoPaymentParam } from '../../payments/tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';

/** What has been paid for, and is in no stored rule yet. It outlives the drawer and the app. */
interface PaidConsent {
  /** What the wallet can be charged with. */
  readonly id?: string;
  /** The payment while nobody knows what has become of it. */
  readonly payment?: PaymentReference & {
    readonly startedAt: number;
    /** The payer has closed the provider's first page, or still has it before him: without his answer nothing is paid. */
    readonly isUnanswered?: boolean;
  };
}

/** A bank that takes longer than this has most likely let the payment go. */
const MEMORY = 30 * MINUTE_MS;

/** The consent of the phone's wallet to be charged again and again. It costs one hryvnia, and that only once. */
@Service()
export class WalletConsentService {
  private readonly api = inject(AutoPaymentApiService);
  private readonly payments = inject(PaymentService);
  private readonly provider = inject(ProviderPageService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** What the owner's wallet can be charged with; null while it has not consented. */
  find(selected?: AutoPaymentParam): string | null {
    const { paymentMethod, portalAccount } = selected ?? {};
    const isOwnWallet =
      portalAccount?.isOwner !== false && paymentMethod?.id?.includes(RecurrentKey.RECURRENT_ID);
    const known = isOwnWallet ? paymentMethod?.id : this.paid.id;
    return known ?? this.storage.get<string>(StorageKey.DIGITAL_WALLET_ID);
  }

  /** What an earlier payment has brought; empty when the hryvnia has yet to be paid. Fails while nobody knows. */
  recall(): Observable<string> {
    return defer(() => {
      const { id = '', payment } = this.paid;
      const { owner } = this.tokens;
      if (!payment || timeSince(payment.startedAt) > MEMORY) return of(id);
      return this.payments.readPayment(payment, false).pipe(
        map(({ status, paymentMethod }) => {
          if (status === PaymentStatus.SUCCESS) return this.keep(paymentMethod?.id, owner);
          const isOpen = status === PaymentStatus.INIT && !payment.isUnanswered;
          if (isOpen || status === PaymentStatus.PENDING) throw new Error('The bank has not decided yet');
          this.remember({}, owner);
          return '';
        }),
      );
    });
  }

  /** Pays the hryvnia; `token` is what the wallet has confirmed it with. */
  pay(token: string, purchaseType: PaymentMethodType, receiver: string): Observable<string> {
    const { owner } = this.tokens;
    return this.api.createAutoPaymentGPayApplePay(token, purchaseType, receiver).pipe(
      switchMap(({ correlatorId: id, pointOfInteraction, paymentMethod }) => {
        const page = pointOfInteraction?.href;
        const payment = { id: id ?? '', purchaseType, startedAt: Date.now() };
        if (id) this.remember({ payment: { ...payment, isUnanswered: !!page } }, owner);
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
