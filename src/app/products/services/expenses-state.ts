import { Service, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, filter, forkJoin, map, merge, of, skip, startWith, switchMap } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { SharedService } from '../../core/bus/shared.service';
import { dateParams, formatMoment, parseMoment } from '../../core/common/dates';
import { kyivClock } from '../../core/common/kyiv-time';
import { injectRetries } from '../../core/common/retries';
import { CatalogService } from '../../core/settings/catalog.service';
import { ExpenseItem } from '../../core/tables/history';
import { SettingKey } from '../../core/tables/setting-key';
import { PhonebookContact } from '../../shell/phone-book/phonebook-contact';
import { ContactNamesService } from './contact-names.service';
import { ExpensesFilter, chosenKeys, createFilters, filterSpending, startingKeys } from './expense-filters';
import { getTotalExpenses, groupByDay, isPaid, nameParties } from './expense-items';
import { ExpensesService } from './expenses.service';

interface History {
  readonly charges: readonly ExpenseItem[];
  readonly topUps: readonly ExpenseItem[];
}

type Load = History | 'running' | 'failed';

const CURRENT_MONTH = 1;

/** "yyyy-MM" */
type Month = string;

/** The data of the expenses tab, while it is open. */
@Service({ autoProvided: false })
export class ExpensesState {
  private readonly catalog = inject(CatalogService);
  private readonly expenses = inject(ExpensesService);
  private readonly translate = inject(TranslateService);

  private readonly load = signal<Load>('running');
  private readonly phonebook = signal<readonly PhonebookContact[] | null>(null);
  /** The filters that were applied in the drawer, for each month. */
  private readonly applied = signal<Readonly<Partial<Record<Month, readonly ExpensesFilter[]>>>>({});
  /** The last and the current month, as of the latest load of the history. */
  private readonly shownMonths = signal(lastAndCurrentMonth(), {
    equal: ([one], [other]) => one === other,
  });

  private readonly history = computed(() => {
    const load = this.load();
    return typeof load === 'string' ? null : load;
  });

  /** The selected month: 0 is the last one, 1 the current one. */
  readonly selectedIndex = signal(CURRENT_MONTH);

  private readonly selectedMonth = computed(() => this.shownMonths()[this.selectedIndex()]);

  readonly isTechError = computed(() => {
    const load = this.load();
    return load !== 'running' && (load === 'failed' || this.isSwitchedOff());
  });

  /** The two cards with the sums of the months. They have no amounts while these load. */
  readonly months = computed(() => {
    const history = this.history();
    return this.shownMonths().map((month) => ({
      label: this.labelOf(month),
      ...(history && {
        expenses: getTotalExpenses(ofMonth(history.charges, month)),
        payments: getTotalExpenses(ofMonth(history.topUps, month)),
      }),
    }));
  });

  /** The charges of the selected month; null while they load. */
  readonly charges = computed(() => {
    const history = this.history();
    return history && ofMonth(history.charges, this.selectedMonth());
  });

  /** Whether the other month has any charges. */
  readonly hasOtherMonth = computed(
    () => !!ofMonth(this.history()?.charges ?? [], this.shownMonths()[1 - this.selectedIndex()]).length,
  );

  /** Whether nothing was spent in the current month yet, as on its first day. */
  readonly isCurrentMonthEmpty = computed(
    () => !ofMonth(this.history()?.charges ?? [], this.shownMonths()[CURRENT_MONTH]).length,
  );

  readonly hasPaidEvents = computed(() => this.charges()?.some(isPaid) ?? false);

  private readonly startingFilters = computed(() =>
    createFilters(this.charges() ?? [], this.history()?.charges ?? [], {
      paid: this.translate.instant('buttons.paid'),
      free: this.translate.instant('buttons.free'),
    }),
  );

  /** The filters of the drawer. Those that were tapped but not applied are kept for its next opening. */
  readonly filters = linkedSignal<readonly ExpensesFilter[]>(
    () => this.applied()[this.selectedMonth()] ?? this.startingFilters(),
  );

  readonly activeFilters = computed(() => {
    const applied = this.applied()[this.selectedMonth()];
    return applied ? chosenKeys(applied) : startingKeys(this.startingFilters());
  });

  readonly days = computed(() => {
    const charges = this.charges();
    return (
      charges && groupByDay(nameParties(filterSpending(charges, this.activeFilters()), this.phonebook()))
    );
  });

  constructor() {
    const retries = injectRetries().pipe(map(() => true));
    // a new balance in the header means that there are new charges or payments
    const changes = inject(BalanceService)
      .watchBalanceChanged()
      .pipe(
        skip(1),
        // the first balance comes while the first expenses are still loading, and is no change
        filter((isChanged) => isChanged && this.load() !== 'running'),
        map(() => {
          this.expenses.outdate();
          return false;
        }),
      );
    // the month may have changed while the app was in the background
    const newMonths = inject(SharedService)
      .getAppState()
      .pipe(
        filter(({ isActive }) => isActive && lastAndCurrentMonth()[0] !== this.shownMonths()[0]),
        map(() => false),
      );
    merge(retries, changes, newMonths)
      .pipe(
        startWith(true),
        switchMap((isFirst) => this.getExpensesAndPaymentsForTwoMonth(isFirst)),
        takeUntilDestroyed(),
      )
      .subscribe((load) => {
        this.load.set(load);
        this.shownMonths.set(lastAndCurrentMonth());
      });
    inject(ContactNamesService)
      .getContacts()
      .pipe(takeUntilDestroyed())
      .subscribe((phonebook) => this.phonebook.set(phonebook));
  }

  apply(filters: readonly ExpensesFilter[]): void {
    this.applied.update((applied) => ({ ...applied, [this.selectedMonth()]: filters }));
  }

  private labelOf(month: Month): string {
    const { full, year } = dateParams(parseMoment(`${month}-01`));
    return `${this.translate.instant(`months.${full}`)} ${year}`;
  }

  private isSwitchedOff(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.TECH_SCREEN_EXPENSES);
  }

  /** Loads both months. The old data stay on screen until the new ones have come. */
  private getExpensesAndPaymentsForTwoMonth(isFirst: boolean): Observable<Load> {
    const shown = isFirst ? 'running' : this.load();
    return forkJoin([this.expenses.getBalanceHistoryDetail(), this.expenses.getPayment()]).pipe(
      map(([{ interactionItem: charges = [] }, { interactionItem: topUps = [] }]) => ({ charges, topUps })),
      catchError(() => of(isFirst || typeof shown === 'string' ? ('failed' as const) : shown)),
      startWith(shown),
    );
  }
}

function ofMonth(items: readonly ExpenseItem[], month: Month): ExpenseItem[] {
  return items.filter(({ day }) => day.startsWith(month));
}

function lastAndCurrentMonth(): Month[] {
  const now = kyivClock(new Date());
  return [new Date(now.getFullYear(), now.getMonth(), 0), now].map((day) => formatMoment(day).slice(0, 7));
}
