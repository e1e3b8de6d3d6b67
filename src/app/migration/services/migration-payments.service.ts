import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, defer, merge, timeout } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { PaymentStatus } from '../../core/tables/payment';
import { PaymentNews, PaymentWatchService } from '../../payments/services/payment-watch.service';
import { PaymentService } from '../../payments/services/payment.service';
import { MigrationFlowService } from './migration-flow.service';

const { REFILL } = PrpToPopMigrationStep;
/** Milliseconds that a tap waits for the payment provider. */
const PATIENCE = 5000;

/** Follows the payments into the contract's account, even long after the page was left. */
@Service()
export class MigrationPaymentsService {
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly payments = inject(PaymentService);

  constructor() {
    inject(PaymentWatchService).news$.subscribe((news) => this.hear(news));
  }

  /** Asks the provider for the payments, as he knows of the money earlier than the operator. Never fails. */
  look(): Observable<unknown> {
    return defer(() =>
      merge(
        ...this.made.map((payment) =>
          this.payments.readPayment(payment, false).pipe(
            timeout(PATIENCE),
            catchError(() => EMPTY),
          ),
        ),
      ),
    );
  }

  private hear(news: PaymentNews): void {
    // only payments into the contract's account count
    if (news.type === 'named' && this.flow.step() === REFILL) {
      const { accountNumber, payments = [] } = this.flow.data();
      if (news.order.receiver !== accountNumber) return;
      const payment = { id: news.id, purchaseType: news.order.purchaseType };
      this.flow.setStep(REFILL, { payments: [...payments, payment] });
    }
    const isPaid = news.type === 'read' && news.record.status === PaymentStatus.SUCCESS;
    if (!isPaid || !this.made.some(({ id }) => id === news.id)) return;
    if (this.flow.isAfterSubmitStep) this.flow.finish();
    else this.flow.finishElsewhere();
  }

  /** The payments that were made, read from the storage, as the app may have been restarted since. */
  private get made() {
    return this.memory.info?.flowData.payments ?? [];
  }
}
