/*
 * Reports one low-balance barring at a balance of -4 and checks whether it also takes over the
 * dashboard card. The barring logic and its memory are the real ones; the diagnostics are mocks
 * that record the calls.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, of } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { EMPTY_DASHBOARD_CARD } from '../../core/tables/e-ok';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { BarringCode } from '../tables/blockers';
import { BarringReportService } from './barring-report.service';

describe('BarringReportService', () => {
  // The last column is the number of cards set. A card with `isPPM` must stay, as its 155 hryvnias
  // cover the 5 that a balance of -4 asks for.
  it.each([
    ['asks for the money that lifts the barring', EMPTY_DASHBOARD_CARD, 1],
    ['leaves the card to the package, which costs more and lifts it as well', { isPPM: true, cost: 155 }, 0],
  ])('%s', (_what, dashboardCard, cards) => {
    // `putCategory` returns undefined here, so the issue does not count as news and no event is
    // logged.
    const diagnostics = {
      dashboardCard,
      endCheck: vi.fn(),
      keepOnly: vi.fn(),
      putCategory: vi.fn(),
      setEOkPPMTitle: vi.fn(),
      setEokDashboard: vi.fn(),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CallNumberService, useValue: { of: () => '671112233' } },
        { provide: CatalogService, useValue: { settings: () => ({}) } },
        {
          provide: CountersService,
          useValue: { getBalance: () => of(-4), balance$: new BehaviorSubject(-4) },
        },
        { provide: EOkService, useValue: diagnostics },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    // Taken from the default table, which the report falls back to as the settings hold no
    // barrings.
    const barring = { serviceCode: BarringCode.lowBalance, description: 'No money' };
    TestBed.inject(BarringReportService)
      .report({ id: '1', graceBarring: true, graceBarrings: [barring] })
      .subscribe();
    // Holds in both cases: the package keeps its card, but the issue itself is still listed.
    expect(diagnostics.putCategory).toHaveBeenCalledOnce();
    expect(diagnostics.setEokDashboard).toHaveBeenCalledTimes(cards);
  });
});
