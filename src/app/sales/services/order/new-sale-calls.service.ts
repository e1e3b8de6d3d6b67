import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, throwError } from 'rxjs';
import { SpinnerService } from '../../../core/bus/spinner.service';
import { readFailure } from '../../../core/common/failure-reader';
import { markExplained } from '../../../core/middleware/explained-failures';
import { OrderErrorKey } from '../../../core/tables/order-error-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { NewSaleEventsService } from './new-sale-events.service';
import { NewSaleModalService } from './new-sale-modal.service';

/** Whoever has asked acts on these, and tells of them in its own way. */
const QUIET_KEYS: readonly string[] = [
  OrderErrorKey.PAYMENT_REQUEST_FAILED,
  OrderErrorKey.PAYMENT_NOT_FOUND,
  OrderErrorKey.ONLY_FOR_CREATOR,
  OrderErrorKey.ESIM_ORDER_IN_PROGRESS,
];

/** Runs what the buyer waits for behind the cover spinner, and says why it has failed before its caller hears of it. */
@Service()
export class NewSaleCallsService {
  private readonly events = inject(NewSaleEventsService);
  private readonly modals = inject(NewSaleModalService);
  private readonly spinner = inject(SpinnerService);

  private running = 0;

  run<T>(call: () => Observable<T>): Observable<T> {
    return this.cover(call).pipe(catchError((failure: unknown) => this.tell(failure)));
  }

  /** The same for who tells of a failure in its own way. */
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
    // the middleware adds to some keys
    return QUIET_KEYS.some((key) => errorKey.includes(key))
      ? throwError(() => failure)
      : this.modals.handleWarningModal(failure);
  }
}
