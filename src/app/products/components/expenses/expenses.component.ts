/*
 * Presents spending by month and leads on to the filters, the allowances tab and the e-mail page.
 * ExpensesState is provided here, so each instance of the tab has its own months, selected index
 * and filters, which child components can inject as well. `cards` turns those months into display
 * data, while the methods either write back to the state or pass a request to shared services
 * before leaving. Changing the tab goes through SharedService, to which ProductsComponent listens.
 */
import { Component, computed, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { MwProfile } from '../../../core/tables/mw-profile';
import { ReportKind } from '../../../core/tables/report';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ExpensesEvent, ProductsTabEvent } from '../../../device/analytics/tables/products-event';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { DrawerService } from '../../../kit/drawer/drawer.service';
import { AddOnsIcon, CoinsIcon, FilterIcon, MailIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { CurrencyFormatterPipe } from '../../../shell/money/currency-formatter.pipe';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { SliderDotsComponent } from '../../../shell/slider-dots/slider-dots.component';
import { SliderComponent } from '../../../shell/slider/slider.component';
import { ExpensesFilter } from '../../services/expense-filters';
import { ExpensesState } from '../../services/expenses-state';
import { SpendingService } from '../../services/spending.service';
import { ExpensesDetailsComponent } from '../expenses-details/expenses-details.component';
import { ExpensesFiltersComponent } from '../expenses-filters/expenses-filters.component';
import { ExpensesOfferComponent } from '../expenses-offer/expenses-offer.component';
import { SwipeDirective } from './swipe.directive';

/** Where the money of the active number went: this month and the last, day by day. */
@Component({
  selector: 'app-expenses',
  imports: [
    ContentTechErrorComponent,
    CurrencyFormatterPipe,
    ExpensesDetailsComponent,
    ExpensesOfferComponent,
    RkBadgeComponent,
    RkButtonComponent,
    RkCardComponent,
    RkIconButtonComponent,
    RkIconComponent,
    SkeletonComponent,
    SliderComponent,
    SliderDotsComponent,
    SwipeDirective,
    TranslatePipe,
  ],
  providers: [ExpensesState],
  templateUrl: './expenses.component.html',
  styleUrl: './expenses.component.scss',
})
export class ExpensesComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly constants = inject(CatalogConstants);
  private readonly drawers = inject(DrawerService);
  private readonly navigation = inject(NavController);
  private readonly navigationData = inject(NavigationDataService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly spending = inject(SpendingService);
  private readonly translate = inject(TranslateService);

  /**
   * Comes from this component's own providers, so the month and the filters are lost when the tab
   * is created anew.
   */
  protected readonly state = inject(ExpensesState);
  protected readonly request = MwProfile.EXPENSES;
  /**
   * Builds one card for each month, with the expenses first. For a month with expenses 12 and
   * payments 20, a customer with top-ups gets two amounts, 12 and 20; for a blocked category only
   * the 12 remains.
   */
  protected readonly cards = computed(() => {
    const category = this.session.getSessionMarketingCategoryKey();
    // for some categories of customers the operator hides what was paid in
    const hasTopUps =
      !category || !this.constants.marketingCategoriesForPaymentBlocking()?.includes(category);
    // The amounts are rebuilt whenever the months, the category or the blocking list change,
    // provided that they are read as signals; the order of the months is kept.
    return this.state.months().map(({ label, expenses, payments }) => ({
      label,
      amounts: [
        { icon: 'coins', title: 'expenses.expenses-for-period', value: expenses },
        ...(hasTopUps ? [{ icon: 'add_ons', title: 'expenses.top-up', value: payments }] : []),
      ],
    }));
  });

  /**
   * Keeps the first change of month out of the analytics. It is cleared only by a call that really
   * changes the index.
   */
  private isFirstSlideChange = true;

  constructor() {
    // Registered in the constructor, before the template is rendered and asks for its icons by
    // name, such as 'coins' and 'add_ons'.
    inject(IconRegistry).registerIcon([AddOnsIcon, CoinsIcon, FilterIcon, MailIcon]);
    this.analytics.logEvent(ProductsTabEvent.EXPENSES_TAB);
  }

  protected selectMonth(index: number): void {
    // A repeated index returns before the flag is touched. With index 1 selected, `selectMonth(1)`
    // does nothing, the next `selectMonth(0)` selects without logging, and a `selectMonth(1)`
    // after that is logged as a swipe.
    if (index === this.state.selectedIndex()) return;
    this.state.selectedIndex.set(index);
    if (!this.isFirstSlideChange) {
      // The index has to lie within `months()`, since the label is read without a check.
      this.analytics.logEvent(ExpensesEvent.SWIPE_MONTH, { month_name: this.state.months()[index].label });
    }
    this.isFirstSlideChange = false;
  }

  /**
   * Opens the filters in a drawer and applies what it returns. Closing it without data leaves the
   * current filters untouched, because `result?.data` is then falsy. Whether there are paid events
   * is read once, on opening.
   */
  protected showFilters(): void {
    this.drawers
      .init<{ filters: readonly ExpensesFilter[] }>(ExpensesFiltersComponent, {
        title: this.translate.instant('expenses.filter-title'),
        isDismissible: true,
        bindings: { filters: this.state.filters, isContainPaidEvents: this.state.hasPaidEvents() },
      })
      .subscribe((result) => result?.data && this.state.apply(result.data.filters));
  }

  /** Leads to the allowances if nothing was spent: the number then uses what its package holds. */
  protected openAllowances(): void {
    // ProductsComponent finds this name at index 3 of its tabs and, unless that tab is already
    // active, starts the tabs anew from there. The string has to match its list exactly, or the
    // request is ignored.
    this.shared.setProductsTabData({ tab: 'products.tabs.allowances' });
  }

  protected openReports(): void {
    // Logged first, whichever format is chosen below and whether or not the navigation succeeds.
    this.analytics.logEvent(ExpensesEvent.SEND_BILL);
    // numbers with a contract start with the bill, not with the report
    if (this.session.isPOP) this.spending.setFormatSendEmail(ReportKind.BILL);
    const { url } = Routes.main.pages.email;
    // Stored under the target's own url before navigating, so that the value is in place when the
    // page opens. It tells whether the current month is empty, not the selected one.
    this.navigationData.set(url, this.state.isCurrentMonthEmpty());
    void this.navigation.navigateForward(url);
  }
}
