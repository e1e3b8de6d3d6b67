/*
 * Drives the real EOkService, together with the real memory of solved issues, through whole rounds
 * of checks and looks at the states, titles, cards and issues that come out. Storage is a map made
 * anew for each test, so what one test solves is unknown to the next. The clock is fake: the delay
 * before a result and the end of a solved issue pass only when a test moves the time. A result
 * needs two things, the package answer and either the end of the delay or the end of the last
 * check.
 */
import { TestBed } from '@angular/core/testing';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SessionService } from '../session/session.service';
import { WordingService } from '../settings/wording.service';
import { StorageService } from '../storage/storage.service';
import {
  EOK_CATEGORY_PHONE,
  EOK_CATEGORY_SERVICES,
  EOK_CATEGORY_TARIFF,
  EOkCategory,
  EOkIssue,
  EOkState,
  EOkTitleKey,
} from '../tables/e-ok';
import { EOkService } from './e-ok.service';

describe('EOkService', () => {
  let service: EOkService;
  let states: EOkState[];
  const put = (issue: EOkIssue, check = EOK_CATEGORY_TARIFF) =>
    service.putCategory({ ...check, items: [issue] });
  const titles = () => service.eOkDataValue.flatMap(({ items }) => items.map(({ title }) => title));

  beforeEach(() => {
    // Must come before the service starts a timer or reads the time. Months count from 0, so this
    // is noon on 1 March.
    vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
    const stored = new Map<string, unknown>();
    const storage = {
      // Null for a missing key makes the memory fall back to its empty list.
      get: (key: string) => stored.get(key) ?? null,
      set: (key: string, value: unknown) => void stored.set(key, value),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: SessionService, useValue: { getSession: () => '671111111' } },
        { provide: StorageService, useValue: storage },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: 'found' }) } },
      ],
    });
    service = TestBed.inject(EOkService);
    states = [];
    // The current state arrives on subscribing, so the list is not empty even before the first
    // check.
    service.getEOkState().subscribe(({ state }) => states.push(state));
  });
  afterEach(() => vi.useRealTimers());

  it('decides once the time is over and the package is known, and again with every issue', () => {
    service.countDefaultDelay().subscribe();
    put({ title: 'no money', issueID: 'a' });
    service.afterPPMAndUltraResponse();
    expect(states.at(-1)).toBe(EOkState.PENDING);
    vi.advanceTimersByTime(7000);
    expect(states.at(-1)).toBe(EOkState.ERROR);
    service.solveIssue({ title: 'no money', issueID: 'a' });
    expect(states.at(-1)).toBe(EOkState.OK);
  });

  it('waits for no clock once the last check has ended, also without a find', () => {
    service.countDefaultDelay().subscribe();
    const { INTERNET, SERVICES, BONUSES, BLOCKING } = EOkCategory;
    // The second INTERNET changes nothing, as a check leaves the set of running ones once. With
    // the package answer below, only BLOCKING is left.
    for (const check of [INTERNET, SERVICES, BONUSES, INTERNET]) service.endCheck(check);
    service.afterPPMAndUltraResponse();
    expect(states.at(-1)).toBe(EOkState.PENDING);
    service.endCheck(BLOCKING);
    expect(states.at(-1)).toBe(EOkState.OK);
  });

  it('tells the result of a check that began just after the diagnostics page was left', () => {
    let title = '';
    service.getEOkTitleOnHomePage().subscribe(({ text }) => (title = text));
    service.setUserNameToHomePageTitle();
    service.resetEOkData();
    // Stands in for the home page, which reports what it shows. 7 of the 10 seconds of title rest
    // pass below, so the result gets through only because the title shown is the one of a running
    // check.
    service.shownTitle = title;
    service.afterPPMAndUltraResponse();
    vi.advanceTimersByTime(7000);
    expect(title).toBe(EOkTitleKey.ACCOUNT_IS_FINE);
  });

  it('counts an issue once per round, whoever finds it again', () => {
    const { logEvent } = TestBed.inject(AnalyticsService);
    const found = () => put({ title: 'no money', issueID: 'a' });
    expect([found(), found()]).toEqual([true, false]);
    service.resetEOkData();
    expect(found()).toBe(true);
    expect(logEvent).toHaveBeenCalledTimes(2);
  });

  it('replaces an issue by its id, and lists no issue twice', () => {
    put({ title: 'old', issueID: 'a' });
    put({ title: 'other' }, EOK_CATEGORY_SERVICES);
    // Without an id, issues are the same if their JSON is equal.
    put({ title: 'other' }, EOK_CATEGORY_SERVICES);
    // The emptied tariff check keeps its place in the list, so the new issue still comes before
    // the one of the services.
    put({ title: 'new', issueID: 'a' });
    expect(titles()).toEqual(['new', 'other']);
  });

  it('takes back what a fresh answer no longer has, with the card that asked for it', () => {
    const cards: unknown[] = [];
    service.getEokDashboard().subscribe((card) => cards.push(card?.issueID));
    put({ title: 'blocked', issueID: 'a' }, EOK_CATEGORY_PHONE);
    put({ title: 'suspended', issueID: 'b' }, EOK_CATEGORY_SERVICES);
    service.setEokDashboard({ issueID: 'a', cost: 13 });
    // Nothing is gone here, so the card for issue a must survive; the next call keeps nothing and
    // clears it.
    service.keepOnly(EOkCategory.SERVICES, ({ issueID }) => issueID === 'b');
    expect(titles()).toEqual(['blocked', 'suspended']);
    service.keepOnly(EOkCategory.BLOCKING);
    expect([titles(), cards.at(-1)]).toEqual([['suspended'], '']);
  });

  it('what was dealt with stays away for as long as it said, and else comes back', () => {
    const understood = { title: 'slow', validFor: new Date(2026, 2, 2).toISOString() };
    put(understood);
    put({ title: 'no money' });
    service.solveIssue(understood);
    // Has no end date, so it is removed but not remembered and can be found again at once.
    service.solveIssue({ title: 'no money' });
    put(understood);
    put({ title: 'no money' });
    expect(titles()).toEqual(['no money']);
    // One hour past the end of the solved issue, so the memory no longer holds it back.
    vi.setSystemTime(new Date(2026, 2, 2, 1));
    put(understood);
    expect(titles()).toEqual(['no money', 'slow']);
  });
});
