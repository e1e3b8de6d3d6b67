/*
 * Offers phone numbers and their categories for the plan held in the sale's store, and keeps the
 * buyer's choice. What is offered and at which price depends on `isPOP`, which is read from the
 * store each time. The choice lives in three places: a signal for the pages, the store for the
 * order, and a database row that outlasts a restart. Saving and deleting touch all three, while
 * reading tries the signal first and then the row.
 */
import { Service, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, map, of, tap } from 'rxjs';
import { writeAmount } from '../../../core/common/numbers';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { sortByOrder } from '../../../core/common/readers';
import { DAY_MINUTES } from '../../../core/common/times';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { DbService } from '../../../core/storage/db.service';
import { PaymentSchema } from '../../../core/tables/customer';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { SettingKey } from '../../../core/tables/setting-key';
import { EventParams } from '../../../device/analytics/analytics.service';
import { DrawerDismissResult } from '../../../kit/drawer/drawer-options';
import {
  AvailableNumber,
  NumberCategoryItem,
  NumberPrice,
  RANDOM_CATEGORY,
} from '../../tables/available-number';
import { NewSaleEventsService } from '../order/new-sale-events.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { AvailableNumbersService } from './available-numbers.service';

/**
 * Finding, inserting and deleting have to use this same key, or a deleted choice would come back
 * from the database.
 */
const CHOSEN = `${MwProfile.AVAILABLE_MSISDNS}.paid`;

/** The new numbers at the price of the chosen plan, and the one that the buyer has chosen. */
@Service()
export class NumberSalePresentationService {
  private readonly catalog = inject(CatalogService);
  private readonly db = inject(DbService);
  private readonly events = inject(NewSaleEventsService);
  private readonly numbers = inject(AvailableNumbersService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly store = inject(NewSaleStoreService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * Ids that `refuse` has collected. They are held in memory only and filter each later answer of
   * `getPayedAvailableNumbers`.
   */
  private readonly refused = new Set<string>();
  /**
   * Null means that nothing is chosen or that the stored choice has not been read yet;
   * `getAvailableNumber` settles which.
   */
  private readonly chosen = signal<AvailableNumber | null>(null);
  /** The number chosen in this run of the app; ask `getAvailableNumber` for that of an earlier one. */
  readonly availableNumber = this.chosen.asReadonly();

  get planSchema(): PaymentSchema | null {
    return this.store.planSchema;
  }

  /**
   * False also while the schema is null, so `costOf` then takes the `prp` price.
   */
  get isPOP(): boolean {
    return this.planSchema === PaymentSchema.POP;
  }

  /** Whether numbers with a price can be chosen for prepaid plans, too. */
  get isPayedNumberAvailable(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.IS_PAYED_NUMBERS_AVAILABLE);
  }

  /** The price of a number in hryvnias, with the chosen plan. */
  costOf({ price }: { readonly price?: NumberPrice }): number | undefined {
    // Undefined if the number has no price at all, which callers have to handle.
    return this.isPOP ? price?.pop : price?.prp;
  }

  getCategories(): Observable<NumberCategoryItem[]> {
    return defer(() => {
      // An empty list, not an error, tells `NumberListService` that there is nothing to search and
      // that only random numbers can be shown.
      if (!this.isPOP && !this.isPayedNumberAvailable) return of([]);
      return this.numbers.getCategories().pipe(
        map((categories) =>
          sortByOrder(categories, ({ price }) => price?.pop)
            .filter(({ id }) => !this.isPOP || id !== RANDOM_CATEGORY)
            .map((category) => {
              const cost = this.costOf(category);
              // A category without a price is written with the amount 0, so the name is never left
              // without one.
              const name = `${writeAmount(cost ?? 0)} ${this.translate.instant('currency')}`;
              // The category's id becomes `type`, which is what a search later passes back as
              // `category`; its own name moves to `title`, as `name` now holds the price.
              return { name, type: category.id, isActive: false, cost, title: category.name };
            }),
        ),
      );
    });
  }

  getPayedAvailableNumbers(category: string, searchQuery: string): Observable<AvailableNumber[]> {
    // The request is built at the call, but `refused` and `isPOP` are read when the answer
    // arrives, so a number refused in the meantime is left out as well.
    return this.numbers
      .getAvailableNumbers({ searchQuery, category })
      .pipe(
        map((numbers) =>
          sortByOrder(numbers, ({ price }) => price?.pop).filter(
            ({ id, category }) => !this.refused.has(id) && (!this.isPOP || category !== RANDOM_CATEGORY),
          ),
        ),
      );
  }

  getAvailableNumber(): Observable<AvailableNumber | null> {
    return defer(() => {
      const number = this.chosen();
      if (number) return of(number);
      // The stored choice is copied into the signal, so later calls are answered from memory. If
      // no row is found the signal stays null, and the next call asks the database again.
      return this.db.find<AvailableNumber>(CHOSEN).pipe(
        map((entry) => entry?.data ?? null),
        tap((stored) => this.chosen.set(stored)),
      );
    });
  }

  /**
   * Nothing is saved until the result is subscribed to.
   */
  savePayedAvailableNumber(number: AvailableNumber): Observable<AvailableNumber> {
    return defer(() => {
      this.chosen.set(number);
      this.store.phoneNumber = number.id;
      // a number can be chosen even if the phone is full
      this.db.insert(CHOSEN, number, DAY_MINUTES).subscribe({ error: () => undefined });
      return of(number);
    });
  }

  /** Leaves out a number that somebody else has bought, as the stored list may still contain it. */
  refuse({ id }: Pick<AvailableNumber, 'id'>): Observable<unknown> {
    // Takes effect at the call itself, whereas the deletion below waits for a subscriber.
    this.refused.add(id);
    return this.deletePaidNumber();
  }

  /** Removes the chosen number, so that another one has to be chosen. */
  deletePaidNumber(): Observable<unknown> {
    return defer(() => {
      this.chosen.set(null);
      this.store.phoneNumber = '';
      // A failed deletion becomes `false`, as an error here would also make the `forkJoin` in
      // `NewSaleEndService.forget` fail.
      return this.db.delete(CHOSEN).pipe(catchError(() => of(false)));
    });
  }

  /** Tells of the operator's new code. */
  handleDrawerNewSaleCode(): Observable<DrawerDismissResult | undefined> {
    // The wording's `name` serves as the drawer's title and its `link` as the text of the card.
    const { name: title, link: description } = this.wording.getWording(LinkKey.NEW_SALE_OUT_APP_CODE);
    const card = {
      imageUrl: '/assets/images/others/code_new.png',
      description,
      primaryBtn: 'buttons.ok-choice',
    };
    return this.questions.ask(
      { confirmationProperties: [card], isFill: true },
      { title, isDismissible: true, isFill: true },
    );
  }

  logEvent(name: string, params?: EventParams): void {
    this.events.logChoice(name, params);
  }
}
