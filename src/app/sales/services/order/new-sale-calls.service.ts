import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, throwError } from 'rxjs';
import { SpinnerService } from '../../../core/bus/spinner.service';
import { readFailure } from '../../../core/common/failure-reader';
import { markExplained } from '../../../core/middleware/explained-failures';
import { OrderErrorKey } from '../../../core/tables/order-error-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { NewSaleEventsService } from './new-sale-events.service';
import { NewSaleModalService } from './new-sale-modal.service';

/** Failures that the callers handle and explain themselves. */
const QUIET_KEYS: readonly string[] = [
  OrderErrorKey.PAYMENT_REQUEST_FAILED,
  OrderErrorKey.PAYMENT_NOT_FOUND,
  OrderErrorKey.ONLY_FOR_CREATOR,
  OrderErrorKey.ESIM_ORDER_IN_PROGRESS,
];

/**
 * Runs calls that the buyer waits for. A spinner covers the screen, and failures are explained before the
 * caller gets them.
 */
@Service()
export class NewSaleCallsService {
  private readonly events = inject(NewSaleEventsService);
  private readonly modals = inject(NewSaleModalService);
  private readonly spinner = inject(SpinnerService);

  private running = 0;

  run<T>(call: () => Observable<T>): Observable<T> {
    return this.cover(call).pipe(catchError((failure: unknown) => this.tell(failure)));
  }

  /** Like `run`, but does not explain failures. */
  cover<T>(call: () => Observable<T>): Observable<T> {
    return defer(() => {
      this.spinner.spinner = ++this.running > 0;
      return defer(call).pipe(finalize(() => (this.spinner.spinner = --this.running > 0)));
    });
  }

  logFailure(failure: unknown): void {
    this.events.log(NewSaleEvent.ERROR, { error_code: readFailure(failure).errorKey });
  }

  private tell(failure: unknown): Observable<never> {
    const { errorKey } = readFailure(failure);
    if (errorKey === OrderErrorKey.ORDER_OTP_CHECK_FAILURE) {
      this.events.log(NewSaleEvent.OTP_WRONG);
      this.modals.handleWarningToaster();
      markExplained(failure);
    }
    // some keys have more text behind them
    return QUIET_KEYS.some((key) => errorKey.includes(key))
      ? throwError(() => failure)
      : this.modals.handleWarningModal(failure);
  }
}
