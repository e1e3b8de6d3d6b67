import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, defer, finalize, map, of, switchMap, tap } from 'rxjs';
import { isOffline, readFailure } from '../../core/common/failure-reader';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { markExplained } from '../../core/middleware/explained-failures';
import { Order, OrderEnd } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusalService, beforeOrder } from '../../core/orders/refusal.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { PpmIssueId } from '../../diagnostics/tables/ppm';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import { errorCodeOf } from '../../payments/services/payment-feedback.service';
import { MissingWalletError, PhoneWalletService } from '../../payments/services/phone-wallet.service';
import { AutoPaymentModalType as Kind, AutoPaymentParam } from '../../payments/tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { AutoPaymentChecksService, findOwnSetup } from './auto-payment-checks.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { AutoPaymentOrder, RuleOrder, findEqual, itemOf, timeOf, toOrder } from './auto-payment-order';
import { WalletConsentService } from './wallet-consent.service';

type Stored = Partial<AutoPaymentParam>;

const REFUSED = 400;

/** Nobody knows yet what has become of the order, and the subscriber was told so. */
class UnknownOrderError extends Error {}

/** Orders changes of automatic top-ups, one at a time. What comes of them shows in the drawer that they began in. */
@Service()
export class AutoPaymentOrderService {
  private readonly api = inject(AutoPaymentApiService);
  private readonly checks = inject(AutoPaymentChecksService);
  private readonly consent = inject(WalletConsentService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly refusals = inject(RefusalService);
  private readonly translate = inject(TranslateService);
  private readonly wallet = inject(PhoneWalletService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  private isOrdering = false;

  create(isCardChecked: boolean, isResultShown: boolean): Observable<Stored | null> {
    return this.once(() => {
      const { visit } = this.drawer;
      return this.store(this.prepareOrder(), visit, { isCardChecked, isResultShown }).pipe(
        tap({ error: (failure: unknown) => this.tell(failure, visit, () => this.explain(failure)) }),
      );
    });
  }

  delete(all: boolean): Observable<Stored> {
    return this.once(() => {
      this.drawer.setSpinnerVisibility(true);
      const { visit } = this.drawer;
      // another rule may be looked at by the time that this one leaves
      const { selectedAutoPaymentParam: param, selectedAutoPaymentRule: rule, receiver } = this.data;
      const order = {
        ...this.toOrder(receiver, `${RuleOrder.REMOVE}/${rule?.id}`, 'removal'),
        isHarmless: true,
        send: () => this.api.deleteAutoPayment(all, param, rule).pipe(map(() => ({}))),
      };
      return this.ledger.place(order).pipe(map((end) => this.accept(order, end, visit)));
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
          known !== ''
            ? of(known)
            : this.askWallet(amountValue).pipe(
                switchMap((token) =>
                  this.consent.pay(token, purchaseType, receiver).pipe(tap({ error: showNotSaved })),
                ),
              ),
        ),
        switchMap((id) => {
          if (id === null) return of(null);
          if (visit === this.drawer.visit) this.data.serviceCode = purchaseType;
          const paid = { ...order, setup: { ...setup, paymentMethod: { ...setup.paymentMethod, id } } };
          return this.store(paid, visit, { isCardChecked: true, isResultShown: true }).pipe(
            // the hryvnia was paid all the same
            tap({ error: (failure: unknown) => this.tell(failure, visit, () => showNotSaved(failure)) }),
          );
        }),
      );
    });
  }

  /** Says that something went wrong, unless that was said already. */
  explain(failure: unknown): void {
    this.drawer.setSpinnerVisibility(false);
    if (!isOffline(failure)) return this.explainInGeneral(failure);
    this.words.explain(OrderKind.AUTO_PAYMENT, { state: 'refused', failure }).subscribe();
    markExplained(failure);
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
    return beforeOrder(this.api.getAutoPayment(false, order.receiver)).pipe(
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
        return this.place(order, existing).pipe(
          map(({ order, end }) => {
            // who has closed the drawer hears of it all the same, and is not led away from what he does now
            if (visit !== this.drawer.visit) {
              this.words.tell({ ...order, details: order }, end);
              return null;
            }
            const stored = this.accept(order, end, visit);
            if (isResultShown) this.showResult();
            return stored;
          }),
        );
      }),
    );
  }

  private place(
    order: AutoPaymentOrder,
    existing?: AutoPaymentParam,
  ): Observable<{ readonly order: Order; readonly end: OrderEnd }> {
    const { receiver, rule, selected, setup } = order;
    const subject = selected
      ? `${RuleOrder.CHANGE}/${selected.rule.id}`
      : `${RuleOrder.CREATE}/${timeOf(rule)}`;
    const placed: Order = {
      ...this.toOrder(receiver, subject, selected ? 'change' : 'creation'),
      item: itemOf(rule, setup.paymentMethod?.id),
      before: !!findEqual(existing?.rules ?? [], rule),
      isHarmless: !!selected,
      send: () =>
        this.api.createAutoPayment(order, existing).pipe(
          tap(() => this.consent.settle(setup.paymentMethod?.id)),
          map(() => ({})),
        ),
    };
    return this.ledger.place(placed).pipe(map((end) => ({ order: placed, end })));
  }

  private toOrder(number: string, subject: string, name: string): Omit<Order, 'send'> {
    return {
      kind: OrderKind.AUTO_PAYMENT,
      number,
      subject,
      name: this.translate.instant(`auto-payment.orders.${name}`) as string,
    };
  }

  /** Fails unless the rules have changed. */
  private accept(order: Order, end: OrderEnd, visit: number): Stored {
    if (end.state === 'accepted') return {};
    if (end.state === 'refused') throw end.failure;
    if (visit === this.drawer.visit) {
      this.drawer.setSpinnerVisibility(false);
      this.words.explain(OrderKind.AUTO_PAYMENT, end).subscribe();
    } else {
      // who has closed the drawer is busy with something else
      this.words.tell({ ...order, details: order }, end);
    }
    const unknown = new UnknownOrderError();
    markExplained(unknown);
    throw unknown;
  }

  private askWallet(amount: string): Observable<string> {
    return this.wallet.confirm(amount, true).pipe(
      // who has closed the sheet of the wallet needs no explanation
      tap({ error: (failure: unknown) => failure instanceof MissingWalletError && this.explain(failure) }),
    );
  }

  private showResult(): void {
    const isDayBefore = this.checks.packageInfo?.id === PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY;
    this.drawer.showConfirmation(isDayBefore ? Kind.PPM_ONE_DAY_BEFORE : Kind.ORDER_ACCEPTED, true);
  }

  /** What was refused has a page of its own, and what nobody knows was told. */
  private tell(failure: unknown, visit: number, tellRest: () => void): void {
    const isRefused = readFailure(failure).status === REFUSED && !this.refusals.isUnsent(failure);
    if (isRefused) this.show(Kind.RULES_LIMIT_DIRECT_DEBIT, visit, failure);
    else if (!(failure instanceof UnknownOrderError)) tellRest();
  }

  private explainInGeneral(failure: unknown): void {
    this.drawer.setSpinnerVisibility(false);
    const usual = this.wording.getWording(LinkKey.PAYMENT_DEFAULT_ERROR).link;
    this.errors.explain(failure, this.wording.findText(errorCodeOf(failure)) ?? usual);
  }

  /** The page explains the failure; without its drawer a toaster does. */
  private show(kind: Kind, visit: number, failure: unknown): void {
    if (visit !== this.drawer.visit) return this.explainInGeneral(failure);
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
