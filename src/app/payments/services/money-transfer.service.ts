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
  timer,
} from 'rxjs';
import { AddonItem } from '../../addons/tables/addon-item';
import { BalanceService } from '../../core/account/balance.service';
import { readFailure } from '../../core/common/failure-reader';
import { fillHtml } from '../../core/common/placeholders';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { NO_ANSWER } from '../../core/middleware/http.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { NetworkService } from '../../device/network.service';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PhoneDirectoryConfig, PhoneDirectoryInitializer } from '../../shell/phone-directory/phone-directory';
import { PhoneDirectoryPresentationService } from '../../shell/phone-directory/phone-directory-presentation.service';
import { MoneyTransferAction, MoneyTransferPage } from '../tables/money-transfer';
import { PaymentFeedback } from '../tables/payment';
import { MoneyTransferApiService } from './money-transfer-api.service';
import { MoneyTransferDataService } from './money-transfer-data.service';
import { MoneyTransferDrawerService } from './money-transfer-drawer.service';
import { MoneyTransferFeedbackService, OrderedTransfer } from './money-transfer-feedback.service';
import { TopUpMoneyService } from './top-up-money.service';

/** Lets one drawer sink before the next one rises. */
const OPENING_DELAY = 200;
const LOCAL_NUMBER = /^0\d{9}$/;

interface Command extends OrderedTransfer {
  readonly code?: string;
  /** It lets the money go. */
  readonly isOrder: boolean;
  /** The phone had a connection by then. */
  readonly isOnline: boolean;
  /** Where it was given. */
  readonly drawer: DrawerRef | null;
}

/** Takes a transfer of balance from the choice of a number to its outcome. */
@Service()
export class MoneyTransferService {
  private readonly api = inject(MoneyTransferApiService);
  private readonly balances = inject(BalanceService);
  private readonly catalog = inject(CatalogService);
  private readonly data = inject(MoneyTransferDataService);
  private readonly directory = inject(PhoneDirectoryPresentationService);
  private readonly drawer = inject(MoneyTransferDrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly feedback = inject(MoneyTransferFeedbackService);
  private readonly money = inject(TopUpMoneyService);
  private readonly network = inject(NetworkService);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  private readonly isSending = signal(false);
  /** A request has no answer yet; no other one leaves before. */
  readonly isBusy = this.isSending.asReadonly();
  /** What the last page tells. */
  readonly result = signal<PaymentFeedback | null>(null);

  private isNumberChanging = false;

  /** Answers once the drawer of the transfer is closed; with nothing when no number was chosen. */
  initPhoneDirectory(addon?: AddonItem): Observable<DrawerDismissResult | undefined> {
    return defer(() => {
      this.data.requestCount = 0;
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
        this.isNumberChanging = false;
        return timer(OPENING_DELAY).pipe(switchMap(() => this.initPhoneDirectory()));
      }),
    );
  }

  changeNumber(): void {
    this.isNumberChanging = true;
    this.drawer.dismissMoneyTransfer();
  }

  /** The money that the transfer can take from. */
  getBalance(): Observable<number | undefined> {
    return defer(() => (this.data.addon ? this.balances.getBalanceInfo(this.data.addon) : of(undefined)));
  }

  /**
   * Sends the next command and shows what follows from it; runs to its end, whoever listens, and alone. Answers whether
   * the operator did: a failure was explained.
   */
  sendRequest(code?: string): Observable<boolean> {
    if (this.isSending()) return EMPTY;
    this.isSending.set(true);
    const { account, amount } = this.data;
    const isOrder = !!code && code !== MoneyTransferAction.RESEND;
    const { isNetworkConnected: isOnline } = this.network;
    const command: Command = { code, isOrder, isOnline, account, amount, drawer: this.drawer.current };
    // whoever opens the app anew in the middle must not see the money where it was
    if (isOrder) this.money.outdateFigures(this.owner);

    const answered = new AsyncSubject<boolean>();
    this.api
      .sendRequest(code)
      .pipe(
        map(() => this.follow(command)),
        catchError((failure: unknown) => of(this.lose(command, failure))),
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

  /** A foreign number of the phone book would be read as another one. */
  private refuseNumber(number: string): Observable<undefined> {
    const { link } = this.wording.getWording(LinkKey.SELECTED_NUMBER_SUBSCRIBER_NOT_FOUND);
    this.errors.show(fillHtml(link, { number }));
    return of(undefined);
  }

  /** The operator has answered. */
  private follow(command: Command): true {
    if (this.data.error) this.tell(command, this.feedback.refusal());
    else if (command.isOrder) {
      this.tell(command, this.feedback.success(command));
      this.refreshFigures(command);
    } else if (!command.code) {
      this.data.requestCount++;
      if (this.isShown(command)) this.drawer.navigateForward(MoneyTransferPage.OTP).subscribe();
    }
    return true;
  }

  /** Nobody knows what has become of a code that has left; every other command can be given again. */
  private lose(command: Command, failure: unknown): boolean {
    if (!command.isOrder || hasMovedNothing(failure, command.isOnline)) {
      this.explain(failure);
      return false;
    }
    const card = this.feedback.unknown(command);
    this.tell(command, card);
    // the money may go only now: whoever looks again must not see these figures
    this.refreshFigures(command, (number) => this.money.outdateFigures(number));
    this.balances
      .getBalanceAmount(this.owner)
      .pipe(catchError(() => of(null)))
      .subscribe((balance) => {
        if (balance && this.result() === card) this.result.set(this.feedback.unknown(command, balance.mma));
      });
    return true;
  }

  /** Who has closed the drawer meanwhile hears of the money all the same. */
  private tell(command: Command, card: PaymentFeedback): void {
    if (this.isShown(command)) {
      this.result.set(card);
      this.drawer.navigateForward(MoneyTransferPage.CONFIRMATION).subscribe();
    } else if (command.isOrder) {
      const type = this.data.response === null ? ToasterType.ERROR : ToasterType.SUCCESS;
      this.toaster.init({ type, content: card.description, isAnimated: true });
    }
  }

  private isShown({ drawer }: Command): boolean {
    return drawer !== null && drawer === this.drawer.current;
  }

  private refreshFigures(
    { account }: OrderedTransfer,
    andThen: (number: string) => void = () => undefined,
  ): void {
    for (const number of [this.owner, account]) {
      this.money.refreshFigures(number).subscribe({ next: () => andThen(number), error: () => undefined });
    }
  }
}

function hasMovedNothing(failure: unknown, wasOnline: boolean): boolean {
  const { status } = readFailure(failure);
  return (status >= 400 && status < 500) || (status === NO_ANSWER && !wasOnline);
}
