import { Service, inject, signal } from '@angular/core';
import { Observable, catchError, defer, of, switchMap, throwError } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { NO_ANSWER } from '../../core/middleware/http.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { NetworkService } from '../../device/network.service';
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

export interface TrackedOrder extends PaymentOrder {
  /** Of the receiver, in hryvnias, where it is known: tells of money whose payment has got no id. */
  readonly balanceBefore?: number;
}

/** A payment until its outcome is known, as it outlives the app. Its id is empty while the provider has not answered. */
export interface PaymentUnderWay extends PaymentReference {
  readonly amount: number;
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  readonly balanceBefore?: number;
  /** Nothing is paid before the payer has answered on the provider's page. */
  readonly hasPage: boolean;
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
/** Until money that was paid shows in the balance. */
const BOOKING_TIME = 2 * 60_000;

/** Takes one payment from the order to its outcome. Only what the provider says decides which one that is. */
@Service()
export class PaymentProcessService {
  private readonly network = inject(NetworkService);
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

  /** The payment under way has got no answer, and its money may still be booked. */
  get isAwaited(): boolean {
    const { underWay } = this;
    return !!underWay && !underWay.id && Date.now() - underWay.startedAt < BOOKING_TIME;
  }

  /** `onPage` hears when the payer is sent to the provider: from then on money may arrive at any moment. */
  pay(order: TrackedOrder, onPage: () => void): Observable<PaidPayment> {
    const { purchaseType, amount, receiver, isAccountPayment, balanceBefore } = order;
    return defer(() => {
      this.forget();
      this.current.set(PaymentStage.ASKED);
      const isOnline = this.network.isNetworkConnected;
      const unnamed: PaymentUnderWay = {
        id: '',
        purchaseType,
        amount,
        receiver,
        isAccountPayment,
        balanceBefore,
        hasPage: false,
        startedAt: Date.now(),
      };
      // who closes the app before the answer has come must not pay again either
      if (purchaseType !== PaymentMethodType.NEW_WALLET) this.remember(unnamed);
      return this.payments.requestPayment(order).pipe(
        catchError((failure: unknown) => {
          const isRefused = hasMovedNothing(failure, purchaseType, isOnline);
          if (isRefused) this.forget();
          return this.end(isRefused ? PaymentStage.REFUSED : PaymentStage.NOT_KNOWN, failure);
        }),
        switchMap(({ correlatorId: id, pointOfInteraction }) => {
          if (!id) return this.end(PaymentStage.NOT_KNOWN, new Error('The payment has no id'));
          this.page = pointOfInteraction?.href;
          const payment = { ...unnamed, id, hasPage: !!this.page };
          this.remember(payment);
          if (!this.page) return this.check(payment);
          onPage();
          return this.showPage(payment, this.page);
        }),
      );
    });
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
   * way: it was refused, or the payer has never answered the provider. One without an id can only be awaited.
   */
  resume(): Observable<PaidPayment | null> {
    return defer(() => {
      const payment = this.underWay;
      if (!payment) return of(null);
      if (!payment.id) {
        if (this.isAwaited) return this.end(PaymentStage.NOT_KNOWN, new Error('The payment has no id'));
        this.giveUp();
        return of(null);
      }
      this.current.set(PaymentStage.CHECKING);
      return this.payments.readPayment(payment, false).pipe(
        catchError((failure: unknown) =>
          isUnheardOf(failure) ? of(null) : this.end(PaymentStage.NOT_KNOWN, failure),
        ),
        switchMap((record) => {
          const isOver =
            !record ||
            record.status === PaymentStatus.FAILURE ||
            (record.status === PaymentStatus.INIT && payment.hasPage);
          if (!isOver) return this.settle(payment, record);
          this.giveUp();
          return of(null);
        }),
      );
    });
  }

  /** The subscriber may order the next payment. */
  reset(): void {
    this.current.set(PaymentStage.NONE);
  }

  private remember(payment: PaymentUnderWay): void {
    this.storage.set(StorageKey.PAYMENT_UNDER_WAY, payment);
  }

  /** Nobody asks any more what has become of the payment under way. */
  forget(): void {
    this.storage.remove(StorageKey.PAYMENT_UNDER_WAY);
    this.page = undefined;
  }

  private giveUp(): void {
    this.forget();
    this.reset();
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
    const { status, statusCode: code, statusReason: reason } = record;
    if (status === PaymentStatus.SUCCESS) {
      this.forget();
      this.current.set(PaymentStage.PAID);
      return of({ payment, record, wasAtProvider: payment.hasPage });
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
function hasMovedNothing(failure: unknown, purchaseType: PaymentMethodType, wasOnline: boolean): boolean {
  const { status } = readFailure(failure);
  const isUnsent = status === 0 || (status === NO_ANSWER && !wasOnline);
  const isRefused = status >= 400 && status < 500;
  return isUnsent || isRefused || purchaseType === PaymentMethodType.NEW_WALLET;
}

/** Other refusals say nothing of the payment: the session is over, or too many have asked. */
function isUnheardOf(failure: unknown): boolean {
  return [400, 404].includes(readFailure(failure).status);
}
