/*
 * Checks how the offered numbers are put together from two answers, with a plain object in place
 * of the service that fetches them. A test changes that object, calls `load` and then reads the
 * signals of the list. The faked answers arrive synchronously, so the signals are settled when
 * `load` returns.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { NumberListService } from './number-list.service';
import { NumberSalePresentationService } from './number-sale-presentation.service';

const gold = { name: '500', type: 'GOLD', isActive: false };
const random = { name: '0', type: 'RK', isActive: false };
const named = (ids: string) => [...ids].map((id) => ({ id }));

describe('NumberListService', () => {
  let numbers: Record<string, unknown>;

  // The injector returns the same list within a test, so a second call works on the state that the
  // first one left.
  const load = (category: typeof gold | undefined, query: string) => {
    const list = TestBed.inject(NumberListService);
    list.load(category, query).subscribe();
    return list;
  };

  beforeEach(() => {
    numbers = {
      isPOP: false,
      getCategories: () => of([random, gold]),
      // both answers contain the number "e"
      getPayedAvailableNumbers: (category: string) => of(named(category === 'RK' ? 'edcba' : 'vwxyze')),
      logEvent: vi.fn(),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        NumberListService,
        { provide: NumberSalePresentationService, useFactory: () => numbers },
      ],
    });
  });

  it.each([
    ['three free numbers before all others', {}, undefined, '*', 'edcvwxyz'],
    ['only what was looked for', {}, undefined, '12?????', 'vwxyze'],
    ['only the chosen category', {}, gold, '*', 'vwxyze'],
    ['three free numbers at a time', {}, random, '*', 'edc'],
    ['no free numbers with a contract', { isPOP: true }, undefined, '*', 'vwxyze'],
    ['free numbers alone where there is no choice', { getCategories: () => of([]) }, undefined, '*', 'edc'],
    [
      'numbers although their categories are not known',
      { getCategories: () => throwError(() => new Error('500')) },
      gold,
      '*',
      'vwxyze',
    ],
  ])('shows %s', (_what, changes, category, query, expected) => {
    // Has to happen before `load`, which reads these members. In the first row "edcba" is cut to
    // "edc", "vwxyze" follows, and the repeated "e" keeps its first place: "edcvwxyz".
    Object.assign(numbers, changes);
    const ids = load(category, query)
      .list()
      ?.map(({ id }) => id);
    expect(ids?.join('')).toBe(expected);
  });

  it('shows no earlier numbers as the answer to a search that failed, and can be asked again', () => {
    const list = load(undefined, '*');
    const { getPayedAvailableNumbers } = numbers;
    numbers['getPayedAvailableNumbers'] = () => throwError(() => new Error('500'));
    load(undefined, '1??????');
    expect([list.isFailed(), list.list()]).toEqual([true, undefined]);
    numbers['getPayedAvailableNumbers'] = getPayedAvailableNumbers;
    load(undefined, '1??????');
    // Six are the letters of "vwxyze" alone, as a query other than `*` adds no random numbers.
    expect([list.isFailed(), list.list()?.length]).toEqual([false, 6]);
  });
});
