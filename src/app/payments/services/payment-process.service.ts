import { Service, inject, signal } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, throwError } from 'rxjs';
import { RefusalService } from '../../core/orders/refusal.service';
import { PaymentMethodType } from '../../core/tables/payment';
import { OpenPayment, OpenPaymentsService } from './open-payments.service';
import { OpenFinding, PaymentFinding, PaymentInquiryService } from './payment-inquiry.service';
import { PaymentWatchService } from './payment-watch.service';
import { PaymentAnswer, PaymentOrder, PaymentService } from './payment.service';
import { ProviderPageService } from './provider-page.service';

/** The stages of a payment. */
export const PaymentStage = {
  /** Nothing is under way. */
  NONE: 'none',
  ASKED: 'asked',
  AT_PROVIDER: 'at-provider',
  CHECKING: 'checking',
  PAID: 'paid',
  /** The payment has failed, and no money will move any more. */
  REFUSED: 'refused',
  /** The payer has closed the provider's page without an answer. It can be opened again. */
  UNANSWERED: 'unanswered',
  /** The money may have moved, or may still do so. */
  NOT_KNOWN: 'not-known',
} as const;
export type PaymentStage = (typeof PaymentStage)[keyof typeof PaymentStage];

const AT_WORK: readonly PaymentStage[] = [
  PaymentStage.ASKED,
  PaymentStage.AT_PROVIDER,
  PaymentStage.CHECKING,
];

export interface TrackedOrder extends PaymentOrder {
  /**
   * The receiver's balance before the payment, in hryvnias, if it is known. It can show that the money has
   * come.
   */
  readonly balanceBefore?: number;
}

/** The end of a payment is not known. */
export class OpenPaymentError extends Error {
  constructor(
    readonly payment: OpenPayment,
    readonly finding: OpenFinding,
    /** The provider still waits for an answer, and his page can be opened again. */
    readonly hasWayBack: boolean,
  ) {
    super('Nobody knows yet what has become of the payment');
  }
}

export interface PaidPayment {
  readonly payment: OpenPayment;
  /** The receiver's balance, if only that has shown the payment. */
  readonly balance?: number;
  /** The payer had to answer on the provider's page. */
  readonly wasAtProvider: boolean;
}

/** Carries out one payment. If its end is not known, the payment stays stored until it is. */
@Service()
export class PaymentProcessService {
  private readonly inquiry = inject(PaymentInquiryService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly payments = inject(PaymentService);
  private readonly provider = inject(ProviderPageService);
  private readonly refusals = inject(RefusalService);
  private readonly watch = inject(PaymentWatchService);

  private readonly current = signal<PaymentStage>(PaymentStage.NONE);
  readonly stage = this.current.asReadonly();

  private readonly shown = signal<OpenPayment | null>(null);
  /** The payment that the stage is about. */
  readonly payment = this.shown.asReadonly();
  /** The address of the provider's page for the payment. */
  private page?: string;

  /** The payment is being carried out here, so no other part of the app has to ask about it. */
  isAtWork({ key }: OpenPayment): boolean {
    return this.shown()?.key === key && AT_WORK.includes(this.stage());
  }

  /** The state of the payment is on the screen. */
  isOnView({ key }: OpenPayment): boolean {
    return this.shown()?.key === key && this.stage() !== PaymentStage.NONE;
  }

  /**
   * Sends the payment. `onPage` is called when the provider's page opens, as money may come at any time after
   * that.
   */
  pay({ balanceBefore, ...order }: TrackedOrder, onPage: () => void): Observable<PaidPayment> {
    return defer(() => {
      const payment = this.openPayments.create(order, balanceBefore);
      this.shown.set(payment);
      this.page = undefined;
      this.current.set(PaymentStage.ASKED);
      // stored before it is sent: if the app is closed now, the same must not be paid twice
      if (!isPaidOnPage(payment)) this.openPayments.put(payment);
      return this.payments.requestPayment(order).pipe(
        map((answer) => ({ answer, failure: null })),
        catchError((failure: unknown) => of({ answer: null, failure })),
        switchMap(({ answer, failure }) =>
          answer?.correlatorId
            ? this.proceed(payment, answer.correlatorId, answer, onPage)
            : this.explainLoss(payment, failure),
        ),
      );
    });
  }

  /**
   * Asks again how the payment has ended. With `isPageWanted`, the provider's page opens if he still waits.
   */
  checkAgain(isPageWanted: boolean): Observable<PaidPayment> {
    return defer(() => {
      const { page } = this;
      const shown = this.shown();
      if (!shown) return this.end(PaymentStage.REFUSED, new Error('No payment is under way'));
      const payment = this.openPayments.latest(shown);
      this.current.set(PaymentStage.CHECKING);
      return this.inquiry
        .ask(payment)
        .pipe(
          switchMap((finding) =>
            isPageWanted && page && isWaitedFor(finding)
              ? this.showPage(payment, page)
              : this.settle(payment, finding),
          ),
        );
    });
  }

  /** Shows the state of a payment from an earlier drawer, or from before a restart. */
  adopt(payment: OpenPayment, finding: PaymentFinding): Observable<PaidPayment> {
    return defer(() => {
      // the page is kept if the same payment was just on the screen, so that the payer can return to it
      if (payment.key !== this.shown()?.key) this.page = undefined;
      return this.settle(payment, finding);
    });
  }

  /** Ends the view of the last payment, so that the next one can begin. */
  reset(): void {
    this.current.set(PaymentStage.NONE);
  }

  private proceed(
    unnamed: OpenPayment,
    id: string,
    { pointOfInteraction }: PaymentAnswer,
    onPage: () => void,
  ): Observable<PaidPayment> {
    this.page = pointOfInteraction?.href;
    const payment = { ...unnamed, id, hasPage: !!this.page };
    this.openPayments.put(payment);
    if (!this.page) return this.check(payment);
    onPage();
    return this.showPage(payment, this.page);
  }

  private showPage(payment: OpenPayment, page: string): Observable<PaidPayment> {
    return defer(() => {
      this.shown.set(payment);
      this.current.set(PaymentStage.AT_PROVIDER);
      return this.provider.openProviderPage(page, () => this.goOn(payment));
    }).pipe(
      // if the page cannot open, nothing can be confirmed there, and the state tells that
      catchError(() => of(undefined)),
      switchMap(() => this.check(payment)),
    );
  }

  /** Stores that the payer may have agreed, as the phone can end the app while he is at his bank. */
  private goOn(payment: OpenPayment): void {
    this.openPayments.put({ ...payment, hasGoneOn: true });
    this.watch.news$.next({ type: 'gone-on', id: payment.id });
  }

  private check(begun: OpenPayment): Observable<PaidPayment> {
    return defer(() => {
      const payment = this.openPayments.latest(begun);
      this.shown.set(payment);
      this.current.set(PaymentStage.CHECKING);
      return this.inquiry.ask(payment, true).pipe(switchMap((finding) => this.settle(payment, finding)));
    });
  }

  /**
   * The answer to the payment was lost. With a new card nothing was paid, as its data were not entered yet.
   */
  private explainLoss(payment: OpenPayment, failure: unknown): Observable<PaidPayment> {
    if (isPaidOnPage(payment) || this.refusals.isRefusal(failure)) {
      return this.settle(payment, { state: 'refused', failure });
    }
    return this.check(payment);
  }

  private settle(payment: OpenPayment, finding: PaymentFinding): Observable<PaidPayment> {
    this.shown.set(payment);
    switch (finding.state) {
      case 'paid':
        this.openPayments.complete(payment);
        this.current.set(PaymentStage.PAID);
        return of({ payment, balance: finding.balance, wasAtProvider: payment.hasPage });
      case 'refused':
        this.openPayments.remove(payment);
        return this.end(PaymentStage.REFUSED, finding.failure);
      case 'unanswered':
        this.openPayments.follow(payment);
        return this.end(PaymentStage.UNANSWERED, finding.failure);
      case 'open':
        this.openPayments.follow(payment);
        return this.end(
          PaymentStage.NOT_KNOWN,
          new OpenPaymentError(payment, finding, !!this.page && isWaitedFor(finding)),
        );
    }
  }

  private end(stage: PaymentStage, failure: unknown): Observable<never> {
    this.current.set(stage);
    return throwError(() => failure);
  }
}

/** The provider waits for the payer's answer, or has not received it. */
function isWaitedFor(finding: PaymentFinding): boolean {
  return finding.state === 'unanswered' || (finding.state === 'open' && finding.doubt === 'unanswered');
}

function isPaidOnPage({ purchaseType }: OpenPayment): boolean {
  return purchaseType === PaymentMethodType.NEW_WALLET;
}
