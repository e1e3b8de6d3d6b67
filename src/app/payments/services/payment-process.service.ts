import { Service, inject, signal } from '@angular/core';
import { Observable, catchError, defer, of, switchMap, throwError } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { PaymentMethodType, PaymentStatus } from '../tables/payment';
import { PaymentOrder, PaymentRecord, PaymentReference, PaymentService } from './payment.service';
import { ProviderPageService } from './provider-page.service';

/** How far a payment has come. */
export const PaymentStage = {
  /** Nothing is under way. */
  NONE: 'none',
  ASKED: 'asked',
  AT_PROVIDER: 'at-provider',
  CHECKING: 'checking',
  PAID: 'paid',
  /** Finally: no money has moved, and none will. */
  REFUSED: 'refused',
  /** Money may have moved, or may still do so. */
  NOT_KNOWN: 'not-known',
} as const;
export type PaymentStage = (typeof PaymentStage)[keyof typeof PaymentStage];

/** A payment until its outcome is known, as it outlives the app. */
export interface PaymentUnderWay extends PaymentReference {
  readonly amount: number;
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
}

export interface PaidPayment {
  readonly payment: PaymentUnderWay;
  readonly record: PaymentRecord;
  /** The payer had something to do on the provider's page. */
  readonly wasAtProvider: boolean;
}

/** A bank that takes longer than this has most likely let the payment go. */
const MEMORY = 30 * 60_000;

/** Takes one payment from the order to its outcome. Only what the provider says decides which one that is. */
@Service()
export class PaymentProcessService {
  private readonly payments = inject(PaymentService);
  private readonly provider = inject(ProviderPageService);
  private readonly storage = inject(StorageService);

  private readonly current = signal<PaymentStage>(PaymentStage.NONE);
  readonly stage = this.current.asReadonly();

  /** The provider's page of the payment under way. */
  private page?: string;

  /** The payment of which nobody knows yet what has become, also when an earlier run of the app has started it. */
  get underWay(): PaymentUnderWay | null {
    const payment = this.storage.get<PaymentUnderWay>(StorageKey.PAYMENT_UNDER_WAY);
    const age = payment ? Date.now() - payment.startedAt : Infinity;
    return age >= 0 && age < MEMORY ? payment : null;
  }

  /** `onPage` hears when the payer is sent to the provider: from then on money may arrive at any moment. */
  pay(order: PaymentOrder, onPage: () => void): Observable<PaidPayment> {
    return defer(() => {
      this.forget();
      this.current.set(PaymentStage.ASKED);
      return this.payments.requestPayment(order);
    }).pipe(
      catchError((failure: unknown) => this.end(stageOf(failure, order), failure)),
      switchMap(({ correlatorId: id, pointOfInteraction }) => {
        if (!id) return this.end(PaymentStage.NOT_KNOWN, new Error('The payment has no id'));
        const { purchaseType, amount, receiver, isAccountPayment } = order;
        const payment = { id, purchaseType, amount, receiver, isAccountPayment, startedAt: Date.now() };
        this.storage.set(StorageKey.PAYMENT_UNDER_WAY, payment);
        this.page = pointOfInteraction?.href;
        if (!this.page) return this.check(payment);
        onPage();
        return this.showPage(payment, this.page);
      }),
    );
  }

  /** Asks again what has become of the payment under way; who has not answered the provider yet is led to its page. */
  checkAgain(): Observable<PaidPayment> {
    return defer(() => {
      const { underWay: payment, page } = this;
      if (!payment) return this.end(PaymentStage.REFUSED, new Error('No payment is under way'));
      this.current.set(PaymentStage.CHECKING);
      return this.payments.readPayment(payment, false).pipe(
        catchError((failure: unknown) => this.end(PaymentStage.NOT_KNOWN, failure)),
        switchMap((record) =>
          record.status === PaymentStatus.INIT && page
            ? this.showPage(payment, page)
            : this.settle(payment, record),
        ),
      );
    });
  }

  /**
   * The same for a payment that an earlier drawer, or an earlier run, has left behind. Null when it stands in nobody's
   * way: it was refused, or the payer has never answered the provider.
   */
  resume(): Observable<PaidPayment | null> {
    return defer(() => {
      const payment = this.underWay;
      if (!payment) return of(null);
      this.current.set(PaymentStage.CHECKING);
      return this.payments.readPayment(payment, false).pipe(
        catchError((failure: unknown) =>
          isRefused(failure) ? of(null) : this.end(PaymentStage.NOT_KNOWN, failure),
        ),
        switchMap((record) => {
          const isOpen = record?.status === PaymentStatus.SUCCESS || record?.status === PaymentStatus.PENDING;
          if (isOpen) return this.settle(payment, record);
          this.forget();
          this.reset();
          return of(null);
        }),
      );
    });
  }

  /** The subscriber may order the next payment. */
  reset(): void {
    this.current.set(PaymentStage.NONE);
  }

  private forget(): void {
    this.storage.remove(StorageKey.PAYMENT_UNDER_WAY);
    this.page = undefined;
  }

  private showPage(payment: PaymentUnderWay, page: string): Observable<PaidPayment> {
    return defer(() => {
      this.current.set(PaymentStage.AT_PROVIDER);
      return this.provider.openProviderPage(page);
    }).pipe(
      // without the page nothing can be confirmed there
      catchError((failure: unknown) => this.end(PaymentStage.NOT_KNOWN, failure)),
      switchMap(() => this.check(payment)),
    );
  }

  private check(payment: PaymentUnderWay): Observable<PaidPayment> {
    return defer(() => {
      this.current.set(PaymentStage.CHECKING);
      return this.payments.readPayment(payment);
    }).pipe(
      catchError((failure: unknown) => this.end(PaymentStage.NOT_KNOWN, failure)),
      switchMap((record) => this.settle(payment, record)),
    );
  }

  private settle(payment: PaymentUnderWay, record: PaymentRecord): Observable<PaidPayment> {
    const wasAtProvider = this.page !== undefined;
    const { status, statusCode: code, statusReason: reason } = record;
    if (status === PaymentStatus.SUCCESS) {
      this.forget();
      this.current.set(PaymentStage.PAID);
      return of({ payment, record, wasAtProvider });
    }
    const isFinal = status === PaymentStatus.FAILURE;
    if (isFinal) this.forget();
    return this.end(isFinal ? PaymentStage.REFUSED : PaymentStage.NOT_KNOWN, {
      error: JSON.stringify({ code, reason, status }),
    });
  }

  private end(stage: PaymentStage, failure: unknown): Observable<never> {
    this.current.set(stage);
    return throwError(() => failure);
  }
}

/** An order that was refused, or never left, has moved no money; nor has a card that nobody has entered yet. */
function stageOf(failure: unknown, { purchaseType }: PaymentOrder): PaymentStage {
  const isUnsent = readFailure(failure).status === 0;
  return isUnsent || isRefused(failure) || purchaseType === PaymentMethodType.NEW_WALLET
    ? PaymentStage.REFUSED
    : PaymentStage.NOT_KNOWN;
}

function isRefused(failure: unknown): boolean {
  const { status } = readFailure(failure);
  return status >= 400 && status < 500;
}
