/*
 * Sends the order of the package through the real services, from the button or a top-up down to
 * the request, and checks how often it goes out and what is remembered of it. The stubs read the
 * variables declared at the top of the suite at the moment they are called, so a test steers the
 * order by assigning to them midway: `number` switches the account, `plan` changes what the
 * operator knows, `answer` delivers the reply. `beforeEach` sets them anew. Advancing the fake
 * clock by 0 ms lets pending promises finish before a result is read.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Observable, Subject, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { OrderEnd } from '../../core/orders/order';
import { ORDER_FOLLOWERS } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { EMPTY_DASHBOARD_CARD, EOkDashboardCard } from '../../core/tables/e-ok';
import { OrderKind } from '../../core/tables/orders';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PackageFollowerService } from '../../plans/services/package-follower.service';
import { PlanService } from '../../plans/services/plan.service';
import { PpmIssueId } from '../tables/ppm';
import { ServicePackageResult } from '../tables/service-package';
import { DashboardCardService } from './dashboard-card.service';
import { PackageActionsService } from './package-actions.service';
import { ServicePackageService } from './service-package.service';

const [OWN, OTHER] = ['671111111', '672222222'];

describe('the order of the monthly package', () => {
  let number: string;
  let orders: number;
  // One subject stands for the reply to any request. It keeps no value for late subscribers, so a
  // test has to send the order first and answer afterwards.
  let answer: Subject<object>;
  let status: string;
  let plan: object | null;
  let card: EOkDashboardCard;
  let account$: Subject<null>;
  let told: string[];

  beforeEach(() => {
    // Sets the clock as well as the timers, so that the outcome does not depend on the day of the
    // run.
    vi.useFakeTimers({ now: new Date(2026, 2, 1) });
    localStorage.clear();
    // The tests are built around this price: the stubbed balance of 200 covers it, and the plan
    // below costs the same, so by default nothing holds an order back.
    localStorage.setItem('current_plan_cost', '150');
    localStorage.setItem(`${OWN}.mw_token`, '{"access_token":"token"}');
    [number, orders, answer, status, card] = [OWN, 0, new Subject(), 'STARTED', EMPTY_DASHBOARD_CARD];
    [account$, told] = [new Subject(), []];
    plan = { recurrentCost: 150 };
    const diagnostics = {
      // A getter, as a plain property would keep the card of the setup and miss those set later.
      get dashboardCard() {
        return card;
      },
      eOkDataValue: [],
      setEOkPPMTitle: () => undefined,
      setEokDashboard: (next: EOkDashboardCard) => (card = next),
    };
    // Counts only requests for the package; others get the same subject as an answer but leave
    // `orders` as it is.
    const send = (_: unknown, { headers }: MwRequest) => {
      if (headers['profile'] === 'SERVICE-PACKAGE') orders++;
      return answer;
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: BalanceService, useValue: { getBalanceAmount: () => of({ mma: 200, ama: 0 }) } },
        { provide: CountersService, useValue: { renew: () => of(null) } },
        { provide: CatalogConstants, useValue: { helloTVoiceActivationTime: () => 5000 } },
        { provide: CatalogService, useValue: { settings: () => ({}) } },
        { provide: EOkService, useValue: diagnostics },
        { provide: EventStatusService, useValue: { follow: () => of({ status }), hasEnded: () => of(null) } },
        {
          provide: PlanService,
          useValue: {
            lastPlan: {},
            reloadPlan: () => undefined,
            askOperator: () => of(plan),
            // Reads `plan` when called, so a plan assigned after the setup is the one that
            // `findChange` compares with the offer.
            getCurrentPlan: () => of(plan),
          },
        },
        {
          provide: SessionService,
          useValue: {
            getSession: () => number,
            getParentSession: () => OWN,
            getHandPickedAccount: () => null,
            selectedAccount$: account$,
          },
        },
        {
          provide: CachedRowWriterService,
          useValue: {
            distrust: () => undefined,
            // Treats the row as old each time, so the look before an order goes to
            // `getCurrentPlan` and not to a cached plan.
            askIfOld: (_row: string, ask: () => Observable<unknown>) => ask(),
          },
        },
        {
          provide: ORDER_FOLLOWERS,
          useValue: { [OrderKind.PACKAGE]: () => Promise.resolve(PackageFollowerService) },
        },
        {
          provide: OrderWordsService,
          useValue: {
            // Has to return an observable, because `servicePackageActivate` subscribes to it when
            // the look fails.
            explain: () => of(undefined),
            describe: () => undefined,
            tell: (_order: unknown, { state }: OrderEnd) => told.push(state),
          },
        },
        { provide: ToasterService, useValue: { init: () => undefined } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: TransporterService, useValue: { of: send } },
        {
          provide: WordingService,
          useValue: { getWording: () => ({ name: '', link: '{cost}' }), find: () => undefined },
        },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  // Orders directly, without the look that PackageActionsService takes first. It hands back a
  // function instead of the result, as the answer usually comes later and the value would still be
  // undefined here.
  const activate = async () => {
    let result: ServicePackageResult | null | undefined;
    TestBed.inject(ServicePackageService)
      .activate()
      .subscribe((told) => (result = told));
    await vi.advanceTimersByTimeAsync(0);
    return () => result;
  };

  it('goes out once for all who want it, and is under way for its number until the plan tells of it', async () => {
    const packages = TestBed.inject(ServicePackageService);
    // The second call comes while the first is unanswered; both have to share one request and get
    // the same result.
    const [one, other] = [await activate(), await activate()];
    answer.next({ id: '1', state: 'Passed' });
    await vi.advanceTimersByTimeAsync(0);
    expect([orders, one()?.state, other()?.state]).toEqual([1, 'Passed', 'Passed']);
    expect(packages.isActivationInProgress).toBe(true);
    // What is under way belongs to a number: after the switch there is no order to see, and after
    // the switch back it is there again.
    number = OTHER;
    expect([packages.isActivationInProgress, packages.orderedAt]).toEqual([false, null]);
    number = OWN;
    plan = { monthlyPackageActive: 'true' };
    await vi.advanceTimersByTimeAsync(21_000);
    expect(packages.isActivationInProgress).toBe(false);
    // The order is no longer in progress, yet the time of it stays known, unlike after a failure.
    expect(packages.orderedAt).not.toBeNull();
  });

  it.each([
    ['is in use now', { monthlyPackageActive: 'true' }, 'Passed', false],
    ['may still come', {}, undefined, true],
  ])('whose answer got lost leaves no second time while the package %s', async (_, now, state, isOpen) => {
    const packages = TestBed.inject(ServicePackageService);
    const result = await activate();
    // The plan changes only after the request has gone out, so it is the look after the lost
    // answer that meets the new one.
    plan = now;
    answer.error({ status: -1 });
    await vi.advanceTimersByTimeAsync(0);
    expect([result()?.state, packages.isActivationInProgress]).toEqual([state, isOpen]);
    // With the package still open, a second try must not send anything, so the count stays at 1.
    if (isOpen) await activate();
    expect(orders).toBe(1);
  });

  // In the first row the reply is 'Passed' but the status that follows is 'FAILED', and the later
  // word counts. In the second the reply itself refuses. Either way `orderedAt` is null again and
  // the next call makes it two requests.
  it.each([
    ['failed after all', { id: '1', state: 'Passed' }, 'FAILED'],
    ['was refused for want of money', { state: 'Negative' }, 'Negative'],
  ])('that %s can be sent again at once', async (_, reply, state) => {
    status = 'FAILED';
    const result = await activate();
    answer.next(reply);
    await vi.advanceTimersByTimeAsync(0);
    expect([result()?.state, TestBed.inject(ServicePackageService).orderedAt]).toEqual([state, null]);
    await activate();
    expect(orders).toBe(2);
  });

  // The balance stub gives 200 for both numbers, which covers 150, so no waiting time is needed.
  // What stops the second row is the comparison with the number of the session:
  // `callActivationPPM` answers with its fallback.
  it.each([
    [OWN, 1],
    [OTHER, 0],
  ])('follows a top-up of %s as often as %i, while the other one is not in use', async (paid, expected) => {
    TestBed.inject(PackageActionsService).callActivationPPM(null, paid).subscribe();
    await vi.advanceTimersByTimeAsync(0);
    expect(orders).toBe(expected);
  });

  // Traced through `findChange`: 150 against 150 is no change, so the order goes out. 210 is
  // 'priced-anew', and a package in use is 'renewed'; neither is ordered. A plan of null throws,
  // which ends in an explanation instead of an order.
  it.each([
    ['as it was', { recurrentCost: 150 }, 1],
    ['dearer', { recurrentCost: 210 }, 0],
    ['in use by now', { recurrentCost: 150, monthlyPackageActive: true }, 0],
    ['unknown', null, 0],
  ])('leaves a button that was shown for 150 while the package is %s', async (_, now, expected) => {
    plan = now;
    TestBed.inject(PackageActionsService).servicePackageActivate().subscribe();
    await vi.advanceTimersByTimeAsync(0);
    expect(orders).toBe(expected);
  });

  it('holds nobody back who goes on to another number', async () => {
    // One mock serves both `next` and `complete`, so a result followed by completion would count
    // as two calls. A single call shows that the switch ends the wait with just one signal.
    const done = vi.fn();
    TestBed.inject(ServicePackageService).activate().subscribe({ next: done, complete: done });
    await vi.advanceTimersByTimeAsync(0);
    number = OTHER;
    account$.next(null);
    expect(done).toHaveBeenCalledOnce();
    // The reply comes after the subscriber has gone on, and the order is still followed: its end
    // is told once, and it is under way when the first number returns.
    answer.next({ id: '1', state: 'Passed' });
    await vi.advanceTimersByTimeAsync(0);
    expect(told).toEqual(['accepted']);
    number = OWN;
    expect(TestBed.inject(ServicePackageService).isActivationInProgress).toBe(true);
  });

  // The cost is what the balance lacks of 150, in whole hryvnias rounded up: 150 - 100 = 50, and
  // 150 + 62.4 = 212.4 gives 213. At a balance of 150 nothing is missing, so the cost becomes null
  // and the button offers to activate.
  it('is asked for by a card that never says "Top up" when nothing is missing', () => {
    const cards = TestBed.inject(DashboardCardService);
    localStorage.setItem('balance', '100');
    cards.showPackage({ title: '', issueID: PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION });
    expect(card).toMatchObject({ cost: 50, buttonText: 'buttons.top-up' });
    localStorage.setItem('balance', '-62.4');
    cards.updatePPMDashboard();
    expect(card).toMatchObject({ cost: 213 });
    localStorage.setItem('balance', '150');
    cards.updatePPMDashboard();
    expect(card).toMatchObject({ cost: null, buttonText: 'buttons.activate-for' });
  });

  it('leaves a card that asks for the rest once some of a large debt is paid', () => {
    // The amount in the text is grouped with a no-break space, so looking for the bare digits 1250
    // would not find it.
    const debt = { ...EMPTY_DASHBOARD_CARD, cost: 1250, content: 'Top up 1\u00a0250 UAH' };
    TestBed.inject(DashboardCardService).setEokDashboardAmount(debt, 950);
    expect(card).toMatchObject({ cost: 950, content: 'Top up 950 UAH' });
  });
});
