/*
 * Taps an observable and turns its outcome into statistic records, one for each step passed in,
 * sent together in a single call. The records carry the id of the order that the store holds at
 * that moment.
 */
import { Service, inject } from '@angular/core';
import { MonoTypeOperatorFunction, tap } from 'rxjs';
import { StatisticService } from '../../../core/account/statistic.service';
import { Environment } from '../../../core/common/environment';
import { readFailure } from '../../../core/common/failure-reader';
import { TokenService } from '../../../core/session/token.service';
import { StatisticOperation } from '../../../core/tables/statistic-operation';
import { NewSaleTraceStep } from '../../tables/new-sale-trace-step';
import { NewSaleStoreService } from './new-sale-store.service';

/**
 * Reports the steps of signed-in buyers to the operator. Nobody waits for it, and a failure does not matter.
 */
@Service()
export class NewSaleStatisticService {
  private readonly statistic = inject(StatisticService);
  private readonly store = inject(NewSaleStoreService);
  private readonly tokens = inject(TokenService);

  /**
   * Values and errors pass through unchanged. Each emitted value reports the steps again, while a
   * source that completes without a value reports nothing.
   */
  traced<T>(...steps: readonly NewSaleTraceStep[]): MonoTypeOperatorFunction<T> {
    return tap({
      next: () => this.report(steps, StatisticOperation.SUCCESS),
      error: (failure: unknown) =>
        this.report(steps, StatisticOperation.ERROR, readFailure(failure).errorKey),
    });
  }

  private report(steps: readonly NewSaleTraceStep[], status: StatisticOperation, serviceCode = ''): void {
    // Checked when the outcome arrives, not when the operator is applied, so a guest's steps are
    // dropped here.
    if (!this.tokens.isParentTokenExist) return;
    const records = steps.map((operationId) => ({
      status,
      imei: Environment.version,
      pageId: StatisticOperation.MOB_APP,
      serviceCode,
      uuid: this.store.order()?.id ?? '',
      operationId,
    }));
    this.statistic.set(records).subscribe();
  }
}
