import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer, finalize, of, switchMap, tap, timeout } from 'rxjs';
import { mayHaveArrived, readFailure } from '../../core/common/failure-reader';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { markExplained } from '../../core/middleware/explained-failures';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PpmIssueId } from '../../eok/tables/ppm';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AutoPaymentModalType as Kind, AutoPaymentParam, AutoPaymentStatus } from '../tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { AutoPaymentChecksService, findOwnSetup } from './auto-payment-checks.service';
import { AutoPaymentDataService } from './auto-payment-data.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { AutoPaymentOrder, isSameRule, toOrder } from './auto-payment-order';
import { MissingWalletError, PhoneWalletService } from './phone-wallet.service';
import { WalletConsentService } from './wallet-consent.service';

type Stored = Partial<AutoPaymentParam>;

const REFUSED = 400;
/** A wallet that never answers must not keep all later orders waiting. */
const WALLET_PATIENCE = 5 * 60_000;

/** Orders changes of automatic top-ups, one at a time. What comes of them shows in the drawer that they began in. */
@Service()
export class AutoPaymentOrderService {
  private readonly api = inject(AutoPaymentApiService);
  private readonly checks = inject(AutoPaymentChecksService);
  private readonly consent = inject(WalletConsentService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly toaster = inject(ToasterService);
  private readonly wallet = inject(PhoneWalletService);
  private readonly wording = inject(WordingService);

  private isOrdering = false;
  /** Nobody knows whether this order has arrived. */
  private unanswered = '';

  create(isCardChecked: boolean, isResultShown: boolean): Observable<Stored | null> {
    return this.once(() =>
      this.store(this.prepareOrder(), this.drawer.visit, { isCardChecked, isResultShown }),
    );
  }

  delete(all: boolean): Observable<Stored> {
    return this.once(() => {
      this.drawer.setSpinnerVisibility(true);
      return this.api.deleteAutoPayment(all);
    }).pipe(tap({ error: (failure: unknown) => this.explain(failure) }));
  }

  /** The payer sees one hryvnia leave the wallet, once, which may be charged again and again from then on. */
  createFromWallet(): Observable<Stored | null> {
    return this.once(() => {
      const { visit } = this.drawer;
      const { paymentCard = this.wallet.card, amountValue = '' } = this.data;
      const { purchaseType } = paymentCard;
      const order = this.prepareOrder();
      const { setup, receiver } = order;
      const showNotSaved = (failure: unknown) => this.show(Kind.AUTO_PAYMENT_NOT_SAVED, visit, failure);
      return this.consent.recall().pipe(
        tap({ error: showNotSaved }),
        switchMap((known) =>
          known
            ? of(known)
            : this.askWallet(amountValue).pipe(
                switchMap((token) =>
                  this.consent.pay(token, purchaseType, receiver).pipe(tap({ error: showNotSaved })),
                ),
              ),
        ),
        switchMap((id) => {
          if (visit === this.drawer.visit) this.data.serviceCode = purchaseType;
          const paid = { ...order, setup: { ...setup, paymentMethod: { ...setup.paymentMethod, id } } };
          return this.store(paid, visit, { isCardChecked: true, isResultShown: true }).pipe(
            tap({ error: (failure: unknown) => !isRefused(failure) && showNotSaved(failure) }),
          );
        }),
      );
    });
  }

  /** Says that something went wrong, unless that was said already. */
  explain(failure: unknown): void {
    this.drawer.setSpinnerVisibility(false);
    this.errors.explain(failure, this.wording.getWording(LinkKey.PAYMENT_DEFAULT_ERROR).link);
  }

  /** What the wizard has come to; what is chosen from now on belongs to the next order. */
  private prepareOrder(): AutoPaymentOrder {
    return toOrder(this.data, this.consent.find(this.data.selectedAutoPaymentParam));
  }

  private store(
    order: AutoPaymentOrder,
    visit: number,
    { isCardChecked, isResultShown }: { isCardChecked: boolean; isResultShown: boolean },
  ): Observable<Stored | null> {
    this.drawer.setSpinnerVisibility(true);
    return this.api.getAutoPayment(false, order.receiver).pipe(
      switchMap((list) => {
        const params = list ?? [];
        const existing = order.selected
          ? params.find(({ id }) => id === order.selected?.param.id)
          : findOwnSetup(params, order.receiver);
        const paidBy = existing?.paymentMethod?.id;
        if (isCardChecked && paidBy !== undefined && paidBy !== order.setup.paymentMethod?.id) {
          // who has closed the drawer meanwhile cannot be asked, and hears that nothing was stored
          if (visit === this.drawer.visit) this.drawer.showConfirmation(Kind.NEW_PAYMENT_CARD);
          else this.errors.show(this.wording.getWording(LinkKey.AUTO_PAYMENT_NOT_SAVED).name);
          return of(null);
        }
        return this.send(order, existing).pipe(tap(() => this.showResult(visit, isResultShown)));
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
    const stored$ =
      existing && hasArrived
        ? of(existing)
        : this.api
            .createAutoPayment(order, existing)
            .pipe(
              tap({ error: (failure: unknown) => (this.unanswered = mayHaveArrived(failure) ? text : '') }),
            );
    return stored$.pipe(tap(() => this.consent.settle(order.setup.paymentMethod?.id)));
  }

  private askWallet(amount: string): Observable<string> {
    return this.wallet.confirm(amount, true).pipe(
      timeout({ first: WALLET_PATIENCE }),
      // who has closed the sheet of the wallet needs no explanation
      tap({ error: (failure: unknown) => failure instanceof MissingWalletError && this.explain(failure) }),
    );
  }

  private showResult(visit: number, isPageShown: boolean): void {
    if (visit === this.drawer.visit) {
      if (!isPageShown) return;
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
