import { Component, OnInit, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, Subject, exhaustMap, filter, finalize, merge, switchMap, tap } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { fillHtml } from '../../../core/common/placeholders';
import { whileShown } from '../../../core/common/while-shown';
import { SessionService } from '../../../core/session/session.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { focusHeadings } from '../../../shell/page/heading-focus';
import { StatusComponent } from '../../../shell/status/status.component';
import { NewSaleOrderService } from '../../services/order/new-sale-order.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { isRefused } from '../../services/order/order-state';
import { NewSalePaymentDrawerService } from '../../services/pay/new-sale-payment-drawer.service';
import { NewSalePaymentFollowerService } from '../../services/pay/new-sale-payment-follower.service';
import { NewSalePaymentState } from '../../services/pay/new-sale-payment-state';
import { NewSalePaymentService } from '../../services/pay/new-sale-payment.service';
import { PaymentDelayService } from '../../services/pay/payment-delay.service';

/** The last step to a new number: the first payment, and what becomes of it. */
@Component({
  selector: 'app-completion',
  imports: [RkButtonComponent, RkSpinnerComponent, RkStickyWrapperComponent, StatusComponent, TranslatePipe],
  providers: [PaymentDelayService],
  templateUrl: './completion.component.html',
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      align-items: center;
      justify-content: center;
    }

    [actions] {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class CompletionComponent implements OnInit {
  /** The order can still be given up, for which the page has a button of its own. */
  readonly isAbortable = input(false, { transform: booleanAttribute });
  /** The buyer has nothing to do on this page for now, and leaves it. */
  readonly triggerWaiting = output();
  /** Emits when it is known what has become of the payment. */
  readonly triggerSettled = output();

  private readonly drawer = inject(NewSalePaymentDrawerService);
  private readonly follower = inject(NewSalePaymentFollowerService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly payment = inject(NewSalePaymentService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private readonly taps$ = new Subject<void>();

  protected readonly delay = inject(PaymentDelayService);
  protected readonly states = NewSalePaymentState;
  protected readonly state = this.payment.state;
  /** The result of the payment is being loaded. Until then nobody is asked to pay again. */
  protected readonly isSettling = signal(false);
  protected readonly texts = computed(() => {
    switch (this.state()) {
      case NewSalePaymentState.OPEN:
        return this.wording.getWording(LinkKey.NEW_SALE_PAYMENT_DELAY);
      case NewSalePaymentState.PAID: {
        const isForOwner = this.sale.isParentTokenExist && this.session.isPOP;
        const { name, link } = this.wording.getWording(
          isForOwner ? LinkKey.NEW_SALE_TOP_UP_PROCESSING_PA : LinkKey.NEW_SALE_TOP_UP_PROCESSING,
        );
        // the number must not break across two lines
        const number = this.formatPhone.inText(this.sale.phoneNumber);
        return { name: fillHtml(name, { number }), link };
      }
      case NewSalePaymentState.UNHEARD:
        return {
          name: this.translate.instant('new-sale.unheard.title') as string,
          link: this.translate.instant('new-sale.unheard.text') as string,
        };
      default: {
        const { name, link } = this.wording.getWording(LinkKey.NEW_SALE_ALMOST_DONE);
        const price = this.sale.total;
        // the price is not known if the phone has lost its data, and 0 hryvnias must not show
        return { name, link: price ? fillHtml(link, { price }) : '' };
      }
    }
  });

  constructor() {
    focusHeadings(this.state);
    // a payment can end after its drawer was closed
    merge(this.taps$.pipe(exhaustMap(() => this.drawer.open())), inject(SharedService).getPaymentStatus())
      .pipe(
        switchMap(() => this.settle()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.triggerSettled.emit());
    const orders = inject(NewSaleOrderService);
    const isRefused$ = toObservable(computed(() => isRefused(this.sale.order())));
    whileShown(() =>
      isRefused$.pipe(
        filter(Boolean),
        exhaustMap(() => orders.tellEnd()),
      ),
    ).subscribe();
    const state$ = toObservable(this.state);
    // once the number is paid for, the order is watched until it works
    whileShown(() =>
      state$.pipe(
        tap((state) => state === NewSalePaymentState.PAID && this.payment.release()),
        switchMap((state) => (state === NewSalePaymentState.PAID ? orders.watch() : EMPTY)),
      ),
    ).subscribe();
  }

  ngOnInit(): void {
    this.sale.pageTitle.set('');
    const { ALMOST_DONE_ACTIVATION, ALMOST_DONE_INIT } = NewSaleEvent;
    this.sale.logEvent(this.payment.isPaid() ? ALMOST_DONE_ACTIVATION : ALMOST_DONE_INIT);
    // the order may contain a payment that the phone does not know of any more
    this.payment.settle().subscribe(() => this.follower.follow());
  }

  protected pay(): void {
    this.sale.logEvent(NewSaleEvent.ALMOST_DONE_PAYMENT);
    this.taps$.next();
  }

  protected leave(): void {
    if (this.state() === NewSalePaymentState.OPEN) {
      this.sale.logEvent(NewSaleEvent.PAYMENT_ERROR_MODAL, { action: 'later' });
    } else if (this.state() === NewSalePaymentState.PAID) {
      this.sale.logEvent(NewSaleEvent.ALMOST_DONE_ACTIVATION_OK);
    }
    this.triggerWaiting.emit();
  }

  private settle(): Observable<unknown> {
    this.isSettling.set(true);
    return this.payment.settle().pipe(finalize(() => this.isSettling.set(false)));
  }
}
