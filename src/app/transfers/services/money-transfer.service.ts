/*
 * Leads a transfer from the choice of the receiver to the card that tells its outcome. Receiver
 * and amount are read from the shared data service and copied for each request. A start or a
 * resend goes through begin, which may fail without harm; a real code goes through letGo and the
 * ledger, because money may move even if the answer is lost. Both ways end in a boolean for the
 * caller, after the outcome was put into the result signal and its page shown, or a failure
 * explained. Closing the drawer ends the listening, not an order that the ledger already holds.
 */
import { Service, inject, signal } from '@angular/core';
import {
  AsyncSubject,
  EMPTY,
  Observable,
  catchError,
  defer,
  finalize,
  map,
  of,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { readFailure } from '../../core/common/failure-reader';
import { getFormatPhone } from '../../core/common/phone-number';
import { fillHtml } from '../../core/common/placeholders';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { Order, OrderEnd } from '../../core/orders/order';
import { OrderFollowUpService } from '../../core/orders/order-follow-up.service';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { RefusalService, RefusedError } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { PaymentFeedback } from '../../core/tables/payment';
import { SettingKey } from '../../core/tables/setting-key';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { TopUpMoneyService } from '../../payments/services/top-up-money.service';
import { PhoneDirectoryConfig, PhoneDirectoryInitializer } from '../../shell/phone-directory/phone-directory';
import { PhoneDirectoryPresentationService } from '../../shell/phone-directory/phone-directory-presentation.service';
import { MoneyTransferPage } from '../tables/money-transfer';
import { MoneyTransferApiService, isTransferCode } from './money-transfer-api.service';
import { commissionOf } from './money-transfer-commission';
import { MoneyTransferDataService, OrderedTransfer } from './money-transfer-data.service';
import { MoneyTransferDrawerService } from './money-transfer-drawer.service';
import { MoneyTransferFeedbackService } from './money-transfer-feedback.service';
import { MoneyBefore } from './money-transfer-follower.service';

/** Milliseconds that one drawer takes to close, before the next one opens. */
const OPENING_DELAY = 200;
/**
 * "0671112244" passes; a number with a country code or without the leading 0 does not.
 */
const LOCAL_NUMBER = /^0\d{9}$/;

/** Takes a transfer of balance from the choice of a number to its outcome. */
@Service()
export class MoneyTransferService {
  private readonly api = inject(MoneyTransferApiService);
  private readonly asked = inject(AskedNumberService);
  private readonly balances = inject(BalanceService);
  private readonly catalog = inject(CatalogService);
  private readonly data = inject(MoneyTransferDataService);
  private readonly directory = inject(PhoneDirectoryPresentationService);
  private readonly drawer = inject(MoneyTransferDrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly feedback = inject(MoneyTransferFeedbackService);
  private readonly followUp = inject(OrderFollowUpService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly money = inject(TopUpMoneyService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly refusals = inject(RefusalService);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);

  /**
   * Set before a request starts and cleared in finalize, so an answer, a failure and a closed
   * drawer free it alike.
   */
  private readonly isSending = signal(false);
  /** A request is on its way. Until it is answered, no other one is sent. */
  readonly isBusy = this.isSending.asReadonly();
  /** What the last page of the drawer says. */
  readonly result = signal<PaymentFeedback | null>(null);

  /**
   * Tells the waiting initPhoneDirectory that the drawer was closed in order to choose another
   * number.
   */
  private isNumberChanging = false;

  /** Answers when the drawer of the transfer has closed, or undefined if no number was chosen. */
  initPhoneDirectory(addon?: AddonItem): Observable<DrawerDismissResult | undefined> {
    return defer(() => {
      // only the owner can send money: nothing opens if another number was taken into use meanwhile
      if (!this.asked.isOnView(this.owner)) return EMPTY;
      // A newly chosen number gets its full count of starts again.
      this.data.requestCount = 0;
      // Changing the number calls this method again without an add-on, so the one from the first
      // call has to stay.
      if (addon) this.data.addon = addon;
      return this.directory.init(this.directoryConfig);
    }).pipe(
      switchMap(({ data: number }) => {
        if (!number) return of(undefined);
        if (!LOCAL_NUMBER.test(number)) return this.refuseNumber(number);
        this.data.account = number;
        return timer(OPENING_DELAY).pipe(
          switchMap(() => this.drawer.navigateForward(MoneyTransferPage.AMOUNT)),
        );
      }),
      switchMap((result) => {
        if (!this.isNumberChanging) return of(result);
        // Cleared before starting over, or closing the next drawer would open the directory once
        // more.
        this.isNumberChanging = false;
        return timer(OPENING_DELAY).pipe(switchMap(() => this.initPhoneDirectory()));
      }),
    );
  }

  changeNumber(): void {
    // Has to come before the dismissal: closing lets initPhoneDirectory go on, and it reads the
    // flag then.
    this.isNumberChanging = true;
    this.drawer.dismissMoneyTransfer();
  }

  /** The balance from which the money is taken. */
  getBalance(): Observable<number | undefined> {
    return defer(() => (this.data.addon ? this.balances.getBalanceInfo(this.data.addon) : of(undefined)));
  }

  /**
   * Sends the next request of the transfer and shows what follows. Answers true if the operator has answered;
   * a failure was shown already. A code that was sent runs to its end even if the drawer is closed.
   */
  sendRequest(code?: string): Observable<boolean> {
    // Completes without a value, so a caller's handler does not run and a double tap changes
    // nothing.
    if (this.isSending()) return EMPTY;
    this.isSending.set(true);
    this.data.isAccepted = false;
    const { account, amount } = this.data;
    // A copy, because the shared data may describe another transfer by the time the answer comes.
    const transfer = { account, amount };
    // Keeps the last value and hands it over on completion. The request starts with the call
    // itself, whether or not the caller subscribes; if the drawer closes before an answer, the
    // subject completes without a value.
    const answered = new AsyncSubject<boolean>();
    // "RESEND" is passed as a code too but moves no money, so it takes the same way as a start.
    (isTransferCode(code) ? this.letGo(transfer, code) : this.begin(transfer, code))
      .pipe(
        takeUntil(this.drawer.closed$),
        finalize(() => this.isSending.set(false)),
      )
      .subscribe(answered);
    return answered;
  }

  explain(failure: unknown): void {
    this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }

  private get owner(): string {
    return this.session.getParentSession() ?? '';
  }

  private get directoryConfig(): PhoneDirectoryConfig {
    const textOf = (key: LinkKey) => this.wording.getWording(key).link;
    return {
      title: 'tabs.menu.numbers-subtitle',
      searchBarPlaceholder: textOf(LinkKey.FRIENDS_RECOMMENDATION_SEARCH),
      isCurrentSessionInPhones: false,
      isPhonesGroupExist: this.catalog.isFeatureAvailable(
        SettingKey.FRIENDS_RECOMMENDATION_IS_MY_NUMBERS_EXIST,
      ),
      submitButtonText: 'buttons.choose',
      emptyPageConfig: {
        icon: 'contacts_hi_light',
        chooseNumberText: textOf(LinkKey.SELECTED_NUMBER_NOT_FOUND),
        notFullNumberEnteredText: textOf(LinkKey.SELECTED_NUMBER_NOT_FULL),
        notFoundNumberText: textOf(LinkKey.SELECTED_NUMBER_SUBSCRIBER_NOT_FOUND),
      },
      initializer: { type: PhoneDirectoryInitializer.MONEY_TRANSFER },
    };
  }

  /** Refuses foreign numbers of the phone book: their last digits would be somebody else's number. */
  private refuseNumber(number: string): Observable<undefined> {
    const { link } = this.wording.getWording(LinkKey.SELECTED_NUMBER_SUBSCRIBER_NOT_FOUND);
    this.errors.show(fillHtml(link, { number }));
    return of(undefined);
  }

  /** Starts the transfer, or asks for another code. No money moves yet, so this can be repeated. */
  private begin(transfer: OrderedTransfer, code?: string): Observable<boolean> {
    const order = this.toOrder(transfer, code);
    // A start first lets the ledger look into an earlier transfer whose outcome is still open. If
    // that gives an end, its card is shown and no new command leaves. A resend belongs to the
    // transfer already started and skips this.
    return (code ? of(null) : this.ledger.makeWay(order)).pipe(
      switchMap((end) => {
        if (end) return of(this.show(transfer, end));
        return order.send().pipe(
          map((answer) => {
            // No answer means that the command was not sent. Throwing takes it to the same
            // catchError as a failed request, so it is explained and answers false.
            if (!answer) throw new RefusedError('The transfer was not sent');
            // Has to be set before the OTP page opens, which reads it once to work out the waiting
            // time.
            this.data.codeSentAt = Date.now();
            // A resend ends here: the OTP page is open already, and another SMS does not count as
            // another start.
            if (code) return true;
            this.data.requestCount++;
            // navigateForward does nothing until it is subscribed to.
            this.drawer.navigateForward(MoneyTransferPage.OTP).subscribe();
            return true;
          }),
          catchError((failure: unknown) => of(this.refuse(failure))),
        );
      }),
    );
  }

  private letGo(transfer: OrderedTransfer, code?: string): Observable<boolean> {
    // Needs no catchError for a failed send: a lost answer comes back from the ledger as an end
    // that is not known, a refusal as one that carries its failure.
    return this.ledger.place(this.toOrder(transfer, code)).pipe(map((end) => this.show(transfer, end)));
  }

  private toOrder(transfer: OrderedTransfer, code?: string): Order {
    const { account, amount } = transfer;
    const ranges = String(this.catalog.settings()[SettingKey.MONEY_TRANSFER_COMMISSION] ?? '');
    // The follower compares later balances with these figures. For 1000 at 1.5% the cost is 1015,
    // and a balance that fell by 1000 to 1015 proves the transfer. If the balance is undefined, it
    // can prove nothing.
    const before: MoneyBefore = {
      balance: this.money.isActive(this.owner) ? this.money.settled : undefined,
      cost: amount + commissionOf(amount, ranges),
    };
    // watch finds the open order again by kind, number and subject, so the account has to be
    // formatted in the same way there.
    return {
      kind: OrderKind.TRANSFER,
      number: this.owner,
      subject: getFormatPhone(account),
      name: this.feedback.nameOf(transfer),
      item: String(amount),
      amount,
      price: before.cost,
      before,
      // Building the order sends nothing; begin or the ledger decides when this is called.
      send: () => this.api.sendRequest(transfer, code),
    };
  }

  private show(transfer: OrderedTransfer, end: OrderEnd): boolean {
    this.data.isAccepted = end.state === 'accepted';
    switch (end.state) {
      case 'accepted':
        return this.showCard(this.feedback.success(transfer));
      case 'refused':
        return this.refuse(end.failure);
      case 'not-known':
        this.showCard(this.feedback.unknown(transfer));
        // Comes after the card is shown, because watch takes the card then in result as the one it
        // may complete.
        this.watch(transfer);
        return true;
      // No card and no page follow, yet the answer is true, so the caller does not take it for a
      // failure.
      case 'withdrawn':
        return true;
    }
  }

  /** Shows the operator's reason on the last page. After any other failure the same page stays in use. */
  private refuse(failure: unknown): boolean {
    const { status, text } = readFailure(failure);
    // A 400 counts as the operator's answer unless the failure is known as unsent. It answers true
    // although the transfer was refused, because the card tells the reason.
    if (status === 400 && !this.refusals.isUnsent(failure)) return this.showCard(this.feedback.refusal(text));
    this.explain(failure);
    return false;
  }

  /** Adds the balance and the outcome to the card while it is open. */
  private watch(transfer: OrderedTransfer): void {
    const card = this.result();
    const order = this.openOrders.find(OrderKind.TRANSFER, this.owner, getFormatPhone(transfer.account));
    // Without an open order there is nothing to follow, and the card stays as it is apart from the
    // balance.
    const end$ = order ? this.followUp.watch(order) : EMPTY;
    // An end that comes after the drawer has closed must not change the card or page of the next
    // transfer.
    end$.pipe(takeUntil(this.drawer.closed$)).subscribe((end) => this.show(transfer, end));
    this.balances
      .getBalanceAmount(this.owner)
      .pipe(catchError(() => of(null)))
      .subscribe((balance) => {
        // The outcome may arrive before the balance and replace the card. The comparison by
        // identity keeps the late balance from putting the unknown card back over it.
        if (balance && this.result() === card) this.result.set(this.feedback.unknown(transfer, balance.mma));
      });
  }

  private showCard(card: PaymentFeedback): true {
    // The card is set before the page changes, so the last page does not open with the card of an
    // earlier transfer.
    this.result.set(card);
    this.drawer.navigateForward(MoneyTransferPage.CONFIRMATION).subscribe();
    return true;
  }
}
