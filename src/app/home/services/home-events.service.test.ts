/*
 * Runs the events service inside a small page with real routing and a real session, and checks
 * when figures are loaded, cleared or kept. The mocked `load` answers after `LATENCY` with the
 * number that was active when it was called, so a figure of the wrong number is easy to recognise.
 * The page merges what `getBlocks` emits into its blocks, which the tests read. Time is faked, so
 * a test can stop one millisecond before an answer. After the setup the first load is still on its
 * way, and a test that wants figures has to wait for it.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, Subject, delay, map, of } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { FirstActivityService } from '../../core/account/first-activity.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { SharedService } from '../../core/bus/shared.service';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { SessionService } from '../../core/session/session.service';
import { DbService } from '../../core/storage/db.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { NavigatorService } from '../../device/links/navigator.service';
import { NetworkService } from '../../device/network.service';
import { NetworkStatus } from '../../device/tables/network';
import { HomeBlocks, LOADING_BLOCKS } from './home-blocks';
import { HomeEventsService } from './home-events.service';
import { HomeLoadsService } from './home-loads.service';
import { HomePresentationService } from './home-presentation.service';
import { HomeReloadsService } from './home-reloads.service';

/**
 * The ids are digits only, as the mocked balance is made from them with `Number`.
 */
const OWNER = { id: '671112233', text: 'Я' };
const MUM = { id: '671112244', text: 'Мама' };
/**
 * Milliseconds that the mocked `load` takes to answer.
 */
const LATENCY = 100;

/** Keeps what the dashboard would show. */
@Component({ selector: 'app-home', template: '', providers: [HomeEventsService, HomeReloadsService] })
class HomeComponent {
  /**
   * Static, so that the tests can still read the last blocks after the router has destroyed the
   * page.
   */
  static blocks: HomeBlocks;

  readonly events = inject(HomeEventsService);

  constructor() {
    // A fresh copy for each page, because `Object.assign` below writes into it and
    // `LOADING_BLOCKS` must stay untouched.
    HomeComponent.blocks = { ...LOADING_BLOCKS };
    // The changes are partial: a field that they do not name keeps its value.
    this.events.getBlocks().subscribe((changes) => Object.assign(HomeComponent.blocks, changes));
  }
}

@Component({ selector: 'app-details', template: '' })
class DetailsComponent {}

describe('HomeEventsService', () => {
  const load = vi.fn();
  const notify = vi.fn();
  // Made anew for each test, so that no listener from an earlier one hears it.
  let connection$: Subject<NetworkStatus>;
  let harness: RouterTestingHarness;
  let session: SessionService;

  /** The mocked balance is the number itself, which tells for whom it was loaded. */
  const shown = () => HomeComponent.blocks.mainBalance;
  // The async variant also lets promises settle between the timers, which the router needs.
  const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

  beforeEach(async () => {
    vi.useFakeTimers();
    // `load` and `notify` are shared by the tests, and without this their calls would add up.
    vi.clearAllMocks();
    localStorage.clear();
    connection$ = new Subject();
    // The session is read when `load` is called, not when the answer comes: a load begun for
    // 671112233 answers 671112233 even if the number changes meanwhile. Setting this before each
    // test also undoes a `mockReturnValue` from an earlier one.
    load.mockImplementation(() =>
      of(session.getSession()).pipe(
        delay(LATENCY),
        map((number) => ({ mainBalance: Number(number), countersByZone: [] })),
      ),
    );
    // Mocks that return EMPTY complete without a value and so trigger no load. The session,
    // `SharedService` and `HomeReloadsService` are the real ones.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'home', component: HomeComponent },
          { path: 'details', component: DetailsComponent },
          { path: 'not-yet', component: DetailsComponent, canActivate: [() => false] },
        ]),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: DbService, useValue: { insert: () => of(null), find: () => of(null) } },
        { provide: FirstActivityService, useValue: { send: () => EMPTY } },
        { provide: HomeLoadsService, useValue: { load, getPhones: () => EMPTY, outdateFigures: () => {} } },
        { provide: HomePresentationService, useValue: { sessionChangingNotification: notify } },
        { provide: NavigatorService, useValue: { homeAction$: EMPTY } },
        { provide: NetworkService, useValue: { getDisconnectionState: () => connection$ } },
        { provide: RelatedPartyService, useValue: { getRelatedPartyUpdate: () => EMPTY } },
        { provide: TranslateService, useValue: {} },
      ],
    });
    // The session is set before the page opens, because opening home starts the first load, and
    // that reads the active number.
    session = TestBed.inject(SessionService);
    session.setParentSession(OWNER.id);
    session.setSession(OWNER);
    harness = await RouterTestingHarness.create('home');
  });
  afterEach(() => vi.useRealTimers());

  it('never shows the figures of one number after a switch to another', async () => {
    await wait(LATENCY);
    expect(shown()).toBe(Number(OWNER.id));

    // The old figures go at once, before an answer is there. Counted from the opening of the page,
    // the number changes back at 199 milliseconds, the answer for `MUM` is due at 200 and must be
    // dropped, and the owner's new one comes at 299.
    session.changeSessionTrigger$.next(MUM);
    expect(shown()).toBeNull();
    await wait(LATENCY - 1);
    session.changeSessionTrigger$.next(OWNER);
    await wait(1);
    expect(shown()).toBeNull();
    await wait(LATENCY - 1);
    expect(shown()).toBe(Number(OWNER.id));
    expect(notify.mock.calls).toEqual([[MUM], [OWNER]]);
  });

  it('keeps the figures of a number that has changed until the new ones are there', async () => {
    await wait(LATENCY);
    load.mockReturnValue(of({ mainBalance: 1 }).pipe(delay(LATENCY)));
    // Null means that the number is still the same but its data has changed, so the old figures
    // stay for 99 milliseconds and give way at 100.
    session.changeSessionTrigger$.next(null);
    await wait(LATENCY - 1);
    expect(shown()).toBe(Number(OWNER.id));
    await wait(1);
    expect(shown()).toBe(1);
  });

  it('shows the own number again after a look at the details of another one, by whatever road', async () => {
    const shared = TestBed.inject(SharedService);
    await wait(LATENCY);
    // With this flag set first, the visit changes the session without a notification, and the
    // blocks keep the owner's balance while the details are open.
    shared.isSilentSwitchingAccounts$.next(true);
    session.visitAccount(MUM, OWNER);
    await harness.navigateByUrl('details');
    await wait(LATENCY);
    expect(shown()).toBe(Number(OWNER.id));

    // Coming home ends the visit: the session returns to the owner and the flag is cleared, so
    // that a later switch does not count as silent.
    await harness.navigateByUrl('home');
    expect(session.getSession()).toBe(OWNER.id);
    expect(shared.isSilentSwitchingAccounts$.value).toBe(false);
    expect(notify).not.toHaveBeenCalled();
  });

  it('shows nothing that was asked while calls acted for another number, and loads again when it is back', async () => {
    // Leaves home before the first answer is due, so the blocks are still empty when calls begin
    // to act for `MUM`.
    await harness.navigateByUrl('details');
    session.setHandPickedAccount(MUM);
    await wait(LATENCY);
    expect(shown()).toBeNull();

    session.deleteHandPickedAccount();
    // Opens a new page with new blocks. The balance was null until now, so it can only come from
    // the load that this page starts.
    await harness.navigateByUrl('home');
    await wait(LATENCY);
    expect(shown()).toBe(Number(OWNER.id));
  });

  // The first address is the same route with another query, and the second is refused by its
  // guard, so neither builds a new page. The visit has to end all the same, or home would go on
  // with the number of `MUM`.
  it.each(['home?phone=missing', 'not-yet'])(
    'stays with the own number when %s does not open',
    async (url) => {
      const shared = TestBed.inject(SharedService);
      await wait(LATENCY);
      shared.isSilentSwitchingAccounts$.next(true);
      session.visitAccount(MUM, OWNER);
      await TestBed.inject(Router).navigateByUrl(url);
      expect(session.getSession()).toBe(OWNER.id);
    },
  );

  it('shows what came anew while the phone was offline or the app put aside', async () => {
    const shared = TestBed.inject(SharedService);
    await wait(LATENCY);
    // Losing the connection loads nothing. Getting it back loads without delay, hence no wait
    // before the count.
    connection$.next(NetworkStatus.DISCONNECTED);
    expect(load).toHaveBeenCalledTimes(1);
    connection$.next(NetworkStatus.CONNECTED);
    expect(load).toHaveBeenCalledTimes(2);

    // Becoming active right after a load starts no other one. A minute later, going aside and
    // coming back does.
    shared.setAppState({ isActive: true });
    expect(load).toHaveBeenCalledTimes(2);
    await wait(60_000);
    shared.setAppState({ isActive: false });
    shared.setAppState({ isActive: true });
    expect(load).toHaveBeenCalledTimes(3);
  });

  it('a pull shows placeholders and loads after four seconds; a retry loads at once', async () => {
    await wait(LATENCY);
    // This is the retry: the count rises from 1 to 2 without a wait.
    TestBed.inject(ContentTechScreenService).setHandleRefresh(true);
    expect(load).toHaveBeenCalledTimes(2);

    // The component provides the service itself, so the instance is taken from the page on view;
    // `TestBed.inject` would not return that one.
    const { events } = harness.routeDebugElement!.componentInstance as HomeComponent;
    const diagnostics = TestBed.inject(EOkService);
    expect(diagnostics.isPending).toBe(true);
    // The pull clears the figures right away but puts off the load: still 2 calls after 3999
    // milliseconds, the third at 4000. The diagnostics stay pending when it begins.
    events.handleRefresh();
    expect(diagnostics.isPending).toBe(true);
    expect(shown()).toBeNull();
    await wait(3999);
    expect(load).toHaveBeenCalledTimes(2);
    await wait(1);
    expect(load).toHaveBeenCalledTimes(3);
  });
});
