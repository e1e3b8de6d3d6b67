import { Component, computed, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { EMPTY, Observable, catchError, filter, of, startWith, switchMap, tap } from 'rxjs';
import { onBackButton } from '../../../core/common/back-button';
import { injectRetries } from '../../../core/common/retries';
import { whileShown } from '../../../core/common/while-shown';
import { ToolbarType } from '../../../core/tables/appearance';
import { OrderState, OrderType } from '../../../core/tables/product-order';
import { Routes } from '../../../core/tables/routes';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { CompletionComponent } from '../../components/completion/completion.component';
import { InfoCollectionStepComponent } from '../../components/info-collection-step/info-collection-step.component';
import { SimCardStepComponent } from '../../components/sim-card-step/sim-card-step.component';
import { NewSaleEndService } from '../../services/finish/new-sale-end.service';
import { NewSaleEventsService } from '../../services/order/new-sale-events.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { NewSaleQuestionsService } from '../../services/order/new-sale-questions.service';
import { NewSaleView } from '../../services/order/new-sale-view';
import { NewSalePaymentService } from '../../services/pay/new-sale-payment.service';

const { availablePlans, greeting, numberSale } = Routes.connections.pages;

/** The steps that this page shows. For all others it opens another page. */
const STEPS: readonly NewSaleView[] = [NewSaleView.SIM, NewSaleView.DETAILS, NewSaleView.PAYMENT];

/** Leads through the purchase of a new number. The order decides on the step, even days later. */
@Component({
  selector: 'app-new-sale',
  imports: [
    CompletionComponent,
    ContentTechErrorComponent,
    InfoCollectionStepComponent,
    PageComponent,
    RkSpinnerComponent,
    SimCardStepComponent,
    ToolbarComponent,
  ],
  templateUrl: './new-sale.component.html',
  styleUrl: './new-sale.component.scss',
})
export class NewSaleComponent {
  private readonly end = inject(NewSaleEndService);
  private readonly events = inject(NewSaleEventsService);
  private readonly navigation = inject(NavController);
  private readonly payment = inject(NewSalePaymentService);
  private readonly questions = inject(NewSaleQuestionsService);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly views = NewSaleView;
  protected readonly request = OrderType.NEW_SALE;
  protected readonly view = this.sale.view;
  protected readonly title = this.sale.pageTitle;
  protected readonly isLoading = signal(true);
  protected readonly isFailed = signal(false);
  /** The buyer has a SIM card, and enters its number. */
  protected readonly isSimExist = signal(false);
  /** Nothing was ordered yet: the buyer may simply go back. */
  protected readonly isNew = computed(() => !this.sale.order() && !this.isReturning());
  /** An order cannot be given up if the operator works on it, or if it may have been paid. */
  protected readonly isAbortable = computed(() => {
    const { state = OrderState.ACKNOWLEDGED } = this.sale.order() ?? {};
    const isPaid = this.view() === NewSaleView.PAYMENT && this.payment.isOpen();
    return state === OrderState.ACKNOWLEDGED && !isPaid;
  });

  /** The buyer comes back to an order of earlier. */
  private readonly isReturning = signal(!!inject(ActivatedRoute).snapshot.queryParams['state']);
  /** The order has ended while the page was open, and the buyer is led away. */
  protected readonly isOver = computed(() => this.hadOrder() && !this.sale.order());
  private readonly hadOrder = signal(false);

  constructor() {
    const retries$ = injectRetries();
    // loads again for every return to the page, as the plan or the number may have been changed
    whileShown(() =>
      retries$.pipe(
        startWith(null),
        switchMap(() => this.load()),
      ),
    ).subscribe();
    const isWelcome$ = toObservable(
      computed(() => !this.isLoading() && this.view() === NewSaleView.GREETING),
    );
    // any part of the app can find out that the number works
    whileShown(() => isWelcome$.pipe(filter(Boolean))).subscribe(() => this.goOn());
    onBackButton(() => this.goBack());
  }

  protected goOn(): void {
    this.hadOrder.set(!!this.sale.order());
    this.events.orderState(this.sale.order());
    switch (this.view()) {
      case NewSaleView.PLANS:
        return this.leaveFor(availablePlans.url, { initializer: 'config' });
      case NewSaleView.NUMBERS:
        return this.leaveFor(numberSale.url);
      case NewSaleView.GREETING:
        return this.leaveFor(greeting.url);
      default:
        this.isLoading.set(false);
    }
  }

  protected goBack(): void {
    if (this.isSimExist() && this.view() === NewSaleView.SIM) return this.isSimExist.set(false);
    void this.navigation.pop().then((isDone) => isDone || this.end.leave());
  }

  protected close(): void {
    if (!this.sale.order()) return this.end.leave();
    // the failure was explained, and nothing has changed
    this.sale.handleCloseModal().subscribe({ error: () => undefined });
  }

  protected leave(): void {
    this.end.leave();
  }

  private load(): Observable<unknown> {
    this.isFailed.set(false);
    // after a return to a step of this page, what is on screen stays during the load
    this.isLoading.set(!this.sale.order() || !STEPS.includes(this.view()));
    return this.sale.getOrder().pipe(
      // the time for which the number is reserved may have ended meanwhile
      switchMap((order) => (order ? this.questions.handleGuardModal() : of(null))),
      tap(() => {
        if (this.end.isLeaving) return;
        // the earlier order has ended, so the sale begins again
        if (!this.sale.order()) this.isReturning.set(false);
        this.goOn();
      }),
      catchError(() => {
        this.isLoading.set(false);
        this.isFailed.set(true);
        return EMPTY;
      }),
    );
  }

  private leaveFor(url: string, queryParams?: Readonly<Record<string, string>>): void {
    this.isLoading.set(true);
    void this.navigation.navigateRoot(url, { queryParams, animationDirection: 'forward' });
  }
}
