import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import {
  EMPTY,
  Observable,
  catchError,
  concat,
  defaultIfEmpty,
  defer,
  filter,
  finalize,
  last,
  lastValueFrom,
  map,
  of,
  switchMap,
  tap,
  timeout,
} from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { RefillService } from '../../core/account/refill.service';
import { TopUpWorksService } from '../../core/account/top-up-works.service';
import { getFormatPhone } from '../../core/common/phone-number';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { toAddress } from '../../core/middleware/address';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { PaymentStatus } from '../../core/tables/payment';
import { ConnectionInitializer } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { ThemeService } from '../../device/appearance/theme.service';
import { BrowserService } from '../../device/browser.service';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { askToPayAgain } from '../../payments/services/ask-to-pay-again';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationPaymentsService } from './migration-payments.service';
import { MigrationProgress, MigrationProgressService } from './migration-progress.service';

const { REFILL } = PrpToPopMigrationStep;
/** Milliseconds for which the payment waits for the checks before it. */
const PATIENCE = 8000;

/** The first payment into the account of the new contract: with it the contract begins. */
@Service()
export class MigrationTopUpService {
  private readonly browser = inject(BrowserService);
  private readonly catalog = inject(CatalogService);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly errors = inject(ErrorToasterService);
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly navigation = inject(NavController);
  private readonly payments = inject(MigrationPaymentsService);
  private readonly progress = inject(MigrationProgressService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly theme = inject(ThemeService);
  private readonly wording = inject(WordingService);
  private readonly works = inject(TopUpWorksService);

  constructor() {
    this.browser.browserCloseSubject$
      .pipe(
        filter(() => this.isAwaited && this.isPaidOnWeb),
        switchMap(() => this.checkPayment()),
      )
      .subscribe();
  }

  /** Finds out whether the account was paid already, or the order has ended: then no money is asked for. */
  checkPayment(): Observable<unknown> {
    return concat(
      this.payments.look(),
      defer(() => (this.isAwaited ? this.checkOrder() : EMPTY)),
    ).pipe(
      timeout(PATIENCE),
      catchError(() => EMPTY),
    );
  }

  /** Opens the payment. Ends when it is closed or on its way. */
  pay(): Observable<unknown> {
    if (this.works.isOn) return this.works.explain();
    // the page may have been open for long, and the account may be paid, or the order ended
    return this.checkPayment().pipe(
      defaultIfEmpty(null),
      last(),
      switchMap(() => this.isPaymentWanted()),
      switchMap((isWanted) => (isWanted ? this.open() : EMPTY)),
    );
  }

  /**
   * Called by the link that leads back from the payment page. Anybody can open it, so it counts only while a
   * payment is awaited, and the operator decides in the end.
   */
  async follow(query: string): Promise<void> {
    // the link may have started the app, and the settings load later
    await lastValueFrom(this.catalog.whenLoaded());
    const { info } = this.memory;
    const isAwaited = info?.step === REFILL && info.flowData.orderId && info.flowData.isPageOpened;
    if (!this.isPaidOnWeb || !isAwaited) return;
    const status = new URLSearchParams(query).get('status');
    const isRefused = status === PaymentStatus.FAILURE;
    // `restore` sets a reminder to pay, which is wrong for an account that is paid
    if (status === PaymentStatus.SUCCESS) this.flow.believe(info.flowData);
    else this.flow.restore({ ...info.flowData, isPageOpened: !isRefused }, REFILL);
    if (isRefused) this.errors.show(this.wording.getWording(LinkKey.PAYMENT_DEFAULT_ERROR).link);
    await this.navigation.navigateRoot(Routes.connections.pages.prpToPopMigration.url);
    this.browser.close().subscribe({ error: () => undefined });
  }

  private isPaymentWanted(): Observable<boolean> {
    if (!this.isAwaited) return of(false);
    return this.flow.data().isPageOpened ? askToPayAgain(this.questions) : of(true);
  }

  private open(): Observable<unknown> {
    return this.isPaidOnWeb && this.page ? this.payOnWeb() : this.payInApp();
  }

  private payInApp(): Observable<unknown> {
    return defer(() => {
      this.refill.setTopUpState({ cost: this.flow.data().planCost ?? 0, isOpenTopUp: false });
      return this.drawers.initRefill({
        isDismissible: false,
        isAdaptiveHeightAvailable: false,
        bindings: {
          initializer: TopUpInitializer.MIGRATION,
          accountNumber: this.account,
          isStillDue: () => this.checkOrder().pipe(map(() => this.isAwaited)),
        },
      });
    }).pipe(
      finalize(() => this.refill.clearTopUpValue()),
      switchMap(() => this.checkPayment()),
    );
  }

  private payOnWeb(): Observable<unknown> {
    // stored before the page opens, as the phone may then end the app
    this.flow.setStep(REFILL, { isPageOpened: true });
    return this.browser.openBrowser(this.pageAddress).pipe(
      catchError(() => of(null)),
      switchMap((isOpen) => {
        if (isOpen) return of(true);
        this.flow.setStep(REFILL, { isPageOpened: false });
        return this.payInApp();
      }),
    );
  }

  private checkOrder(): Observable<unknown> {
    return this.progress.ask(this.flow.data().orderId).pipe(
      tap((progress) => {
        if (!this.isAwaited) return;
        if (progress === MigrationProgress.DONE) this.flow.finish();
        if (progress === MigrationProgress.FAILED) this.flow.lose();
      }),
    );
  }

  private get isAwaited(): boolean {
    return this.flow.step() === REFILL;
  }

  private get isPaidOnWeb(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.PRP_TO_POP_MIGRATION_IS_EASY_PAY_TOP_UP_ENABLED);
  }

  private get account(): string {
    return this.flow.data().accountNumber ?? '';
  }

  /** The address of the payment page, which only the operator's wordings hold. */
  private get page(): string {
    return this.wording.getWording(LinkKey.PRP_TO_POP_MIGRATION_TOP_UP_URL).link;
  }

  private get pageAddress(): string {
    return toAddress(this.page, {
      account: this.account,
      amount: this.flow.data().planCost ?? 0,
      parent: getFormatPhone(this.session.getParentSession(), true),
      isDarkTheme: this.theme.isDarkTheme,
      processType: ConnectionInitializer.PRP_TO_POP_MIGRATION,
    });
  }
}
