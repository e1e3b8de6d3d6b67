/*
 * Follows the payment into the new account until the migration can finish. Payments naming this
 * account are stored in the flow data, and a later read that reports success finishes the flow.
 * Checking runs after the payment drawer answers or the browser closes, and asks the order too if
 * the payments settled nothing. A return link is a further way to the end. All of these depend on
 * the flow, or for the link the remembered info, standing at REFILL.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import {
  EMPTY,
  Observable,
  catchError,
  concat,
  defer,
  filter,
  finalize,
  map,
  switchMap,
  timeout,
} from 'rxjs';
import { RefillService } from '../../core/account/refill.service';
import { toAddress } from '../../core/middleware/address';
import { getFormatPhone } from '../../core/common/phone-number';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { ThemeService } from '../../device/appearance/theme.service';
import { BrowserService } from '../../device/browser.service';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { PaymentService } from '../../payments/services/payment.service';
import { PaymentWatchService } from '../../payments/services/payment-watch.service';
import { PaymentStatus } from '../../payments/tables/payment';
import { ConnectionInitializer, OrderState } from '../../sales/tables/product-order';
import { PrpToPopMigrationStep } from '../tables/migration';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationMemoryService } from './migration-memory.service';
import { MigrationOrderService } from './migration-order.service';

const { REFILL } = PrpToPopMigrationStep;
/** The payment is not held back longer. */
const PATIENCE = 8000;

/** The first payment into the account of the new contract: with it the contract begins. */
@Service()
export class MigrationTopUpService {
  private readonly browser = inject(BrowserService);
  private readonly catalog = inject(CatalogService);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly navigation = inject(NavController);
  private readonly orders = inject(MigrationOrderService);
  private readonly payments = inject(PaymentService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly theme = inject(ThemeService);
  private readonly wording = inject(WordingService);

  constructor() {
    // Listens from construction on, whoever started the payment. The filter looks at the step for
    // each piece of news, so news that comes before or after REFILL is dropped.
    inject(PaymentWatchService)
      .news$.pipe(filter(() => this.isAwaited))
      .subscribe((news) => {
        // another top-up never counts
        const { payments = [] } = this.flow.data();
        if (news.type === 'named' && news.order.receiver === this.account) {
          const payment = { id: news.id, purchaseType: news.order.purchaseType };
          // Appends and stays on the same step. The id is what later ties a read to this account,
          // and the id together with the purchase type is what readPayment gets in checkPayment.
          this.flow.setStep(REFILL, { payments: [...payments, payment] });
        }
        const isPaid = news.type === 'read' && news.record.status === PaymentStatus.SUCCESS;
        // Reads of other payments pass here as well, so success alone is not enough: with P
        // stored, a successful read of Q changes nothing.
        if (isPaid && payments.some(({ id }) => id === news.id)) this.flow.finish();
      });
    // On the web path pay ends with the browser, so closing it is the signal to check. A second
    // closing cancels a check that is still running.
    this.browser.browserCloseSubject$
      .pipe(
        filter(() => this.isAwaited && this.isPaidOnWeb),
        switchMap(() => this.checkPayment()),
      )
      .subscribe();
  }

  /** Whoever has paid before the app was closed is not asked to pay again. */
  checkPayment(): Observable<unknown> {
    // Deferred, so the payments are those known at subscription, including one named while the
    // drawer was open. The time limit starts anew after each emitted value; when it runs out, or
    // the order cannot be read, the stream completes without an error.
    return defer(() => {
      const { orderId = '', payments = [] } = this.flow.data();
      // the operator may need long to see the money; the provider knows of it at once
      const reads = payments.map((payment) =>
        this.payments.readPayment(payment, false).pipe(catchError(() => EMPTY)),
      );
      // Reads run one after another, and a failed one is skipped. Their records are not looked at
      // here: success arrives through the news subscription. The inner defer therefore tests the
      // step after the reads, and spares the order request if one of them has finished the flow.
      return concat(
        ...reads,
        defer(() => (this.isAwaited ? this.checkOrder(orderId) : EMPTY)),
      );
    }).pipe(
      timeout(PATIENCE),
      catchError(() => EMPTY),
    );
  }

  /** Opens the payment, and answers when it is closed or on its way. */
  pay(): Observable<unknown> {
    const { planCost = 0 } = this.flow.data();
    // No check is chained here; the constructor does it when the browser closes.
    if (this.isPaidOnWeb) return this.browser.openBrowser(this.pageAddress(planCost));
    return defer(() => {
      // The cost is set before the drawer opens and cleared when the drawer's stream ends, fails
      // or is unsubscribed. As finalize stands before switchMap, clearing does not wait for the
      // payment check.
      this.refill.setTopUpState({ cost: planCost, isOpenTopUp: false });
      return this.drawers.initRefill({
        isDismissible: false,
        isAdaptiveHeightAvailable: false,
        bindings: { initializer: TopUpInitializer.MIGRATION, accountNumber: this.account },
      });
    }).pipe(
      finalize(() => this.refill.clearTopUpValue()),
      switchMap(() => this.checkPayment()),
    );
  }

  /**
   * The way back from the page of the web where the account is paid. Anybody can open this link: it counts only while
   * the payment is awaited.
   */
  async follow(query: string): Promise<void> {
    // Works from the remembered info instead of the current flow, which need not be at this step
    // when the link arrives. Without a REFILL step or an order id the link does nothing.
    const { info } = this.memory;
    if (!this.isPaidOnWeb || info?.step !== REFILL || !info.flowData.orderId) return;
    const isPaid = new URLSearchParams(query).get('status') === PaymentStatus.SUCCESS;
    // The flow is restored before it may be finished, and before the page opens. With
    // "status=success" the page opens on a finished flow; with another status, or none, it opens
    // at REFILL so that the owner can pay.
    this.flow.restore(info.flowData, REFILL);
    if (isPaid) this.flow.finish();
    await this.navigation.navigateRoot(Routes.connections.pages.prpToPopMigration.url);
    // The page has been asked for by now, so a browser that fails to close is ignored.
    this.browser.close().subscribe({ error: () => undefined });
  }

  private checkOrder(orderId: string): Observable<unknown> {
    return this.orders.getOrder(orderId).pipe(
      map(({ state }) => {
        // The step is tested again because the answer takes time, and a payment may have finished
        // the flow meanwhile.
        if (state === OrderState.COMPLETED && this.isAwaited) this.flow.finish();
      }),
    );
  }

  private get isAwaited(): boolean {
    return this.flow.step() === REFILL;
  }

  private get isPaidOnWeb(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.PRP_TO_POP_MIGRATION_IS_EASY_PAY_TOP_UP_ENABLED);
  }

  /**
   * Empty as long as the flow has no account number.
   */
  private get account(): string {
    return this.flow.data().accountNumber ?? '';
  }

  /**
   * The amount is the plan cost handed over by pay, so 0 when the flow knows no cost.
   */
  private pageAddress(amount: number): string {
    return toAddress(this.wording.getWording(LinkKey.PRP_TO_POP_MIGRATION_TOP_UP_URL).link, {
      account: this.account,
      amount,
      parent: getFormatPhone(this.session.getParentSession(), true),
      isDarkTheme: this.theme.isDarkTheme,
      processType: ConnectionInitializer.PRP_TO_POP_MIGRATION,
    });
  }
}
