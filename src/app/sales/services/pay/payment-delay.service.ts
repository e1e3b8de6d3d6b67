/*
 * Counts down until a buyer may ask again about a payment that is still open. The countdown starts
 * when the payment's state becomes OPEN, and refresh() settles the payment again and starts the
 * next wait if it is still OPEN. Any other result resets the timer, whose last entry decides how
 * long the next wait is.
 */
import { Service, computed, effect, inject, signal, untracked } from '@angular/core';
import { Subscription, finalize } from 'rxjs';
import { split } from '../../../core/common/lists';
import { ReverseTimerService, TimerEntry } from '../../../core/common/reverse-timer.service';
import { MINUTE_MS } from '../../../core/common/times';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { OperationPurpose } from '../../../core/tables/process';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { clockOf } from '../../../shell/code-entry/countdown';
import { NewSaleCallsService } from '../order/new-sale-calls.service';
import { NewSaleEventsService } from '../order/new-sale-events.service';
import { NewSalePaymentState } from './new-sale-payment-state';
import { NewSalePaymentService } from './new-sale-payment.service';

/** Lets the buyer ask again for a payment whose bank takes long, each time after a longer wait. */
@Service({ autoProvided: false })
export class PaymentDelayService {
  private readonly calls = inject(NewSaleCallsService);
  private readonly constants = inject(CatalogConstants);
  private readonly events = inject(NewSaleEventsService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly timer = inject(ReverseTimerService);

  private readonly left = signal(0);
  private countdown?: Subscription;

  /** Milliseconds until the payment may be asked about again. */
  readonly remaining = this.left.asReadonly();
  readonly clock = computed(() => clockOf(this.left()));

  constructor() {
    // Runs only when the state changes. OPEN followed by OPEN does not trigger it, so refresh()
    // has to start the next countdown itself.
    effect((onCleanup) => {
      if (this.payment.state() !== NewSalePaymentState.OPEN) return;
      // Keeps signals read while starting, such as the configured steps, from becoming
      // dependencies that would log and restart again.
      untracked(() => {
        this.events.log(NewSaleEvent.PAYMENT_ERROR_MODAL, { action: 'open' });
        this.start();
      });
      onCleanup(() => this.countdown?.unsubscribe());
    });
  }

  refresh(): void {
    const count = this.nextDuration / MINUTE_MS;
    this.events.log(NewSaleEvent.PAYMENT_ERROR_MODAL, { action: 'renew', count });
    this.calls
      .cover(() => this.payment.settle())
      .subscribe((state) => {
        if (state === NewSalePaymentState.OPEN) this.start();
        else this.timer.reset(OperationPurpose.NEW_SALE);
      });
  }

  private start(): void {
    // A payment without an id sets its own wait, and 0 counts as one; only null falls back to the
    // steps.
    const duration = this.payment.waitingTime ?? this.nextDuration;
    // Must precede the new value, because unsubscribing runs finalize, which sets `left` to 0.
    this.countdown?.unsubscribe();
    this.left.set(duration);
    this.countdown = this.timer
      .reverseTimer(duration, OperationPurpose.NEW_SALE)
      .pipe(finalize(() => this.left.set(0)))
      .subscribe((left) => this.left.set(left));
  }

  private get nextDuration(): number {
    const steps = split(this.constants.newSaleNumberPaymentTimer()).map(
      (minutes) => Number(minutes) * MINUTE_MS,
    );
    return nextDelay(this.timer.params, steps);
  }
}

/** The next wait. After one that has ended it is the next longer one, and at last always the longest. */
function nextDelay(last: TimerEntry | undefined, steps: readonly number[]): number {
  // With steps of 1, 2 and 5 minutes, a completed 2 leads to 5, a completed 5 stays at 5, and an
  // unfinished 2 is repeated. A duration not in the list starts again at 1, and an empty list
  // gives 0.
  const index = steps.indexOf(last?.duration ?? 0);
  if (!last || index === -1) return steps[0] ?? 0;
  return last.isCompleted ? (steps[index + 1] ?? steps[index]) : steps[index];
}
