/*
 * Frames the transfer: it draws the page that the drawer service announces, under a common header,
 * and decides what closing and going back mean on each page. Leaving the code page first puts a
 * question in place of the page, while other pages close at once. The component registers its
 * drawer reference with the service when it is created and withdraws it when destroyed, so that
 * the service can close the drawer from elsewhere.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { ModalRole } from '../../../core/tables/modal-role';
import { MoneyTransferEvent } from '../../../device/analytics/tables/payments-event';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkSheetHeaderComponent } from '../../../kit/sheet-header/rk-sheet-header.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { MoneyTransferDataService } from '../../services/money-transfer-data.service';
import { MoneyTransferDrawerService } from '../../services/money-transfer-drawer.service';
import { MoneyTransferService } from '../../services/money-transfer.service';
import { MoneyTransferPage } from '../../tables/money-transfer';
import { MoneyTransferAmountComponent } from '../money-transfer-amount/money-transfer-amount.component';
import { MoneyTransferConfirmationComponent } from '../money-transfer-confirmation/money-transfer-confirmation.component';
import { MoneyTransferOtpComponent } from '../money-transfer-otp/money-transfer-otp.component';

/** The transfer of balance: the amount, the code of the SMS, the outcome. */
@Component({
  selector: 'app-money-transfer-drawer',
  imports: [
    ActionCardComponent,
    MoneyTransferAmountComponent,
    MoneyTransferConfirmationComponent,
    MoneyTransferOtpComponent,
    RkSheetHeaderComponent,
  ],
  template: `
    <rk-sheet-header [title]="title()" (closeTrigger)="onClose()" />
    @if (isFlowInterrupted()) {
      <app-action-card
        [imagesRoot]="['question_hi_light']"
        [title]="question.name"
        [description]="question.link"
        submitBtnText="buttons.yes"
        cancelBtnText="buttons.cancel"
        (submitBtnEvent)="dismiss()"
        (cancelBtnEvent)="onCancelInterruption()"
      />
    } @else {
      @switch (page()) {
        @case (pages.AMOUNT) {
          <app-money-transfer-amount />
        }
        @case (pages.OTP) {
          <app-money-transfer-otp />
        }
        @case (pages.CONFIRMATION) {
          <app-money-transfer-confirmation />
        }
      }
    }
  `,
  styleUrl: './money-transfer-drawer.component.scss',
})
export class MoneyTransferDrawerComponent {
  private readonly drawer = inject(MoneyTransferDrawerService);
  /**
   * Read once, at creation; without an addon the header has no title.
   */
  private readonly name = inject(MoneyTransferDataService).addon?.name ?? '';
  private readonly transfer = inject(MoneyTransferService);

  protected readonly pages = MoneyTransferPage;
  /**
   * Undefined until the service emits a page, and until then no page is drawn.
   */
  protected readonly page = toSignal(this.drawer.observeOnPage());
  protected readonly isFlowInterrupted = signal(false);
  protected readonly question = inject(WordingService).getWording(LinkKey.MONEY_TRANSFER_INTERRUPT_OTP);
  /**
   * The question and the outcome are cards with titles of their own, so the header stays empty
   * above them.
   */
  protected readonly title = computed(() =>
    this.isFlowInterrupted() || this.page() === MoneyTransferPage.CONFIRMATION ? '' : this.name,
  );

  constructor() {
    const ref: DrawerRef = inject(DrawerRef);
    this.drawer.current = ref;
    ref.onBack = () => this.onBack();
    inject(DestroyRef).onDestroy(() => {
      // If another drawer has registered itself in the meantime, its reference must stay, and no
      // closing is announced.
      if (this.drawer.current !== ref) return;
      this.drawer.current = null;
      this.drawer.closed$.next();
    });
  }

  /** Closes the drawer. This also cancels the transfer, unless its code was sent already. */
  protected onClose(): void {
    // Only the code page asks, and only while nothing is being sent. A second press on close, with
    // the question already shown, dismisses the drawer.
    const canCallOff = this.page() === MoneyTransferPage.OTP && !this.transfer.isBusy();
    if (canCallOff && !this.isFlowInterrupted()) this.isFlowInterrupted.set(true);
    else this.dismiss();
  }

  /**
   * Back withdraws the question if it is shown, and on an idle amount page returns to the choice
   * of number. In the remaining cases it acts like the close button, so on the code page it raises
   * the question.
   */
  private onBack(): void {
    if (this.isFlowInterrupted()) this.onCancelInterruption();
    else if (this.page() === MoneyTransferPage.AMOUNT && !this.transfer.isBusy())
      this.transfer.changeNumber();
    else this.onClose();
  }

  protected dismiss(): void {
    this.drawer.dismissMoneyTransfer(MoneyTransferEvent.CLOSE_AMOUNT, ModalRole.CLOSE);
  }

  /**
   * The question had replaced the page in the template, so the code page is now created anew and
   * whatever it kept in its own fields is gone.
   */
  protected onCancelInterruption(): void {
    this.isFlowInterrupted.set(false);
  }
}
