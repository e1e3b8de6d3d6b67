/*
 * Shows the outcome of a transfer as a card with two buttons, and draws nothing while there is no
 * result. The result and the busy state are those of the transfer service, so a repeated request
 * updates this card without any state of its own. One button sends the request again, the other
 * closes the whole flow.
 */
import { Component, inject } from '@angular/core';
import { ModalRole } from '../../../core/tables/modal-role';
import { EventStatusPart } from '../../../device/analytics/tables/common-event';
import { MoneyTransferEvent } from '../../../device/analytics/tables/payments-event';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { MoneyTransferAnalyticsService } from '../../services/money-transfer-analytics.service';
import { MoneyTransferDataService } from '../../services/money-transfer-data.service';
import { MoneyTransferDrawerService } from '../../services/money-transfer-drawer.service';
import { MoneyTransferService } from '../../services/money-transfer.service';

/** What has become of the transfer. */
@Component({
  selector: 'app-money-transfer-confirmation',
  imports: [ActionCardComponent],
  template: `
    @if (result(); as card) {
      <app-action-card
        [imagesRoot]="[card.icon]"
        [title]="card.title"
        [description]="card.description"
        [submitBtnText]="card.primaryBtn"
        [cancelBtnText]="card.secondaryBtn"
        [isProcessing]="isBusy()"
        (submitBtnEvent)="onSubmit()"
        (cancelBtnEvent)="onCancel()"
      />
    }
  `,
})
export class MoneyTransferConfirmationComponent {
  private readonly analytics = inject(MoneyTransferAnalyticsService);
  private readonly data = inject(MoneyTransferDataService);
  private readonly drawer = inject(MoneyTransferDrawerService);
  private readonly transfer = inject(MoneyTransferService);

  protected readonly isBusy = this.transfer.isBusy;
  protected readonly result = this.transfer.result;

  /** Starts the same transfer again, with a new code. */
  protected onSubmit(): void {
    // Read before the request is started again, so the event carries the count as it stood when
    // the button was pressed.
    const count = String(this.data.requestCount);
    this.analytics.logEvent(MoneyTransferEvent.ERROR_RESEND, { count });
    this.transfer.sendRequest();
  }

  /**
   * Closes the flow with the same event and role for both outcomes; only the status tells them
   * apart, and it comes from the accepted flag in the data service, not from the card.
   */
  protected onCancel(): void {
    const status = this.data.isAccepted ? EventStatusPart.SUCCESSFUL : EventStatusPart.ERROR;
    this.drawer.dismissMoneyTransfer(MoneyTransferEvent.FLOW_OK, ModalRole.OK, status);
  }
}
