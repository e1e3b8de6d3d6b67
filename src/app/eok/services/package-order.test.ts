import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Subject, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { EOkService } from '../../core/account/e-ok.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { EMPTY_DASHBOARD_CARD, EOkDashboardCard } from '../../core/tables/e-ok';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PlanService } from '../../plans/services/plan.service';
import { PpmIssueId } from '../tables/ppm';
import { DashboardCardService } from './dashboard-card.service';
import { PackageActionsService } from './package-actions.service';
import { ServicePackageService } from './service-package.service';

const [OWN, OTHER] = ['671111111', '672222222'];

describe('the order of the monthly package', () => {
  let number: string;
  let orders: number;
  let answer: Subject<object>;
  let status: string;
  let plan: Subject<object>;
  let card: EOkDashboardCard;

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2026, 2, 1) });
    localStorage.clear();
    localStorage.setItem('current_plan_cost', '150');
    [number, orders, answer, status, card] = [OWN, 0, new Subject(), 'STARTED', EMPTY_DASHBOARD_CARD];
    plan = new Subject();
    const diagnostics = {
      get dashboardCard() {
        return card;
      },
      eOkDataValue: [],
      setEOkPPMTitle: () => undefined,
      setEokDashboard: (next: EOkDashboardCard) => (card = next),
    };
    const send = () => {
      orders++;
      return answer;
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: BalanceService, useValue: { getBalanceAmount: () => of({ mma: 200, ama: 0 }) } },
        { provide: CatalogConstants, useValue: { helloTVoiceActivationTime: () => 5000 } },
        { provide: CatalogService, useValue: { settings: () => ({}) } },
        { provide: EOkService, useValue: diagnostics },
        { provide: EventStatusService, useValue: { follow: () => of({ status }) } },
        {
          provide: PlanService,
          useValue: { lastPlan: {}, reloadPlan: () => of(null), getCurrentPlan: () => plan },
        },
        {
          provide: SessionService,
          useValue: { getSession: () => number, getHandPickedAccount: () => null },
        },
        { provide: ToasterService, useValue: { init: () => undefined } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: TransporterService, useValue: { of: send } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '{cost}' }) } },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  it('goes out once for all who want it, and is remembered for its number', () => {
    const packages = TestBed.inject(ServicePackageService);
    const told = vi.fn();
    packages.activate().subscribe(told);
    packages.activate().subscribe(told);
    answer.next({ id: '1', state: 'Passed' });
    expect([orders, told.mock.calls.length]).toEqual([1, 2]);
    expect(packages.isActivationInProgress).toBe(true);
    number = OTHER;
    expect(packages.isActivationInProgress).toBe(false);
    number = OWN;
    vi.advanceTimersByTime(121_000);
    expect(packages.isActivationInProgress).toBe(false);
  });

  it('whose answer got lost is not sent again before the server has told how the package stands', () => {
    const packages = TestBed.inject(ServicePackageService);
    const failed = vi.fn();
    packages.activate().subscribe({ error: failed });
    answer.error({ status: -1 });
    packages.activate().subscribe({ error: failed });
    expect([orders, failed.mock.calls.length]).toEqual([1, 0]);
    plan.next({});
    expect([orders, failed.mock.calls.length]).toEqual([1, 2]);
  });

  it('whose answer got lost has passed when the package is in use now', () => {
    const packages = TestBed.inject(ServicePackageService);
    const told = vi.fn();
    packages.activate().subscribe(told);
    answer.error({ status: -1 });
    plan.next({ monthlyPackageActive: 'true' });
    expect([told.mock.lastCall?.[0].state, packages.isActivationInProgress]).toEqual(['Passed', true]);
  });

  it('that failed after all is not remembered', () => {
    status = 'FAILED';
    const packages = TestBed.inject(ServicePackageService);
    const told = vi.fn();
    packages.activate().subscribe(told);
    answer.next({ id: '1', state: 'Passed' });
    expect([told.mock.lastCall?.[0].state, packages.isActivationInProgress]).toEqual(['FAILED', false]);
  });

  it.each([
    [OWN, 1],
    [OTHER, 0],
  ])('follows a top-up of %s as often as %i, while the other one is not in use', (paid, expected) => {
    TestBed.inject(PackageActionsService).callActivationPPM(null, paid).subscribe();
    expect(orders).toBe(expected);
  });

  it('is asked for by a card that never says "Top up" when nothing is missing', () => {
    const cards = TestBed.inject(DashboardCardService);
    localStorage.setItem('balance', '100');
    cards.showPackage({ title: '', issueID: PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION });
    expect(card).toMatchObject({ cost: 50, buttonText: 'buttons.top-up' });
    localStorage.setItem('balance', '150');
    cards.updatePPMDashboard();
    expect(card).toMatchObject({ cost: null, buttonText: 'buttons.activatePPM' });
  });
});
