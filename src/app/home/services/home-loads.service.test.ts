/*
 * Checks which balance the dashboard shows when the allowances are late or lack money, and when
 * the next steps are looked up. The services that deliver data are replaced by stubs, and each
 * test sets getAllowances before it calls load, as that decides how the figures arrive. Blocks
 * come in parts, so the money tests merge them into one object and compare only the fields that
 * matter.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, NEVER, Observable, Subject, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { OwnWordingsService } from '../../core/settings/own-wordings.service';
import { EvamFacadeService } from '../../device/analytics/evam-facade.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { CountersOrderService } from './counters-order.service';
import { HomeBlocks } from './home-blocks';
import { HomeLoadsService } from './home-loads.service';
import { HomePresentationService } from './home-presentation.service';
import { NextStepsService } from './next-steps.service';

/**
 * The balance here is 100 and the one last seen is 50, so a result shows which source was used.
 * The type allows null so that a test can take the money out.
 */
const stored: {
  readonly mainBalance: { readonly remainingValue: { readonly amount: number } } | null;
  readonly [field: string]: unknown;
} = {
  mainBalance: { remainingValue: { amount: 100 } },
  additionalBalance: null,
  shaping: { isShapingActive: false },
  zones: [],
};

describe('HomeLoadsService', () => {
  const getAllowances = vi.fn<() => Observable<typeof stored>>();
  const loadNextSteps = vi.fn(() => EMPTY);
  let lateWords$: Subject<void>;

  beforeEach(() => {
    lateWords$ = new Subject();
    // With loaded$ empty no later figures come in, so the blocks depend on getAllowances and the
    // stored figures alone.
    const counters = { getAllowances, getStoredAllowances: () => of(stored), loaded$: EMPTY };
    TestBed.configureTestingModule({
      providers: [
        { provide: BalanceService, useValue: { lastSeen: { amount: 50, at: 7 } } },
        { provide: CachedRowWriterService, useValue: {} },
        { provide: CountersOrderService, useValue: { sort: () => [] } },
        { provide: CountersService, useValue: counters },
        { provide: EvamFacadeService, useValue: { getEventsList: () => EMPTY } },
        { provide: HomePresentationService, useValue: {} },
        { provide: MarketingCategoryService, useValue: {} },
        { provide: NextStepsService, useValue: { load: loadNextSteps } },
        { provide: OwnWordingsService, useValue: { late$: lateWords$ } },
        { provide: RelatedPartyService, useValue: { getParentData: () => EMPTY } },
        { provide: SessionService, useValue: { getSession: () => '671111111' } },
        { provide: TokenService, useValue: { isParentTokenExist: true } },
        { provide: WidgetsService, useValue: {} },
      ],
    });
  });

  it('shows the money as it was last seen anywhere when the network keeps silent', async () => {
    vi.useFakeTimers();
    // NEVER forces the fallback to the stored figures after 8000 ms. The clock is moved to 8100
    // ms, which leaves 100 ms for the counters, as they wait for an animation frame.
    getAllowances.mockReturnValue(NEVER);
    let shown: Partial<HomeBlocks> = {};
    const loading = TestBed.inject(HomeLoadsService)
      .load()
      .subscribe((blocks) => (shown = { ...shown, ...blocks }));
    // long enough for all frames to be drawn: one that is left would hold up the next test
    await vi.advanceTimersByTimeAsync(8100);
    loading.unsubscribe();
    vi.useRealTimers();
    // Old figures take their money from lastSeen when there is one, so 50 wins over the stored
    // 100.
    expect(shown).toMatchObject({ mainBalance: 50, balanceAt: 7 });
  });

  it.each([
    ['the last that was seen', { amount: 50, at: 7 }, { mainBalance: 50, balanceAt: 7, hasNoMoney: false }],
    ['that none came', null, { mainBalance: null, hasNoMoney: true }],
  ])('shows %s where the allowances come without money', (_, lastSeen, expected) => {
    // This has to come before the first inject, since TestBed accepts no overrides once its
    // injector exists.
    TestBed.overrideProvider(BalanceService, { useValue: { lastSeen } });
    getAllowances.mockReturnValue(of({ ...stored, mainBalance: null }));
    let shown: Partial<HomeBlocks> = {};
    // The money block is emitted synchronously and is caught before the unsubscribe, which then
    // drops the counters that wait for a frame.
    TestBed.inject(HomeLoadsService)
      .load()
      .subscribe((blocks) => (shown = { ...shown, ...blocks }))
      .unsubscribe();
    // Without money in the allowances, lastSeen fills in 50 and 7; if that is null too, hasNoMoney
    // becomes true.
    expect(shown).toMatchObject(expected);
  });

  it('looks for what to do next without waiting for our words, and again when they come late', async () => {
    getAllowances.mockReturnValue(of(stored));
    // The mock is shared by the whole suite, so calls from earlier tests could be counted here.
    loadNextSteps.mockClear();
    const loading = TestBed.inject(HomeLoadsService).load().subscribe();
    // The service comes from a dynamic import, so its first call happens some time after load is
    // subscribed.
    await vi.waitFor(() => expect(loadNextSteps).toHaveBeenCalledTimes(1));
    lateWords$.next();
    // The import is done by now, so the late words lead to the second call synchronously and no
    // wait is needed.
    expect(loadNextSteps).toHaveBeenCalledTimes(2);
    loading.unsubscribe();
  });
});
