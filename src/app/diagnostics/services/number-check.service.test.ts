/*
 * Runs the real NumberCheckService together with the real EOkService, while the services around
 * them are replaced by small stubs. One test lets the checks end with nothing wrong and then puts
 * in an issue, to see that the state still turns to an error. The other taps a card that belongs
 * to a number no longer on view, and records in a list which work the tap has set off. Both get
 * their stubs from `provide`, which has to run before the first `inject`.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, of } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import {
  CardAction,
  EMPTY_DASHBOARD_CARD,
  EOK_CATEGORY_PHONE,
  EOkDashboardCard,
  EOkState,
} from '../../core/tables/e-ok';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AdditionalPPMService } from './additional-ppm.service';
import { DashboardCardService } from './dashboard-card.service';
import { NumberCheckService } from './number-check.service';
import { PackageActionsService } from './package-actions.service';
import { UNKNOWN_PACKAGE, toPpmInfo } from './package-state';
import { PaidIssuesService } from './paid-issues.service';
import { PpmService } from './ppm.service';

/**
 * `as const` keeps 'POP' as a literal type; otherwise it would widen to string.
 */
const contract = { plan: { paymentSchema: 'POP' as const }, balance: 0, reserve: 0 };

describe('NumberCheckService', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    ['of a contract', toPpmInfo(contract, () => ({ name: '', link: '' }))],
    ['of which nothing is known', UNKNOWN_PACKAGE],
  ])('tells of a block that is found late, with a package %s', (_, info) => {
    // The stub has no `services`, so `checkPackage` goes on to `giveUp` for both rows: for the
    // contract because of that gap, for UNKNOWN_PACKAGE by identity.
    provide([{ provide: PpmService, useValue: { get: () => of(info) } }]);
    const diagnostics = TestBed.inject(EOkService);
    const states: EOkState[] = [];
    diagnostics.getEOkState().subscribe(({ state }) => states.push(state));
    diagnostics.countDefaultDelay().subscribe();
    // The run has to stay subscribed, as `giveUp` goes on listening to the data for the first
    // issue after it has set the state to OK.
    TestBed.inject(NumberCheckService).run().subscribe();
    vi.advanceTimersByTime(7000);
    expect(states.at(-1)).toBe(EOkState.OK);
    // No time passes between this call and the check: the new item has to reach `giveUp` and
    // change the state synchronously.
    diagnostics.putCategory({ ...EOK_CATEGORY_PHONE, items: [{ title: 'blocked' }] });
    expect(states.at(-1)).toBe(EOkState.ERROR);
  });

  // Only the first row passes the guard of `handleCard`: a package without a cost counts as an
  // order, which is for the tapped number. A cost of 50, or an action of its own, makes the card
  // depend on the number on view, so the answer is false and the list stays empty.
  it.each<[string, Partial<EOkDashboardCard>, string | null]>([
    ['orders the package that was asked for', { isPPM: true, cost: null }, 'package of 671111111'],
    ['opens no payment for the package', { isPPM: true, cost: 50 }, null],
    ['opens no payment for another reason', { cost: 50 }, null],
    ['leads to nothing that belongs to the card', { additionalPPMAction: CardAction.ACTIVATE }, null],
  ])('after a switch of number a tap on the card of the one before %s', (_, card, done) => {
    const work: string[] = [];
    provide([
      { provide: AskedNumberService, useValue: { isOnView: (number: string) => number === '672222222' } },
      {
        provide: PackageActionsService,
        useValue: {
          // The entry is written at the call itself. A cost of null leaves the label 'package of
          // …', while 50 would give 'package50 of …'.
          eOkDashBoardPPMAction: (cost: number | null, number: string) =>
            of(void work.push(`package${cost ?? ''} of ${number}`)),
          eOkDashBoardAction: () => work.push('payment'),
        },
      },
      {
        provide: AdditionalPPMService,
        useValue: { handleCardAction: () => of(void work.push('card')) },
      },
    ]);
    const tapped: EOkDashboardCard = { ...EMPTY_DASHBOARD_CARD, ...card };
    TestBed.inject(NumberCheckService).handleCard(tapped, false, '671111111').subscribe();
    expect(work).toEqual(done ? [done] : []);
  });
});

/**
 * Of several providers for one token Angular takes the last, so `more` has to stay at the end to
 * replace a default. The streams are NEVER, which keeps the side checks merged in `run` silent
 * without completing them.
 */
function provide(more: readonly Provider[]): void {
  TestBed.configureTestingModule({
    providers: [
      { provide: AdditionalPPMService, useValue: { getCard$: () => NEVER } },
      { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
      { provide: AskedNumberService, useValue: {} },
      { provide: BalanceService, useValue: { watchBalanceChanged: () => NEVER } },
      { provide: CountersService, useValue: { loaded$: NEVER } },
      { provide: BlockService, useValue: { getBlocks: () => NEVER } },
      { provide: DashboardCardService, useValue: {} },
      { provide: PackageActionsService, useValue: {} },
      { provide: PaidIssuesService, useValue: {} },
      { provide: PpmService, useValue: {} },
      { provide: SessionService, useValue: { getSession: () => '671111111' } },
      { provide: WordingService, useValue: { getWording: () => ({ name: '', link: 'found' }) } },
      ...more,
    ],
  });
}
