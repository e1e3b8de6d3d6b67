import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer, finalize, of, switchMap, tap } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { markExplained } from '../../core/middleware/explained-failures';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PpmIssueId } from '../../eok/tables/ppm';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AutoPaymentModalType as Kind, AutoPaymentParam, AutoPaymentStatus } from '../tables/auto-payment';
import { AutoPaymentApiService, WalletPaymentAnswer } from './auto-payment-api.service';
import { AutoPaymentChecksService, findOwnSetup } from './auto-payment-checks.service';
import { AutoPaymentDataService } from './auto-payment-data.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { AutoPaymentOrder, isSameRule } from './auto-payment-order';
import { PaymentService } from './payment.service';
import { MissingWalletError, PhoneWalletService } from './phone-wallet.service';
import { ProviderPageService } from './provider-page.service';

type Stored = Partial<AutoPaymentParam>;

const REFUSED = 400;

/** Orders changes of automatic top-ups, one at a time. What comes of them shows in the drawer that they began in. */
@Service()
export class AutoPaymentOrderService {
  private readonly api = inject(AutoPaymentApiService);
  private readonly checks = inject(AutoPaymentChecksService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly payments = inject(PaymentService);
  private readonly provider = inject(ProviderPageService);
  private readonly toaster = inject(ToasterService);
  private readonly wallet = inject(PhoneWalletService);
  private readonly wording = inject(WordingService);

  private isOrdering = false;
  /** Nobody knows whether this order has arrived. */
  private unanswered = '';

  create(isCardChecked: boolean, isResultShown: boolean): Observable<Stored | null> {
    return this.once(() => this.store(isCardChecked, isResultShown, this.drawer.visit));
  }

  delete(all: boolean): Observable<Stored> {
    return this.once(() => {
      this.drawer.setSpinnerVisibility(true);
      return this.api.deleteAutoPayment(all);
    }).pipe(tap({ error: (failure: unknown) => this.explain(failure) }));
  }

  /** The payer sees one hryvnia leave the wallet, which may be charged again and again from then on. */
  createFromWallet(): Observable<Stored | null> {
    return this.once(() => {
      const { visit } = this.drawer;
      const showNotSaved = (failure: unknown) => this.show(Kind.AUTO_PAYMENT_NOT_SAVED, visit, failure);
      return this.wallet.confirm(this.data.amountValue ?? '', true).pipe(
        // who has closed the sheet of the wallet needs no explanation
        tap({ error: (failure: unknown) => failure instanceof MissingWalletError && this.explain(failure) }),
        switchMap((token) => this.payFromWallet(token).pipe(tap({ error: showNotSaved }))),
        switchMap(() =>
          this.store(true, true, visit).pipe(
            tap({ error: (failure: unknown) => !isRefused(failure) && showNotSaved(failure) }),
          ),
        ),
      );
    });
  }

  /** Says that something went wrong, unless that was said already. */
  explain(failure: unknown): void {
    this.drawer.setSpinnerVisibility(false);
    this.errors.explain(failure, this.wording.getWording(LinkKey.PAYMENT_DEFAULT_ERROR).link);
  }

  private store(isCardChecked: boolean, isResultShown: boolean, visit: number): Observable<Stored | null> {
    this.drawer.setSpinnerVisibility(true);
    const { paymentCard } = this.data;
    const order = this.api.prepareOrder();
    return this.api.getAutoPayment().pipe(
      switchMap((list) => {
        const params = list ?? [];
        const existing = order.selected
          ? params.find(({ id }) => id === order.selected?.param.id)
          : findOwnSetup(params, order.receiver);
        const paidBy = existing?.paymentMethod?.id;
        if (isCardChecked && paidBy !== undefined && paymentCard && paidBy !== paymentCard.token) {
          // who has closed the drawer meanwhile is not asked any more
          if (visit === this.drawer.visit) this.drawer.showConfirmation(Kind.NEW_PAYMENT_CARD);
          return of(null);
        }
        return this.send(order, existing).pipe(tap(() => isResultShown && this.showResult(visit)));
      }),
      tap({
        error: (failure: unknown) =>
          isRefused(failure)
            ? this.show(Kind.RULES_LIMIT_DIRECT_DEBIT, visit, failure)
            : this.explain(failure),
      }),
    );
  }

  /** A new rule whose answer was lost is not ordered a second time when it has arrived. */
  private send(order: AutoPaymentOrder, existing: AutoPaymentParam | undefined): Observable<Stored> {
    const { receiver, rule, selected } = order;
    const text = selected ? '' : JSON.stringify([receiver, rule]);
    const isKnown = existing?.rules.some(
      (known) => known.status !== AutoPaymentStatus.REMOVED && isSameRule(known, rule),
    );
    const hasArrived = text !== '' && text === this.unanswered && isKnown;
    this.unanswered = '';
    if (existing && hasArrived) return of(existing);
    return this.api
      .createAutoPayment(existing, order)
      .pipe(tap({ error: (failure: unknown) => (this.unanswered = isAnswered(failure) ? '' : text) }));
  }

  private payFromWallet(token: string): Observable<unknown> {
    this.drawer.setSpinnerVisibility(true);
    const { paymentCard = this.wallet.card } = this.data;
    const { purchaseType } = paymentCard;
    return this.api.createAutoPaymentGPayApplePay(token).pipe(
      switchMap((answer): Observable<Pick<WalletPaymentAnswer, 'paymentMethod'>> => {
        const { pointOfInteraction, correlatorId: id = '' } = answer;
        if (!pointOfInteraction?.href) return of(answer);
        return this.provider
          .openProviderPage(pointOfInteraction.href)
          .pipe(switchMap(() => this.payments.getPaymentStatus({ id, purchaseType })));
      }),
      tap(({ paymentMethod }) => {
        if (!paymentMethod?.id) throw new Error('The wallet cannot be charged again');
        this.data.paymentCard = { ...paymentCard, token: paymentMethod.id };
        this.data.serviceCode = purchaseType;
      }),
    );
  }

  private showResult(visit: number): void {
    if (visit === this.drawer.visit) {
      const isDayBefore = this.checks.packageInfo?.id === PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY;
      return this.drawer.showConfirmation(isDayBefore ? Kind.PPM_ONE_DAY_BEFORE : Kind.ORDER_ACCEPTED, true);
    }
    // who has closed the drawer hears of it all the same, and is not led away from what he does now
    const content = this.wording.getWording(LinkKey.AUTO_PAYMENT_REQUEST_ACCEPTED).name;
    this.toaster.init({ type: ToasterType.SUCCESS, content, isAnimated: true });
  }

  /** The page explains the failure; without its drawer a toaster does. */
  private show(kind: Kind, visit: number, failure: unknown): void {
    if (visit !== this.drawer.visit) return this.explain(failure);
    this.drawer.setSpinnerVisibility(false);
    this.drawer.showConfirmation(kind);
    markExplained(failure);
  }

  /** One tap is one order. */
  private once<T>(work: () => Observable<T>): Observable<T> {
    return defer(() => {
      if (this.isOrdering) return EMPTY;
      this.isOrdering = true;
      return work().pipe(finalize(() => (this.isOrdering = false)));
    });
  }
}

function isRefused(failure: unknown): boolean {
  return readFailure(failure).status === REFUSED;
}

function isAnswered(failure: unknown): boolean {
  const { status } = readFailure(failure);
  return status >= 400 && status < 500;
}
