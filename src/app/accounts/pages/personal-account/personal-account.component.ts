/*
 * Lists the personal accounts page by page, filters them by the typed text and opens the chosen
 * one. `listed` holds the loaded pages and `found` what a search at the operator has added;
 * `known` joins them and `rows` filters the result. Loading a page and searching run
 * independently, each with its own subscription and its own failure. `isFailed` and `retry` bring
 * the two together and have to agree on which failure comes first.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription, take } from 'rxjs';
import { BillingAccount, PersonalAccountService } from '../../../core/account/personal-account.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PersonalAccountEvent } from '../../../device/analytics/tables/products-event';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { ACCOUNT_MASK, FormatPersonalAccountPipe } from '../../../kit/pipes/format-personal-account.pipe';
import { PageComponent } from '../../../shell/page/page.component';
import { SearchBarComponent } from '../../../shell/search-bar/search-bar.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AccountListComponent } from '../../components/account-list/account-list.component';
import { rowsThatFit } from '../../components/account-list/rows-that-fit';

/**
 * A text of exactly this length, such as 300000000017, is a whole account number and can be asked
 * for at the operator. Anything shorter just filters the known accounts.
 */
const ACCOUNT_LENGTH = 12;

/** Lets the owner choose one of the personal accounts. */
@Component({
  selector: 'app-personal-account',
  imports: [
    AccountListComponent,
    FormatPersonalAccountPipe,
    PageComponent,
    RkEmptyPageComponent,
    RkListItemComponent,
    SearchBarComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './personal-account.component.html',
  styleUrl: '../account-page.scss',
})
export class PersonalAccountComponent {
  private readonly accounts = inject(PersonalAccountService);
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);

  protected readonly emptySearch = inject(CatalogConstants).personalAccountEmptySearch;
  protected readonly mask = ACCOUNT_MASK;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly itemHeight = 56;
  protected readonly fitting = rowsThatFit(this.itemHeight);

  protected readonly searchValue = signal('');
  protected readonly hasMore = signal(false);
  /**
   * Null means that no page has come yet, an empty array that the owner has no accounts; `isEmpty`
   * depends on the difference.
   */
  private readonly listed = signal<readonly BillingAccount[] | null>(null);
  /** Accounts that the operator has found by their number, and that are not in the loaded pages. */
  private readonly found = signal<readonly BillingAccount[]>([]);
  private readonly isPageFailed = signal(false);
  /**
   * Also 'over' when no search was started, so that an empty result may then be shown as final.
   */
  private readonly search = signal<'over' | 'running' | 'failed'>('over');
  private page = Subscription.EMPTY;
  private answer = Subscription.EMPTY;

  protected readonly isEmpty = computed(() => this.listed()?.length === 0);
  /**
   * A search hides an older failure of a page while it runs, and its own failure comes first. The
   * page's failure shows again once the search is over.
   */
  protected readonly isFailed = computed(
    () => this.search() === 'failed' || (this.search() === 'over' && this.isPageFailed()),
  );
  /**
   * With rows of 56 pixels in a window of 840, (840 - 56) / 56 gives 14, so the search appears
   * from the fifteenth listed account.
   */
  protected readonly hasSearch = computed(() => (this.listed()?.length ?? 0) > this.fitting);
  /** The accounts that match the search; null while they are still being looked for. */
  protected readonly rows = computed(() => {
    const rows = this.known().filter(({ id }) => id.includes(this.searchValue()));
    // Without a match, a running or failed search gives null and not an empty list, which would
    // claim that the account does not exist.
    return this.listed() && (rows.length || this.search() === 'over') ? rows : null;
  });

  /** An account on a page that was not loaded yet is found by its whole number only: there may be more. */
  protected readonly isUncertain = computed(
    () => this.hasMore() && this.searchValue().length < ACCOUNT_LENGTH,
  );

  /**
   * A found account may come again with a page that is loaded later; the set of ids then drops the
   * found copy, so no row appears twice.
   */
  private readonly known = computed(() => {
    const listed = this.listed() ?? [];
    const ids = new Set(listed.map(({ id }) => id));
    return [...listed, ...this.found().filter(({ id }) => !ids.has(id))];
  });

  ionViewWillEnter(): void {
    if (this.accounts.billingAccounts.length) this.list(this.accounts.billingAccounts);
    else this.getBillingList();
  }

  protected getBillingList(): void {
    // One page at a time: a call while the last request is still running is ignored.
    if (!this.page.closed) return;
    this.isPageFailed.set(false);
    this.page = this.accounts
      .getBillingList()
      .pipe(take(1))
      .subscribe({
        next: (accounts) => this.list(accounts),
        error: () => this.isPageFailed.set(true),
      });
  }

  protected handleChangeValue(value: string): void {
    this.searchValue.set(value);
    // Must come before the new state is set: a late answer to the previous text could otherwise
    // change it. Setting 'over' also clears an earlier failure.
    this.answer.unsubscribe();
    this.search.set('over');
    const isListed = this.known().some(({ id }) => id === value);
    if (value.length === ACCOUNT_LENGTH && !isListed) this.searchAccount(value);
  }

  protected retry(): void {
    // The text is still the one that failed, since each change of it sets the search back to
    // 'over'.
    if (this.search() === 'failed') this.searchAccount(this.searchValue());
    else this.getBillingList();
  }

  protected handleNavigate(account: string): void {
    this.analytics.logEvent(PersonalAccountEvent.ACCOUNT);
    void this.navigation.navigateForward(`${Routes.main.pages.personalAccount.url}/${account}`);
  }

  private searchAccount(account: string): void {
    this.search.set('running');
    // The previous search has ended here in both cases: `handleChangeValue` unsubscribes from it,
    // and `retry` comes after its error.
    this.answer = this.accounts
      .searchBillingNumber(account)
      .pipe(take(1))
      .subscribe({
        next: (accounts) => {
          // Found accounts stay for later searches, so the same number is not asked for twice. An
          // empty answer adds nothing, and `rows` becomes an empty list.
          this.found.update((found) => [...found, ...accounts]);
          this.search.set('over');
        },
        error: () => this.search.set('failed'),
      });
  }

  /**
   * Replaces the whole list, so the service has to pass all accounts loaded so far and not just
   * the newest page. `hasMoreAccounts` is read at this moment and must be up to date by then.
   */
  private list(accounts: readonly BillingAccount[]): void {
    this.listed.set(accounts);
    this.hasMore.set(this.accounts.hasMoreAccounts);
  }
}
