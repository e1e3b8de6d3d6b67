/*
 * Shows the numbers of the account in the route, page by page and with a search, and leads from a
 * row to its details or to a greeting. AccountNumbersService holds the loaded pages and the
 * search, AccountSalesService the numbers from sales; the component provides both, so they end
 * with it. Entering the page loads the first numbers, or refreshes the number that was opened
 * before. `opened` carries that number from the tap to the return, so it must be set before
 * leaving and cleared after use.
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PersonalAccountEvent } from '../../../device/analytics/tables/products-event';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { SearchIcon } from '../../../kit/icons/app-icons';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';
import { FormatPersonalAccountPipe } from '../../../kit/pipes/format-personal-account.pipe';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { FormatSimPipe } from '../../../kit/pipes/format-sim.pipe';
import { NumberPurchaseService } from '../../../sales/services/begin/number-purchase.service';
import { GreetingParams } from '../../../sales/tables/greeting';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AccountListComponent } from '../../components/account-list/account-list.component';
import { rowsThatFit } from '../../components/account-list/rows-that-fit';
import { AccountNumber, AccountNumbersService } from '../../services/account-numbers.service';
import { AccountSalesService } from '../../services/account-sales.service';

const { profile } = Routes.main.pages;
const { greeting } = Routes.connections.pages;

/** The numbers of one account. */
@Component({
  selector: 'app-billing-numbers',
  imports: [
    AccountListComponent,
    FormatPersonalAccountPipe,
    FormatPhonePipe,
    FormatSimPipe,
    PageComponent,
    RkButtonComponent,
    RkEmptyPageComponent,
    RkIconComponent,
    RkListItemComponent,
    RkOutlinedInputComponent,
    RkStickyWrapperComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [AccountNumbersService, AccountSalesService],
  templateUrl: './billing-numbers.component.html',
  styleUrl: '../account-page.scss',
})
export class BillingNumbersComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly navigationData = inject(NavigationDataService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly wordings = inject(CatalogConstants);

  private readonly field = viewChild(RkOutlinedInputComponent);
  private opened?: AccountNumber;

  protected readonly numbers = inject(AccountNumbersService);
  protected readonly sales = inject(AccountSalesService);
  /** New numbers are added to the whole list only: a search shows just what the operator has found. */
  protected readonly rows = computed(() =>
    this.numbers.text() || this.numbers.isSearchResult()
      ? this.numbers.shown()
      : this.sales.addTo(this.numbers.shown()),
  );
  protected readonly saleNote = this.wordings.newNumberOrderInProgress;
  protected readonly infoIcon = InfoCircleIcon.name;
  /**
   * Taken once from the route: a later change of the parameter would not reach this field or the
   * services.
   */
  protected readonly accountNumber = inject(ActivatedRoute).snapshot.params['accountNumber'] as string;
  protected readonly emptySearch = this.wordings.msisdnEmptySearch;
  protected readonly emptyAccount = this.wordings.emptyPersonalAccount;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly itemHeight = 81;
  /**
   * Needs `itemHeight` to be initialized above it. In a window 800 pixels high, (800 - 56) / 81 is
   * 9.2, so 9 rows fit and the search appears from the tenth loaded number. The value stays the
   * same when the window changes its size later.
   */
  protected readonly fitting = rowsThatFit(this.itemHeight);
  /**
   * `quantity` counts the loaded numbers of the whole account and not the matches, so the field
   * does not vanish while typing narrows the rows.
   */
  protected readonly hasSearch = computed(
    () => this.numbers.isSearchResult() || this.numbers.quantity() > this.fitting,
  );

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon, SearchIcon]);
  }

  /**
   * Ionic calls this before each entry, also on the return from a page that was opened on top,
   * when the constructor does not run again. `open` keeps pages that are already loaded, so
   * calling it once more asks for nothing.
   */
  ionViewWillEnter(): void {
    // Asks again just for the page with this number and puts it in the old one's place, so the
    // other pages and a search result stay.
    if (this.opened) this.numbers.refresh(this.opened);
    else this.numbers.open(this.accountNumber);
    // Without this, a later return from a greeting or a purchase would refresh a number that was
    // not opened this time.
    this.opened = undefined;
    this.sales.open(this.accountNumber);
  }

  /**
   * The service empties its own text and goes back to the whole list, which needs no request if
   * its pages are loaded. The visible input is emptied separately, if there is one at that moment.
   */
  protected resetSearchResult(): void {
    this.numbers.reset();
    this.field()?.write('');
  }

  /**
   * Opens the purchase just as `startSale` does; the logged event alone tells a continued draft
   * from a new sale.
   */
  protected continueSale(): void {
    this.analytics.logEvent(PersonalAccountEvent.NEW_SALE_DRAFT, { initializer: 'new-sale-pa' });
    this.purchase.open();
  }

  protected startSale(): void {
    this.analytics.logEvent(NewSaleEvent.START, { initializer: 'new-sale-pa' });
    this.purchase.open();
  }

  protected handleNavigation(number: AccountNumber): void {
    const { accountNumber } = this;
    // Leaves before `opened` is set, so the return from the greeting does not refresh a number
    // that may be in no loaded page.
    if (this.sales.isNew(number)) return this.welcome();
    // the place of a found number in the whole list is not known, so its page looks from the start
    const { msisdn, offset } = { ...number, ...(this.numbers.isSearchResult() && { offset: 0 }) };
    // Keeps the row with its own offset, even where the details page gets 0. `refresh` needs the
    // place within the list shown here: a number from the second page of a search keeps 100.
    this.opened = number;
    this.analytics.logEvent(PersonalAccountEvent.USER);
    void this.navigation.navigateForward(profile.url, { queryParams: { accountNumber, msisdn, offset } });
  }

  /** A number that was just bought has no details at the operator yet: its greeting shows instead. */
  private welcome(): void {
    const params: GreetingParams = {
      initializer: LinkKey.NEW_SALE_GREETING_PA,
      phoneNumber: '',
      accountNumber: this.accountNumber,
      isMultiAvailable: false,
      isESim: false,
      email: '',
      activationCode: '',
    };
    // Has to come before the navigation, because the greeting's parameters travel through this
    // service and not in the address.
    this.navigationData.set(greeting.url, params);
    void this.navigation.navigateForward(greeting.url);
  }
}
