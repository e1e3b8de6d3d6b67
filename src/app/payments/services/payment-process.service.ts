import { Service, inject, signal } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, throwError } from 'rxjs';
import { RefusalService } from '../../core/orders/refusal.service';
import { PaymentMethodType } from '../../core/tables/payment';
import { OpenPayment, OpenPaymentsService } from './open-payments.service';
import { OpenFinding, PaymentFinding, PaymentInquiryService } from './payment-inquiry.service';
import { PaymentWatchService } from './payment-watch.service';
import { PaymentAnswer, PaymentOrder, PaymentService } from './payment.service';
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
  /** The payer has left the provider's page without an answer; it can be shown again. */
  UNANSWERED: 'unanswered',
  /** Money may have moved, or may still do so. */
  NOT_KNOWN: 'not-known',
} as const;
export type PaymentStage = (typeof PaymentStage)[keyof typeof PaymentStage];

const AT_WORK: readonly PaymentStage[] = [
  PaymentStage.ASKED,
  PaymentStage.AT_PROVIDER,
  PaymentStage.CHECKING,
];

export interface TrackedOrder extends PaymentOrder {
  /** Of the receiver, in hryvnias, where it is known: tells of money of which nobody else does. */
  readonly balanceBefore?: number;
}

/** Money may be on its way. */
export class OpenPaymentError extends Error {
  constructor(
    readonly payment: OpenPayment,
    readonly finding: OpenFinding,
    /** The provider still waits for an answer, and its page can be shown again. */
    readonly hasWayBack: boolean,
  ) {
    super('Nobody knows yet what has become of the payment');
  }
}

export interface PaidPayment {
  readonly payment: OpenPayment;
  /** The receiver's, where only that has told of the money. */
  readonly balance?: number;
  /** The payer had something to do on the provider's page. */
  readonly wasAtProvider: boolean;
}

/** Takes one payment from the order to its outcome; those without one are held until it is known. */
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
  /** The provider's page for it. */
  private page?: string;

  /** Nobody else needs to ask what has become of it. */
  isAtWork({ key }: OpenPayment): boolean {
    return this.shown()?.key === key && AT_WORK.includes(this.stage());
  }

  /** The payer sees what is known of it. */
  isOnView({ key }: OpenPayment): boolean {
    return this.shown()?.key === key && this.stage() !== PaymentStage.NONE;
  }

  /** `onPage` hears when the payer is sent to the provider: from then on money may arrive at any moment. */
  pay({ balanceBefore, ...order }: TrackedOrder, onPage: () => void): Observable<PaidPayment> {
    return defer(() => {
      const payment = this.openPayments.create(order, balanceBefore);
      this.shown.set(payment);
      this.page = undefined;
      this.current.set(PaymentStage.ASKED);
      // who closes the app before the answer has come must not pay again either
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

  /** Asks again what has become of the payment. Who wants to can answer the provider then, if that still waits for him. */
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

  /** Shows what is known of a payment that an earlier drawer, or an earlier run, has left behind. */
  adopt(payment: OpenPayment, finding: PaymentFinding): Observable<PaidPayment> {
    return defer(() => {
      // who has closed the drawer a moment ago gets back to the bank all the same
      if (payment.key !== this.shown()?.key) this.page = undefined;
      return this.settle(payment, finding);
    });
  }

  /** The subscriber may order the next payment. */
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
      // without the page nothing can be confirmed there, and the status says so
      catchError(() => of(undefined)),
      switchMap(() => this.check(payment)),
    );
  }

  /** The phone may end the app while the payer is at his bank. */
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

  /** A card that nobody has entered yet has paid nothing, whatever became of the order. */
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

/** The provider has no answer of the payer, whether he has given one or not. */
function isWaitedFor(finding: PaymentFinding): boolean {
  return finding.state === 'unanswered' || (finding.state === 'open' && finding.doubt === 'unanswered');
}

function isPaidOnPage({ purchaseType }: OpenPayment): boolean {
  return purchaseType === PaymentMethodType.NEW_WALLET;
}
