import { Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, distinctUntilChanged, map, merge, of, skip, Subject, switchMap, tap } from 'rxjs';
import { AddonsPresentationService } from '../../../addons/services/addons-presentation.service';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { injectRetries } from '../../../core/common/retries';
import { injectReturns } from '../../../core/common/returns';
import { SessionService } from '../../../core/session/session.service';
import { AddonServices } from '../../../core/tables/addon-services';
import { ToolbarType } from '../../../core/tables/appearance';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ProductsTabEvent } from '../../../device/analytics/tables/products-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkTabItemComponent } from '../../../kit/tabs/rk-tab-item.component';
import { RkTabsComponent } from '../../../kit/tabs/rk-tabs.component';
import { PlanService } from '../../../plans/services/plan.service';
import { ScrollToTopComponent } from '../../../shell/history/scroll-to-top.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AddOnsComponent } from '../../components/addons-tab/add-ons.component';
import { AllowancesDetailsComponent } from '../../components/allowances-tab/allowances-details.component';
import { ExpensesComponent } from '../../components/expenses/expenses.component';
import { TariffComponent } from '../../components/tariff-tab/tariff.component';
import { ExpensesOfferService } from '../../services/expenses-offer.service';

const TABS = [
  'products.tabs.plan',
  'products.tabs.add-ons',
  'products.tabs.expenses',
  'products.tabs.allowances',
] as const;
const ADD_ONS = 1;
const SCROLL_DURATION = 100;
/** If the page is scrolled further than this, in pixels, it takes longer to get back to the top. */
const FAR_FROM_TOP = 200;

/** What the active number has: its plan, its add-ons, its expenses and what is left of its package. */
@Component({
  selector: 'app-products',
  imports: [
    AddOnsComponent,
    AllowancesDetailsComponent,
    ExpensesComponent,
    PageComponent,
    RkButtonComponent,
    RkStickyWrapperComponent,
    RkTabItemComponent,
    RkTabsComponent,
    ScrollToTopComponent,
    TariffComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './products.component.html',
  styleUrl: './products.component.scss',
})
export class ProductsComponent implements ViewWillEnter, ViewWillLeave {
  private readonly addonServices = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly reads = new Subject<void>();

  protected readonly shared = inject(SharedService);
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly tabs = TABS;
  /** The number's add-ons; null while they load. */
  protected readonly addons = signal<AddonServices | null>(null);
  protected readonly areAddonsFailed = signal(false);
  /** The recommended add-ons. Empty if they cannot be loaded, as the tariff tab can do without them. */
  protected readonly recommended = computed(
    () => this.addons()?.recommended ?? (this.areAddonsFailed() ? [] : null),
  );
  protected readonly tariff = viewChild(TariffComponent);

  private readonly page = viewChild.required(PageComponent);
  /** The tab to show first. A new object creates all tabs anew. */
  protected readonly start = signal<{ readonly index: number }>({ index: 0 });
  protected readonly activeIndex = linkedSignal(() => this.start().index);

  private readonly scrollPosition = toSignal(this.shared.getScrollPosition().pipe(whileOnView()), {
    initialValue: 0,
  });
  protected readonly isScrollButtonShow = computed(() => this.scrollPosition() > FAR_FROM_TOP);
  private readonly offer = inject(ExpensesOfferService).offer;
  protected readonly scrollButtonPosition = computed(() => (this.offer() ? '100px' : '16px'));

  constructor() {
    this.shared
      .getProductsTabData()
      .pipe(takeUntilDestroyed())
      .subscribe((request) => this.show(request?.tab));
    const session = inject(SessionService);
    const otherNumbers = session.selectedAccount$.pipe(
      map(() => session.getSession()),
      distinctUntilChanged(),
      skip(1),
      tap(() => this.forget()),
    );
    const retries = injectRetries();
    // `refreshPlan` is among these, as another plan has other add-ons
    const { refreshPlan } = inject(PlanService);
    merge(this.reads, retries, injectReturns(), otherNumbers, this.addonServices.changed$, refreshPlan)
      .pipe(
        switchMap(() => {
          this.areAddonsFailed.set(false);
          return this.addonServices.getServices().pipe(catchError(() => of(null)));
        }),
        takeUntilDestroyed(),
      )
      .subscribe((addons) => {
        if (addons) this.addons.set(addons);
        // a failed reload leaves the old add-ons on screen, without an error
        this.areAddonsFailed.set(!this.addons());
      });
  }

  ionViewWillEnter(): void {
    this.reads.next();
  }

  ionViewWillLeave(): void {
    this.page().scrollToTop(SCROLL_DURATION);
  }

  protected select(index: number): void {
    this.activeIndex.set(index);
    if (index !== ADD_ONS) return;
    this.analytics.logEvent(ProductsTabEvent.ADDONS_TAB);
    this.reads.next();
  }

  /** Shows the tab, unless it is open: then it handles the request itself. */
  private show(tab: string | undefined): void {
    const index = TABS.findIndex((name) => name === tab);
    if (index >= 0 && index !== this.activeIndex()) this.start.set({ index });
  }

  /** Clears the page when another number is taken into use, which must not see this one's data. */
  private forget(): void {
    this.addons.set(null);
    this.start.set({ index: this.activeIndex() });
  }
}
