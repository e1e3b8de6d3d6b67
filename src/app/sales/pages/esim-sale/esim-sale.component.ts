/*
 * Takes an e-mail address and a one-time code on a single page, and creates an order from them.
 * The signal `isOtpGenerated` decides which of the two steps applies: `next()` turns it on and
 * requests a code, and the first step back turns it off again. `order()` hands the entered code to
 * the sale service and, once an order comes back, leaves the page through `goOn()`. The code
 * request and the order run through the same sale service, so `next()` has to come before
 * `order()`.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { onBackButton } from '../../../core/common/back-button';
import { goBack } from '../../../core/common/go-back';
import { injectOnView } from '../../../core/common/on-view';
import { escapeHtml, fillText } from '../../../core/common/placeholders';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { OrderCharacteristic } from '../../../core/tables/product-order';
import { Routes } from '../../../core/tables/routes';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { OtpStepComponent } from '../../../shell/code-entry/otp-step.component';
import { FloatButtonComponent } from '../../../shell/float-button/float-button.component';
import { PageComponent } from '../../../shell/page/page.component';
import { EmailStepComponent } from '../../../shell/select-email/email-step.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { NewSaleEndService } from '../../services/finish/new-sale-end.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';

const { availablePlans, newSale, numberSale } = Routes.connections.pages;

/** Begins the order of a number on an eSIM: with an e-mail address, and a code that was sent there. */
@Component({
  selector: 'app-esim-sale',
  imports: [
    EmailStepComponent,
    FloatButtonComponent,
    OtpStepComponent,
    PageComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './esim-sale.component.html',
  styleUrl: './esim-sale.component.scss',
})
export class EsimSaleComponent {
  private readonly catalog = inject(CatalogConstants);
  private readonly end = inject(NewSaleEndService);
  private readonly isOnView = injectOnView();
  private readonly keyboard = inject(KeyboardService);
  private readonly navigation = inject(NavController);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly emailText = computed(() => this.catalog.newSaleEmailDetails()?.link ?? '');
  protected readonly codeTitle = computed(() => this.catalog.newSaleEmailOtp()?.name ?? '');
  /**
   * The address is typed by the user and ends up inside markup, so it is escaped before the `<b>`
   * tags go around it. The text follows the `email` signal and changes with it.
   */
  protected readonly codeText = computed(() =>
    fillText(this.catalog.newSaleEmailOtp()?.link ?? '', { email: `<b>${escapeHtml(this.email())}</b>` }),
  );

  protected readonly email = signal('');
  protected readonly isNextDisabled = signal(true);
  protected readonly isOtpGenerated = signal(false);
  protected readonly isOrdering = signal(false);
  /** The code was wrong, or the order could not be made. */
  protected readonly isRefused = signal(false);

  constructor() {
    this.sale.logEvent(NewSaleEvent.CONTACTS_OPEN);
    onBackButton(() => this.goBack());
  }

  protected next(): void {
    this.keyboard.close().subscribe();
    this.sale.logEvent(NewSaleEvent.CONTACTS_NEXT);
    this.sale.logEvent(NewSaleEvent.OTP_OPEN);
    // The code step opens without waiting for the request. If the request fails, the user is
    // already where `resend()` can ask for another code.
    this.isOtpGenerated.set(true);
    this.requestCode();
  }

  protected resend(): void {
    this.sale.logEvent(NewSaleEvent.OTP_RESEND);
    this.requestCode();
  }

  /** Creates the order. After a wrong code, another one can be entered. */
  protected order(code: string): void {
    // A second call while the first order is still on its way would send the code twice, so it is
    // dropped. `finalize` lifts the lock on success and on failure alike.
    if (this.isOrdering()) return;
    this.isOrdering.set(true);
    // Clears the refusal of the previous attempt, so that an old error does not stand beside a new
    // try.
    this.isRefused.set(false);
    this.sale.logEvent(NewSaleEvent.OTP_DONE);
    this.sale
      .createOrderByESim(code)
      .pipe(finalize(() => this.isOrdering.set(false)))
      .subscribe({ next: (order) => order && this.goOn(), error: () => this.isRefused.set(true) });
  }

  /**
   * From the code step this goes back to the e-mail step on the same page. From the e-mail step it
   * leaves for the sale page, provided that this page is the one on view.
   */
  protected goBack(): void {
    if (this.isOtpGenerated()) this.isOtpGenerated.set(false);
    else if (this.isOnView()) void goBack(this.navigation, newSale.url);
  }

  protected close(): void {
    this.end.leave();
  }

  private requestCode(): void {
    // The empty handler is needed because RxJS reports an error without a handler as an unhandled
    // one.
    this.sale.generateOtp(this.email()).subscribe({ error: () => undefined });
  }

  private goOn(): void {
    // With a plan schema already known, the number is the next thing to choose; without one, the
    // plan is.
    const next = this.sale.planSchema ? numberSale : availablePlans;
    // an earlier order of this phone goes on at its own step
    const isResumed = !!this.sale.values()[OrderCharacteristic.PHONE_NUMBER];
    // A phone number among the order's values outweighs the choice above: the sale page then picks
    // the step. `navigateRoot` replaces the page stack, so this page is not left behind to return
    // to.
    void this.navigation.navigateRoot((isResumed ? newSale : next).url, { animationDirection: 'forward' });
  }
}
