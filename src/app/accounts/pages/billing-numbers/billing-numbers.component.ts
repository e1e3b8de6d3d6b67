import { Component, computed, inject, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PersonalAccountEvent } from '../../../device/analytics/tables/products-event';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { SearchIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';
import { FormatPersonalAccountPipe } from '../../../kit/pipes/format-personal-account.pipe';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { FormatSimPipe } from '../../../kit/pipes/format-sim.pipe';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AccountListComponent } from '../../components/account-list/account-list.component';
import { rowsThatFit } from '../../components/account-list/rows-that-fit';
import { AccountNumber, AccountNumbersService } from '../../services/account-numbers.service';

const { profile } = Routes.main.pages;

/** The numbers of one account. */
@Component({
  selector: 'app-billing-numbers',
  imports: [
    AccountListComponent,
    FormatPersonalAccountPipe,
    FormatPhonePipe,
    FormatSimPipe,
    PageComponent,
    RkEmptyPageComponent,
    RkListItemComponent,
    RkOutlinedInputComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [AccountNumbersService],
  templateUrl: './billing-numbers.component.html',
  styleUrl: '../account-page.scss',
})
export class BillingNumbersComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly wordings = inject(CatalogConstants);

  private readonly field = viewChild(RkOutlinedInputComponent);
  private opened?: AccountNumber;

  protected readonly numbers = inject(AccountNumbersService);
  protected readonly accountNumber = inject(ActivatedRoute).snapshot.params['accountNumber'] as string;
  protected readonly emptySearch = this.wordings.msisdnEmptySearch;
  protected readonly emptyAccount = this.wordings.emptyPersonalAccount;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly itemHeight = 81;
  protected readonly fitting = rowsThatFit(this.itemHeight);
  protected readonly hasSearch = computed(
    () => this.numbers.isSearchResult() || this.numbers.quantity() > this.fitting,
  );

  constructor() {
    inject(IconRegistry).registerIcon([SearchIcon]);
  }

  ionViewWillEnter(): void {
    if (this.opened) this.numbers.refresh(this.opened);
    else this.numbers.open(this.accountNumber);
    this.opened = undefined;
  }

  protected resetSearchResult(): void {
    this.numbers.reset();
    this.field()?.write('');
  }

  protected handleNavigation(number: AccountNumber): void {
    const { accountNumber } = this;
    // where a number that was searched for stands in the whole list is not known
    const { msisdn, offset } = { ...number, ...(this.numbers.isSearchResult() && { offset: 0 }) };
    this.opened = number;
    this.analytics.logEvent(PersonalAccountEvent.USER);
    void this.navigation.navigateForward(profile.url, { queryParams: { accountNumber, msisdn, offset } });
  }
}
