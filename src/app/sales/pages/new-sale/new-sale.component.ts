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

/** They are taken on this page, the others lead elsewhere. */
const STEPS: readonly NewSaleView[] = [NewSaleView.SIM, NewSaleView.DETAILS, NewSaleView.PAYMENT];

/** Leads through the purchase of a new number. Where it stands is read from the order, today as after days. */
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
  /** What the operator works on, and what is paid or may be, cannot be given up. */
  protected readonly isAbortable = computed(() => {
    const { state = OrderState.ACKNOWLEDGED } = this.sale.order() ?? {};
    const isPaid = this.view() === NewSaleView.PAYMENT && this.payment.isOpen();
    return state === OrderState.ACKNOWLEDGED && !isPaid;
  });

  /** The buyer comes back to an order of earlier. */
  private readonly isReturning = signal(!!inject(ActivatedRoute).snapshot.queryParams['state']);
  /** There was an order a moment ago: the buyer is on the way out. */
  protected readonly isOver = computed(() => this.hadOrder() && !this.sale.order());
  private readonly hadOrder = signal(false);

  constructor() {
    const retries$ = injectRetries();
    // also after another plan, or another number, was chosen; who has left meanwhile is led nowhere
    whileShown(() =>
      retries$.pipe(
        startWith(null),
        switchMap(() => this.load()),
      ),
    ).subscribe();
    const isWelcome$ = toObservable(
      computed(() => !this.isLoading() && this.view() === NewSaleView.GREETING),
    );
    // whoever has found out that the number works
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
    // a failure was told of, and leaves everything as it is
    this.sale.handleCloseModal().subscribe({ error: () => undefined });
  }

  protected leave(): void {
    this.end.leave();
  }

  private load(): Observable<unknown> {
    this.isFailed.set(false);
    // who comes back from a look at the numbers finds everything in its place
    this.isLoading.set(!this.sale.order() || !STEPS.includes(this.view()));
    return this.sale.getOrder().pipe(
      // the number may have been kept for long enough while the buyer was choosing
      switchMap((order) => (order ? this.questions.handleGuardModal() : of(null))),
      tap(() => {
        if (this.end.isLeaving) return;
        // what was ordered earlier has come to nothing: the buyer begins anew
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
