import { Service, computed, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, forkJoin, map, of, tap } from 'rxjs';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { AvailableNumber, NumberCategoryItem, RANDOM_CATEGORY } from '../../tables/available-number';
import { NumberSalePresentationService } from './number-sale-presentation.service';

const ALL = 'all';
const ANY_NUMBER = '*';
/** How many free random numbers are offered at a time. */
const RANDOM_COUNT = 3;

/** The numbers on one page of the choice. */
@Service({ autoProvided: false })
export class NumberListService {
  private readonly numbers = inject(NumberSalePresentationService);
  private readonly translate = inject(TranslateService);

  /** The categories of the operator; undefined until they are loaded. */
  private readonly known = signal<readonly NumberCategoryItem[] | undefined>(undefined);
  private readonly found = signal<readonly AvailableNumber[] | undefined>(undefined);

  readonly isFailed = signal(false);
  /** The numbers to choose from; undefined during the first load. */
  readonly list = this.found.asReadonly();
  /** Without categories there are only random numbers, which cannot be searched. */
  readonly isSearchAvailable = computed(() => this.known()?.length !== 0);
  /** The categories, with "All" as the first one. Empty if there is only one to choose from. */
  readonly categories = computed<readonly NumberCategoryItem[]>(() => {
    const known = this.known() ?? [];
    return known.length
      ? [{ name: this.translate.instant('buttons.all'), type: ALL, isActive: true }, ...known]
      : [];
  });

  load(category: NumberCategoryItem | undefined, query: string): Observable<unknown> {
    return defer(() => {
      this.isFailed.set(false);
      // asks again for the categories, as new settings may have brought some
      if (!this.known()?.length) this.known.set(undefined);
      const type = category && category.type !== ALL ? category.type : '';
      const isRandomWanted = !this.numbers.isPOP && !type && query === ANY_NUMBER;
      return forkJoin({
        // the numbers show even if the categories cannot be loaded
        categories: this.getCategories().pipe(catchError(() => of(undefined))),
        random: isRandomWanted ? this.numbers.getPayedAvailableNumbers(RANDOM_CATEGORY, query) : of([]),
        found: defer(() =>
          this.isSearchAvailable() ? this.numbers.getPayedAvailableNumbers(type, query) : of([]),
        ),
      }).pipe(map((answers) => this.show(type, answers)));
    }).pipe(
      tap({
        error: () => {
          this.found.set(undefined);
          this.isFailed.set(true);
        },
      }),
      catchError(() => of(null)),
    );
  }

  private getCategories(): Observable<readonly NumberCategoryItem[] | undefined> {
    const known = this.known();
    return known?.length
      ? of(known)
      : this.numbers.getCategories().pipe(tap((categories) => this.known.set(categories)));
  }

  private show(
    type: string,
    { random, found }: Record<'random' | 'found', readonly AvailableNumber[]>,
  ): void {
    const searched = this.isSearchAvailable() ? found : [];
    const list = [
      ...random.slice(0, RANDOM_COUNT),
      ...(type === RANDOM_CATEGORY ? searched.slice(0, RANDOM_COUNT) : searched),
    ];
    // the same random number can also be among those of all categories
    this.found.set([...new Map(list.map((number) => [number.id, number])).values()]);
    if (!list.length) this.numbers.logEvent(NewSaleEvent.PHONES_SEARCH_EMPTY);
  }
}
