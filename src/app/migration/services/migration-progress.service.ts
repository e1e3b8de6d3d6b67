import { Service, inject } from '@angular/core';
import { Observable, catchError, delayWhen, map, of, timeout } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { split } from '../../core/common/lists';
import { CatalogService } from '../../core/settings/catalog.service';
import { OrderErrorKey } from '../../core/tables/order-error-key';
import { OrderState } from '../../core/tables/product-order';
import { SettingKey } from '../../core/tables/setting-key';
import { MigrationOrderService } from './migration-order.service';

const FAILED: readonly string[] = [OrderState.REJECTED, OrderState.CANCELED, OrderState.FAILED];
const NOT_RUNNING: readonly string[] = [...FAILED, OrderState.ACKNOWLEDGED, OrderState.COMPLETED];
const UNHEARD_OF: readonly string[] = [
  OrderErrorKey.ORDER_NOT_FOUND,
  OrderErrorKey.ORDER_MIGRATION_NOT_FOUND,
];

/** Milliseconds that a tap waits for the order. */
const PATIENCE = 5000;

/** How far the operator's work on the contract is. */
export enum MigrationProgress {
  /** The order could not be loaded. */
  UNKNOWN,
  /** The order was not handed over. */
  OPEN,
  RUNNING,
  DONE,
  /** The order has failed, or does not exist any more. */
  FAILED,
}

/** Asks the operator what became of an order for a contract. */
@Service()
export class MigrationProgressService {
  private readonly catalog = inject(CatalogService);
  private readonly orders = inject(MigrationOrderService);

  /** Asks how far the order is. Never fails, and answers after `PATIENCE` at the latest. */
  ask(orderId: string | undefined): Observable<MigrationProgress> {
    if (!orderId) return of(MigrationProgress.UNKNOWN);
    return this.orders.getOrder(orderId).pipe(
      // the settings say which states are final, and after a restart they may not be loaded yet
      delayWhen(() => this.catalog.whenLoaded()),
      timeout(PATIENCE),
      map(({ state = '' }) => this.read(state)),
      catchError((failure: unknown) => {
        const isGone = UNHEARD_OF.includes(readFailure(failure).errorKey);
        return of(isGone ? MigrationProgress.FAILED : MigrationProgress.UNKNOWN);
      }),
    );
  }

  private read(state: string): MigrationProgress {
    const final = this.states(SettingKey.PRP_TO_POP_MIGRATION_ORDER_STATE_FINAL);
    const running = this.states(SettingKey.PRP_TO_POP_MIGRATION_ORDER_STATE_PROGRESS);
    if ((final.length ? final : FAILED).includes(state)) return MigrationProgress.FAILED;
    if (state === OrderState.COMPLETED) return MigrationProgress.DONE;
    if (state === OrderState.ACKNOWLEDGED) return MigrationProgress.OPEN;
    const isRunning = running.length ? running.includes(state) : !!state && !NOT_RUNNING.includes(state);
    return isRunning ? MigrationProgress.RUNNING : MigrationProgress.UNKNOWN;
  }

  private states(key: SettingKey): string[] {
    return split(String(this.catalog.settings()[key] ?? ''));
  }
}
