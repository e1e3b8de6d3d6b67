/*
 * Turns the choices made in the wizard into orders for the ledger and reports how they end. A
 * creation or change goes through store, which reads the stored setups afresh, may stop for a
 * question about the card, and then calls place; with a wallet, a recalled or newly paid consent
 * comes first. A removal goes straight to the ledger. In accept the ledger's end becomes a value
 * or an error. The drawer's visit, read at the start of an order, is compared again later: if it
 * differs, results go to a toaster instead of the drawer.
 */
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

/**
 * An accepted order yields an empty object, so callers can tell it from null but must not expect
 * any field in it.
 */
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

  /**
   * Shared by create, delete and createFromWallet through once, so a removal also blocks a
   * creation, even when the drawer has been closed meanwhile.
   */
  private isOrdering = false;

  /**
   * Emits null if the card question stopped the order or the drawer was closed before the end.
   * With isCardChecked false, a setup paid by another card is changed without the question. The
   * tap only reports a failure; the subscriber still receives it.
   */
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
      // copied, as another rule may be selected before this one is sent
      const { selectedAutoPaymentParam: param, selectedAutoPaymentRule: rule, receiver } = this.data;
      // The follower splits the subject at its slashes: for "remove/7" it looks for a rule with id
      // 7 and takes the removal as done once none is left that is not marked REMOVED.
      const order = {
        ...this.toOrder(receiver, `${RuleOrder.REMOVE}/${rule?.id}`, 'removal'),
        isHarmless: true,
        send: () => this.api.deleteAutoPayment(all, param, rule).pipe(map(() => ({}))),
      };
      return this.ledger.place(order).pipe(map((end) => this.accept(order, end, visit)));
    }).pipe(tap({ error: (failure: unknown) => this.explain(failure) }));
  }

  /** Stores the rule with a wallet. The payer first agrees to charges by one payment of one hryvnia. */
  createFromWallet(): Observable<Stored | null> {
    return this.once(() => {
      const { visit } = this.drawer;
      const { paymentCard = this.wallet.card, amountValue = '' } = this.data;
      const { purchaseType } = paymentCard;
      // Taken before the wallet opens, so that choices made during the payment cannot change what
      // is stored afterwards.
      const order = this.prepareOrder();
      const { setup, receiver } = order;
      // Attached to recall and pay separately, not to the whole chain: askWallet and store report
      // their own failures, which would otherwise be told twice.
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
          // Null, whether recalled or returned by the payment, ends the flow before store, so no
          // rule is sent.
          if (id === null) return of(null);
          if (visit === this.drawer.visit) this.data.serviceCode = purchaseType;
          // The id of the consent replaces the one chosen by toOrder. The card check, the item of
          // the order and settle all read it from here.
          const paid = { ...order, setup: { ...setup, paymentMethod: { ...setup.paymentMethod, id } } };
          return this.store(paid, visit, { isCardChecked: true, isResultShown: true }).pipe(
            // the message also says that the hryvnia was paid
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

  /** A copy of what was chosen, as later choices belong to the next order. */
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
        // A change looks up its setup by id in the fresh list, as the selected copy may be
        // outdated. If none is found, existing stays undefined and the card question is skipped.
        const existing = order.selected
          ? params.find(({ id }) => id === order.selected?.param.id)
          : findOwnSetup(params, order.receiver);
        const paidBy = existing?.paymentMethod?.id;
        // For example, a setup stored with "a" and ordered with "b" stops here with null, before
        // anything reaches the ledger. A setup without a payment method has nothing to compare and
        // goes on.
        if (isCardChecked && paidBy !== undefined && paidBy !== order.setup.paymentMethod?.id) {
          // the question needs the drawer; if it was closed, a toaster says that nothing was stored
          if (visit === this.drawer.visit) this.drawer.showConfirmation(Kind.NEW_PAYMENT_CARD);
          else this.errors.show(this.wording.getWording(LinkKey.AUTO_PAYMENT_NOT_SAVED).name);
          return of(null);
        }
        return this.place(order, existing).pipe(
          map(({ order, end }) => {
            // if the drawer was closed, a toaster tells the result, and no page opens
            if (visit !== this.drawer.visit) {
              this.words.tell({ ...order, details: order }, end);
              return null;
            }
            // Throws unless the end is accepted, so the result page below cannot appear for a
            // refused or unknown order.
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
    // The time of a rule contains a slash itself: day 15 gives "create/<signature>/15". The
    // follower therefore joins everything after the first slash again before comparing.
    const subject = selected
      ? `${RuleOrder.CHANGE}/${selected.rule.id}`
      : `${RuleOrder.CREATE}/${timeOf(rule)}`;
    // The follower finds the outcome of the order by these details. With day 15, amount 100 and
    // method "c1", item is "<signature>/15/100/c1". For a creation, before tells it that an equal
    // rule was already stored, so that finding the rule again proves nothing; it must then also
    // match the payment and not be inactive.
    const placed: Order = {
      ...this.toOrder(receiver, subject, selected ? 'change' : 'creation'),
      item: itemOf(rule, setup.paymentMethod?.id),
      before: !!findEqual(existing?.rules ?? [], rule),
      isHarmless: !!selected,
      // The consent is settled only after the request has succeeded; a failed one leaves settle
      // uncalled.
      send: () =>
        this.api.createAutoPayment(order, existing).pipe(
          tap(() => this.consent.settle(setup.paymentMethod?.id)),
          map(() => ({})),
        ),
    };
    return this.ledger.place(placed).pipe(map((end) => ({ order: placed, end })));
  }

  /**
   * Builds the ledger's order, unlike the imported function of the same name, which copies the
   * wizard's choices. The translation keys are put together here, so "removal", "change" and
   * "creation" must exist under auto-payment.orders.
   */
  private toOrder(number: string, subject: string, name: string): Omit<Order, 'send'> {
    return {
      kind: OrderKind.AUTO_PAYMENT,
      number,
      subject,
      name: this.translate.instant(`auto-payment.orders.${name}`) as string,
    };
  }

  /** Fails unless the order was accepted. */
  private accept(order: Order, end: OrderEnd, visit: number): Stored {
    if (end.state === 'accepted') return {};
    // Thrown unchanged, as tell reads the status from it and explain checks whether it came from
    // being offline.
    if (end.state === 'refused') throw end.failure;
    // In store the visit was compared just before, so the toaster branch serves delete.
    if (visit === this.drawer.visit) {
      this.drawer.setSpinnerVisibility(false);
      this.words.explain(OrderKind.AUTO_PAYMENT, end).subscribe();
    } else {
      // the drawer was closed, so a toaster tells the result
      this.words.tell({ ...order, details: order }, end);
    }
    // Reported above already; the mark and the class keep explain and tell from reporting it a
    // second time.
    const unknown = new UnknownOrderError();
    markExplained(unknown);
    throw unknown;
  }

  private askWallet(amount: string): Observable<string> {
    return this.wallet.confirm(amount, true).pipe(
      // closing the wallet's sheet is no error
      tap({ error: (failure: unknown) => failure instanceof MissingWalletError && this.explain(failure) }),
    );
  }

  private showResult(): void {
    const isDayBefore = this.checks.packageInfo?.id === PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY;
    this.drawer.showConfirmation(isDayBefore ? Kind.PPM_ONE_DAY_BEFORE : Kind.ORDER_ACCEPTED, true);
  }

  /**
   * Explains a failure. A refusal has a page of its own; an order without a known end was explained already.
   */
  private tell(failure: unknown, visit: number, tellRest: () => void): void {
    // A 400 that isUnsent does not claim gets the page about the rules limit. A 500, for example,
    // goes to tellRest, which differs between create and createFromWallet.
    const isRefused = readFailure(failure).status === REFUSED && !this.refusals.isUnsent(failure);
    if (isRefused) this.show(Kind.RULES_LIMIT_DIRECT_DEBIT, visit, failure);
    else if (!(failure instanceof UnknownOrderError)) tellRest();
  }

  private explainInGeneral(failure: unknown): void {
    this.drawer.setSpinnerVisibility(false);
    const usual = this.wording.getWording(LinkKey.PAYMENT_DEFAULT_ERROR).link;
    // A text found for the failure's own code wins over the usual one.
    this.errors.explain(failure, this.wording.findText(errorCodeOf(failure)) ?? usual);
  }

  /** Explains the failure on a page of the drawer or, if that was closed, in a toaster. */
  private show(kind: Kind, visit: number, failure: unknown): void {
    if (visit !== this.drawer.visit) return this.explainInGeneral(failure);
    this.drawer.setSpinnerVisibility(false);
    this.drawer.showConfirmation(kind);
    markExplained(failure);
  }

  /** Ignores the tap if another order is under way. */
  private once<T>(work: () => Observable<T>): Observable<T> {
    // Deferred, so the flag is checked on subscription and not when the observable is built. An
    // ignored tap completes without a value, which AutoPaymentWorkService turns into an
    // EmptyError. The flag falls on completion, failure or unsubscribing.
    return defer(() => {
      if (this.isOrdering) return EMPTY;
      this.isOrdering = true;
      return work().pipe(finalize(() => (this.isOrdering = false)));
    });
  }
}
