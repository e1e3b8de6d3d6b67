/*
 * Runs PaidIssuesService against stubs and a real SharedService, through which one top-up is
 * announced. The stubs write to two arrays, and the balance subject starts at -12.4, so each case
 * can compare the settled package issues, the balance and the card after a synchronous run.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { SharedService } from '../../core/bus/shared.service';
import {
  BarringKey,
  EOK_CATEGORY_PHONE,
  EOK_CATEGORY_TARIFF,
  EOkAction,
  EOkDashboardCard,
} from '../../core/tables/e-ok';
import { DashboardCardService } from './dashboard-card.service';
import { PaidIssuesService } from './paid-issues.service';
import { PpmService } from './ppm.service';

const action = EOkAction.TOP_UP;
const barringKey = BarringKey.LOW_BALANCE;
/**
 * The barringKey keeps this issue from the package service even when its 13 are paid.
 */
const barring = { title: 'Blocked', action, barringKey, topUpAmount: 13 };
const tariff = { title: 'No package', action, topUpAmount: '60' };

describe('PaidIssuesService', () => {
  // 10 leaves 3 of 13 on the card and lifts the balance to -2.4; 13 settles the card but not the
  // 60, so the balance becomes 0.6; 60 covers both issues, so the balance is left as it was.
  it.each([
    [10, [], -2.4, ['rest 3']],
    [13, [], 0.6, ['wait']],
    [60, ['No package'], -12.4, ['wait']],
  ])(
    '%i UAH, wherever they were paid, settle %j, and blocks are told anew',
    (amount, settled, balance, card) => {
      const done: string[] = [];
      const shown: string[] = [];
      const reportAnew = vi.fn(() => of(null));
      const balance$ = new BehaviorSubject(-12.4);
      const dashboardCard: EOkDashboardCard = { barringKey, cost: 13 };
      const eOkDataValue = [
        { ...EOK_CATEGORY_TARIFF, items: [tariff] },
        { ...EOK_CATEGORY_PHONE, items: [barring] },
      ];
      const cards = {
        setEokDashboardAmount: (_card: EOkDashboardCard, rest: number) => void shown.push(`rest ${rest}`),
        updatePPMCacheTime: () => of(shown.push('wait')),
      };
      TestBed.configureTestingModule({
        providers: [
          { provide: BlockService, useValue: { reportAnew } },
          { provide: CountersService, useValue: { balance$ } },
          { provide: DashboardCardService, useValue: cards },
          { provide: EOkService, useValue: { dashboardCard, eOkDataValue } },
          {
            provide: PpmService,
            useValue: { changePPMDBData: ([{ title }]: [typeof tariff]) => done.push(title) },
          },
        ],
      });
      // Creating the service is what subscribes it to top-ups, so it comes before the amount is
      // set.
      TestBed.inject(PaidIssuesService);
      TestBed.inject(SharedService).setTopUpValue(amount);
      expect([done, balance$.value, shown]).toEqual([settled, balance, card]);
      expect(reportAnew).toHaveBeenCalledOnce();
    },
  );
});
