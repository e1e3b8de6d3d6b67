/*
 * Checks that the sums and days of the expenses state follow the calendar across the turn of a
 * month. Each test picks its moment with start(), which sets the clock before it injects the
 * state, because the state works out its two months while it is being created. A fake transporter
 * gives the history, and a test can change its answer between two loads.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { SharedService } from '../../core/bus/shared.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { ContactNamesService } from './contact-names.service';
import { ExpensesState } from './expenses-state';

const charge = (itemDate: string, amount: number) => ({ itemDate, cost: { amount } });

describe('ExpensesState', () => {
  const transporter = new FakeTransporter();

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'] });
    // The dates in these tests have no zone, so they are read in this one.
    vi.stubEnv('TZ', 'Europe/Kiev');
    transporter.answer = () => ({
      interactionItem: [charge('2025-12-20T12:00:00', 100), charge('2026-01-31T23:00:00', 20)],
    });
    TestBed.configureTestingModule({
      providers: [
        ExpensesState,
        transporter.provider,
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: {} },
        { provide: BalanceService, useValue: { watchBalanceChanged: () => NEVER } },
        { provide: ContactNamesService, useValue: { getContacts: () => of(null) } },
      ],
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  const start = (now: string) => {
    vi.setSystemTime(new Date(now));
    return TestBed.inject(ExpensesState);
  };
  const cards = (state: ExpensesState) => state.months().map(({ label, expenses }) => [label, expenses]);

  it('leaves out what a history kept since the last month tells of the one before it', () => {
    const state = start('2026-02-01T10:00:00');
    // The December charge of 100 is in the answer too, but the cards stand for January and
    // February, so it counts in neither sum.
    expect(cards(state)).toEqual([
      ['months.January 2026', '20.00'],
      ['months.February 2026', '0.00'],
    ]);
    state.selectedIndex.set(0);
    expect(state.days()?.map(({ date }) => date)).toEqual(['2026-01-31']);
  });

  it('opened before midnight, it tells of the new month to whoever comes back after it', () => {
    const state = start('2026-01-31T23:59:00');
    expect(cards(state)).toEqual([
      ['months.December 2025', '100.00'],
      ['months.January 2026', '20.00'],
    ]);
    vi.setSystemTime(new Date('2026-02-01T00:01:00'));
    // The reload fails, so the history loaded before is kept, and its 20.00 of January moves from
    // the second card to the first.
    transporter.answer = () => refuse(500);
    TestBed.inject(SharedService).setAppState({ isActive: true });
    expect(cards(state)).toEqual([
      ['months.January 2026', '20.00'],
      ['months.February 2026', '0.00'],
    ]);
  });
});
