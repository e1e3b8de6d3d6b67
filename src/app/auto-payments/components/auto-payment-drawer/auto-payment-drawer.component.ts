/*
 * Shows the last page of the list kept by the drawer service, between a header and a spinner, and
 * decides when the subscriber may go back, tap or only close. Pages never talk to this component:
 * they change the page list or the spinner in the service, whose two streams become the signals
 * that the template reads. While the spinner is on, the page stays in the DOM with no height and
 * inert, so it can go on loading. The header and the DrawerRef share the same rules for going back
 * and closing.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, of, startWith, switchMap, tap, timer } from 'rxjs';
import { DrawerDismissEvent } from '../../../kit/drawer/drawer-options';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkSheetHeaderComponent } from '../../../kit/sheet-header/rk-sheet-header.component';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { AutoPaymentDrawerStep } from '../../../payments/tables/auto-payment';
import { AutoPaymentActivationService } from '../../services/auto-payment-activation.service';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentConfirmationService } from '../../services/auto-payment-confirmation.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentWorkService } from '../../services/auto-payment-work.service';
import { AutoPaymentAmountTypeSelectionComponent } from './auto-payment-amount-type-selection.component';
import { AutoPaymentConfirmationComponent } from './auto-payment-confirmation.component';
import { AutoPaymentDateSelectionComponent } from './auto-payment-date-selection.component';
import { AutoPaymentNewPaymentCardComponent } from './auto-payment-new-payment-card.component';
import { AutoPaymentNumberSelectionComponent } from './auto-payment-number-selection.component';
import { AutoPaymentSettingsComponent } from './auto-payment-settings.component';

/** Milliseconds. If a page begins to load so soon after the last one, the spinner stays between them. */
const BETWEEN_PAGES = 50;
/** Milliseconds for which a new page ignores taps: a second tap on the last page must not order anything. */
const BEFORE_TAPS = 350;

/** The drawer in which an automatic top-up is set up, page by page, and in which rules are changed and deleted. */
@Component({
  selector: 'app-auto-payment-drawer',
  imports: [
    AutoPaymentAmountTypeSelectionComponent,
    AutoPaymentConfirmationComponent,
    AutoPaymentDateSelectionComponent,
    AutoPaymentNewPaymentCardComponent,
    AutoPaymentNumberSelectionComponent,
    AutoPaymentSettingsComponent,
    RkSheetHeaderComponent,
    RkSpinnerComponent,
    TranslatePipe,
  ],
  providers: [AutoPaymentActivationService, AutoPaymentWorkService],
  template: `
    <rk-sheet-header
      [isBackShown]="!isBusy() && canGoBack()"
      [title]="(isBusy() ? undefined : view()?.page?.title) | translate"
      (back)="drawer.navigateBack()"
      (closeTrigger)="close()"
    />
    <div class="step" [class.waiting]="isBusy()" [inert]="isBusy() || isNew()">
      @switch (view()?.page?.page) {
        @case (steps.CONFIRMATION) {
          <app-auto-payment-confirmation />
        }
        @case (steps.NUMBER_SELECTION) {
          <app-auto-payment-number-selection />
        }
        @case (steps.AMOUNT_TYPE_SELECTION) {
          <app-auto-payment-amount-type-selection />
        }
        @case (steps.SETTINGS) {
          <app-auto-payment-settings />
        }
        @case (steps.NEW_PAYMENT_CARD) {
          <app-auto-payment-new-payment-card />
        }
        @case (steps.DATE_SELECTION) {
          <app-auto-payment-date-selection />
        }
      }
    </div>
    @if (isBusy()) {
      <rk-spinner />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    rk-sheet-header {
      padding: var(--space-16) var(--space-16) var(--space-8);
    }

    .step {
      padding: 0 var(--space-16) calc(var(--sab) + var(--space-16));

      &.waiting {
        height: 0;
        overflow: hidden;
        padding: 0;
      }
    }

    rk-spinner {
      display: block;
      width: 160px;
      margin: 20px auto calc(var(--sab) + 20px);

      // what comes takes its place at once
      .step:not(.waiting) + & {
        display: none;
      }
    }
  `,
})
export class AutoPaymentDrawerComponent {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly confirmation = inject(AutoPaymentConfirmationService);
  protected readonly drawer = inject(AutoPaymentDrawerService);
  private readonly ref: DrawerRef = inject(DrawerRef);

  /**
   * A template reaches only members of its component, so the enum is held here for the cases of
   * the switch.
   */
  protected readonly steps = AutoPaymentDrawerStep;
  /**
   * An emptied list is passed over, so the last page stays in view instead of going blank.
   */
  private readonly pages$ = this.drawer.observeOnPages().pipe(filter((pages) => pages.length > 0));
  /**
   * The confirmation page is handed over in the tap, before the signal changes and thus before the
   * template can create the component that shows it. Until the first page comes the value is
   * undefined.
   */
  protected readonly view = toSignal(
    this.pages$.pipe(
      map((pages) => ({ page: pages[pages.length - 1], depth: pages.length })),
      tap(({ page }) => page.confirmationPage && this.confirmation.setPage(page.confirmationPage)),
    ),
  );
  /**
   * Each change of the list starts the wait again: with changes at 0 and 200 ms, taps count from
   * 550 ms on. The true comes in the same moment as the page, so there is no gap in which a tap
   * gets through.
   */
  protected readonly isNew = toSignal(
    this.pages$.pipe(
      switchMap(() =>
        timer(BEFORE_TAPS).pipe(
          map(() => false),
          startWith(true),
        ),
      ),
    ),
  );
  /**
   * True passes at once, false only after BETWEEN_PAGES, and a true in between cancels the waiting
   * false. If one page is ready at 0 ms and the next begins to load at 30 ms, the spinner never
   * goes out. It starts as true, as no page is ready yet.
   */
  protected readonly isBusy = toSignal(
    this.drawer
      .observeOnSpinnerVisibility()
      .pipe(switchMap((isBusy) => (isBusy ? of(true) : timer(BETWEEN_PAGES).pipe(map(() => false))))),
    { initialValue: true },
  );

  constructor() {
    // The signals are read at the time of the call, not now. Going back while a page loads closes
    // the drawer, just as it does on a page without a way back.
    this.ref.onBack = () => (!this.isBusy() && this.canGoBack() ? this.drawer.navigateBack() : this.close());
  }

  /**
   * Without a page, depth is undefined, Number gives NaN and the comparison is false. The
   * confirmation has no way back however many pages lie under it.
   */
  protected canGoBack(): boolean {
    const { page, depth } = this.view() ?? {};
    return page?.page !== AutoPaymentDrawerStep.CONFIRMATION && Number(depth) > 1;
  }

  /**
   * The page is read before the drawer is dismissed, and the event is logged only if there was one
   * to close.
   */
  protected close(): void {
    const page = this.view()?.page.page;
    this.ref.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS });
    if (page) this.analytics.logCloseEvent(page);
  }
}
