/*
 * Feeds PackagePartsService from subjects and notes each set of parts it emits as plan id, balance
 * and roaming. The setup brings it to one complete entry; the tests then make a part load again
 * and check when the next entry may come.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject, Subscription } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { PlanService } from '../../plans/services/plan.service';
import { PackagePartsService } from './package-parts.service';

describe('PackagePartsService', () => {
  let plan$: Subject<{ id: string }>;
  let addons$: Subject<{ roaming: string }>;
  // These three outlive a single test. Only the balance remembers its last value, so the setup
  // puts it back to 200.
  const refreshPlan = new Subject<true>();
  const changed$ = new Subject<void>();
  const balance$ = new BehaviorSubject(200);
  let seen: unknown[];
  let watching: Subscription;

  beforeEach(() => {
    vi.useFakeTimers();
    [plan$, addons$, seen] = [new Subject(), new Subject(), []];
    TestBed.configureTestingModule({
      providers: [
        { provide: AddonsPresentationService, useValue: { changed$, getServices: () => addons$ } },
        { provide: BalanceService, useValue: {} },
        { provide: CountersService, useValue: { getBalance: () => balance$ } },
        { provide: PlanService, useValue: { refreshPlan, getPlainPlan: () => plan$ } },
      ],
    });
    balance$.next(200);
    watching = TestBed.inject(PackagePartsService)
      .watch()
      .subscribe(({ plan, balance, services }) => seen.push([plan?.id, balance, services?.roaming]));
    // The plan alone emits nothing, as the add-ons are still undefined; their answer completes the
    // first entry.
    plan$.next({ id: 'old' });
    addons$.next({ roaming: 'old' });
  });
  afterEach(() => {
    watching.unsubscribe();
    vi.useRealTimers();
  });

  it.each([
    ['the plan', () => refreshPlan.next(true), () => plan$.next({ id: 'new' }), ['new', 0, 'old']],
    ['the add-ons', () => changed$.next(), () => addons$.next({ roaming: 'new' }), ['old', 0, 'new']],
  ])('tells nothing while %s may be old', (_, ask, answer, parts) => {
    ask();
    // The new balance arrives while a part is loading, so it is held back and shows up together
    // with the answer, in one entry.
    balance$.next(0);
    expect(seen).toEqual([['old', 200, 'old']]);
    answer();
    expect(seen.slice(1)).toEqual([parts]);
  });

  it('goes on with what it knows of add-ons that take long, or cannot be had again', () => {
    changed$.next();
    // After 5000 ms the timer gives null, which `known` turns into the old add-ons; the later
    // error takes the same path.
    vi.advanceTimersByTime(5000);
    addons$.error(new Error());
    expect(seen.at(-1)).toEqual(['old', 200, 'old']);
  });
});
