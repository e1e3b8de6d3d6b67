/*
 * One tap runs through order(), which closes the keyboard, asks the sale for an order by the typed
 * serial and tells the parent through triggerSubmit once that has given a result. The serial
 * belongs to the parent as a two-way model, so it outlives this component. isComplete and
 * isOrdering guard the order twice: the template disables the button and shows progress with them,
 * and order() checks them again itself.
 */
import { Component, computed, inject, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize, switchMap } from 'rxjs';
import { readFailure } from '../../../core/common/failure-reader';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { FloatButtonComponent } from '../../../shell/float-button/float-button.component';
import { SimHolderComponent } from '../../../shell/sim-serial/sim-holder.component';
import { SERIAL_DIGITS } from '../../../shell/sim-serial/sim-serial';
import { SimSerialEntryComponent } from '../../../shell/sim-serial/sim-serial-entry.component';
import { SimCardSaleService } from '../../services/begin/sim-card-sale.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';

/** Takes the number of a SIM card that the buyer has, and begins the order with it. */
@Component({
  selector: 'app-sim-card-check',
  imports: [FloatButtonComponent, SimHolderComponent, SimSerialEntryComponent, TranslatePipe],
  template: `
    <app-sim-serial-entry
      icon="sim_card_hi_light"
      [description]="offers.simCheckDescription()"
      [(value)]="serial"
      (scanStarted)="offers.logEvent(events.SIM_SCAN_START)"
      (scanned)="offers.logEvent(events.SIM_SCAN_DONE)"
    >
      <app-sim-holder />
    </app-sim-serial-entry>
    <app-float-button
      isBackgroundFill
      [title]="'buttons.next' | translate"
      [disabled]="!isComplete()"
      [isWorking]="isOrdering()"
      (submitForm)="order()"
    />
  `,
  styles: `
    :host {
      --float-side: 0;

      gap: var(--space-24);
    }

    /* it brings the space below it along */
    app-float-button {
      margin-bottom: calc(-1 * var(--space-16));
    }
  `,
})
export class SimCardCheckComponent {
  /** The digits of the card's number that follow the operator's prefix. */
  readonly serial = model.required<string>();
  /** The order for the card was created. */
  readonly triggerSubmit = output();

  private readonly keyboard = inject(KeyboardService);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly offers = inject(SimCardSaleService);
  protected readonly events = NewSaleEvent;
  /**
   * Only the length is compared here, not whether the characters are digits.
   */
  protected readonly isComplete = computed(() => this.serial().length === SERIAL_DIGITS);
  protected readonly isOrdering = signal(false);

  /** Creates the order. If the card is refused, its number stays in the field. */
  protected order(): void {
    // isOrdering is set before anything asynchronous begins, so a second submit in the meantime
    // ends here and creates no second order.
    if (!this.isComplete() || this.isOrdering()) return;
    this.isOrdering.set(true);
    this.offers.logEvent(NewSaleEvent.SIM_NEXT);
    // The order is requested only after close() has emitted. finalize runs on success and on
    // failure, so the button does not stay in its working state when the stream has ended.
    this.keyboard
      .close()
      .pipe(
        switchMap(() => this.sale.createOrderBySim(this.serial())),
        finalize(() => this.isOrdering.set(false)),
      )
      .subscribe({
        next: () => {
          this.offers.logEvent(NewSaleEvent.CREATE_ORDER);
          this.triggerSubmit.emit();
        },
        // The failure has ended this stream, but the next tap builds a new one, so the same serial
        // can be sent again.
        error: (failure: unknown) =>
          this.offers.logEvent(NewSaleEvent.SIM_ERROR, { error_code: readFailure(failure).errorKey }),
      });
  }
}
