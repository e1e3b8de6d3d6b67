/*
 * Checks how the answers about data and about money, minutes and messages become one set of
 * allowances, and what is done with it for the number in use. A fake transporter answers both
 * requests after a fixed delay on a fake clock, which lets a test act while a load is still
 * running. The tests set `data`, `talk` and `number`, load, and look at the delivered figures, the
 * published balance, or the issues and the error state that a load leaves in other services.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map, timer } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CallNumberService } from '../middleware/call-number.service';
import { ContentTechScreenService } from '../middleware/content-tech-screen.service';
import { MwRequest } from '../middleware/mw-request';
import { TransporterService } from '../middleware/transporter.service';
import { WordingService } from '../settings/wording.service';
import { Allowances } from '../tables/counters';
import { MwProfile } from '../tables/mw-profile';
import { BalanceService } from './balance.service';
import { AnsweredBucket } from './counters-mapper';
import { CountersService } from './counters.service';
import { EOkService } from './e-ok.service';

const LATENCY = 50;

describe('CountersService', () => {
  let number: string;
  let asked: string[];
  let data: Partial<AnsweredBucket>[];
  // A function, as the answer depends on the number that is active when the request is made.
  let talk: () => Partial<AnsweredBucket>[] | null;
  let service: CountersService;

  const balanceChanged = vi.fn();
  // The category BALANCE keeps this bucket out of the counters; it is found by its type as the
  // main balance.
  const money = (amount: unknown) => ({
    bucketType: 'MMA',
    categoryType: 'BALANCE',
    remainingValue: { amount, units: 'UAH' } as AnsweredBucket['remainingValue'],
  });
  const main = (allowances: Allowances | null) => allowances?.mainBalance?.remainingValue.amount;
  // One delay is enough for both answers, as the two requests run side by side.
  const load = (): Allowances => {
    let loaded: Allowances | null = null;
    service.getAllowances().subscribe((allowances) => (loaded = allowances));
    vi.advanceTimersByTime(LATENCY);
    return loaded!;
  };

  beforeEach(() => {
    // Months count from 0, so today is 1 March 2026. The end dates of the speed limits below lie
    // before or after this day.
    vi.useFakeTimers({ now: new Date(2026, 2, 1) });
    number = '671111111';
    asked = [];
    data = [];
    talk = () => [money(number === '671111111' ? 10 : 20)];
    balanceChanged.mockClear();
    const transporter = {
      of: (_: unknown, { headers }: MwRequest): Observable<unknown> => {
        asked.push(headers['profile']);
        // Chosen when the request is made, not when the answer arrives, so a later change of
        // number does not alter an answer on its way.
        const answer = headers['profile'] === MwProfile.COUNTERS_DPI ? data : talk();
        // An answer of null makes `JSON.parse` throw inside `map`, which turns the request into a
        // failed one after the usual delay.
        return timer(LATENCY).pipe(map(() => answer ?? JSON.parse('broken')));
      },
    };
    // Services that are not listed here are the real ones, so the tests can read what a load has
    // left in them.
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: BalanceService, useValue: { balanceChanged } },
        { provide: CallNumberService, useValue: { of: () => number } },
        { provide: TransporterService, useValue: transporter },
        { provide: TranslateService, useValue: {} },
        {
          provide: WordingService,
          useValue: { getWording: () => ({ name: 'Slow: {{amount}}', link: 'till {{date}}' }) },
        },
      ],
    });
    service = TestBed.inject(CountersService);
  });
  afterEach(() => vi.useRealTimers());

  it('shares a running load, and asks anew once it has ended', () => {
    const heard = [0, 0].map(() => {
      const listener = vi.fn();
      service.getAllowances().subscribe(listener);
      return listener;
    });
    vi.advanceTimersByTime(LATENCY);
    for (const listener of heard) expect(main(listener.mock.calls[0][0])).toBe(10);
    // Two listeners, but one request for each of the two profiles. The later load adds two more,
    // so an ended load is not served again.
    expect(asked).toHaveLength(2);
    load();
    expect(asked).toHaveLength(4);
  });

  it('delivers and publishes only the figures of the number that is active by then', () => {
    const heard = vi.fn();
    service.getAllowances().subscribe(heard);
    vi.advanceTimersByTime(LATENCY / 2);
    number = '672222222';
    // Together 125 ms: enough for the first answer, due at 50 ms, and for another whole load after
    // it.
    vi.advanceTimersByTime(LATENCY * 2);
    // The 10 of the first number reaches neither the listener nor the balance service, though its
    // load was started first.
    expect(heard.mock.calls.map(([allowances]) => main(allowances))).toEqual([20]);
    expect(balanceChanged.mock.calls).toEqual([[20]]);

    number = '671111111';
    service.getAllowances().subscribe();
    // Back on the first number, the 20 of the other one must be gone at once, before new figures
    // have come.
    expect(service.balance$.value).toBe(0);
    vi.advanceTimersByTime(LATENCY);
    expect(service.balance$.value).toBe(10);
  });

  // The number in use, the one the page acts for and the ordered one must all agree. The first
  // case shows that 380671111111, with the country code, is the same number as 671111111.
  it.each([
    ['the number in use', '671111111', '671111111', '380671111111', 1],
    ['another one', '671111111', '671111111', '672222222', 0],
    ['the one in use, while a page acts for another', '671111111', '672222222', '671111111', 0],
    ['the one that a page acts for', '671111111', '672222222', '672222222', 0],
  ])(
    'stores the new balance after an order only for the number in use: %s',
    (_, used, acting, ordered, times) => {
      // `used` is the number of the session, while `number` is the one that requests are made for;
      // an order may concern either or neither.
      localStorage.setItem('session', JSON.stringify(used));
      number = acting;
      service.renew(ordered).subscribe();
      vi.advanceTimersByTime(LATENCY);
      expect(balanceChanged).toHaveBeenCalledTimes(times);
    },
  );

  it('never takes a balance that is missing from an answer for one of 0', () => {
    const heard = vi.fn();
    const failed = vi.fn();
    service.getBalance().subscribe(heard);
    vi.advanceTimersByTime(LATENCY);
    // The bucket is there but has no amount. Whoever asks now gets an error, and the first
    // listener keeps its single 10.
    talk = () => [money(undefined)];
    load();
    service.getBalance().subscribe({ error: failed });
    vi.advanceTimersByTime(LATENCY);
    expect(heard.mock.calls).toEqual([[10]]);
    expect(failed).toHaveBeenCalledOnce();
  });

  it('a failure shows the inline error, and the next try really asks', () => {
    const { areFiguresMissing } = TestBed.inject(ContentTechScreenService);
    const answer = talk;
    talk = () => null;
    const failed = vi.fn();
    service.getAllowances().subscribe({ error: failed });
    vi.advanceTimersByTime(LATENCY);
    expect(failed).toHaveBeenCalledOnce();
    expect(areFiguresMissing()).toBe(true);

    // The failed load must not be shared with later callers: this one gets figures, and they take
    // the error back.
    talk = answer;
    expect(main(load())).toBe(10);
    expect(areFiguresMissing()).toBe(false);
  });

  it('orders and groups the counters by zone and category', () => {
    const counter = (bucketType: string, categoryType: string, rest: Partial<AnsweredBucket>) => ({
      bucketType,
      categoryType,
      remainingValue: { amount: 1, units: 'GB' },
      ...rest,
    });
    // 'travel' has two zones and becomes two counters. Both 'region' buckets move to home, where
    // priority 10 turns into 1 and so comes before the 3 of 'plan', while 5 stays behind it.
    data = [
      counter('travel', 'INTERNET', { zone: 'roaming', zoneList: ['roaming', 'abroad'] }),
      counter('plan', 'INTERNET', { zone: 'home', priority: 3, unusedPercent: 40 }),
      counter('region', 'INTERNET', { zone: 'region', priority: 10, unusedPercent: 90 }),
      counter('other region', 'INTERNET', { zone: 'region', priority: 5 }),
    ];
    // Zones are written in capitals here and lowered to match those of the data. 'calls' becomes
    // two counters, and 'nowhere' none, as it has no zone.
    talk = () => [
      money(1),
      counter('texts', 'SMS/MMS', { zone: ['HOME'] }),
      counter('calls', 'MINUTE', { zone: ['HOME', 'ABROAD'], priority: 1 }),
      counter('main calls', 'MINUTE', { zone: ['HOME'], priority: 3, isPrimary: true }),
      counter('nowhere', 'MINUTE', { zone: [] }),
    ];
    const { zones, counters } = load();
    // One row for each zone: its name, its icon, and then one joined text for each category in the
    // order shown.
    const shown = zones.map(({ zone, zoneIcon, counters: groups }) => [
      zone,
      zoneIcon,
      ...groups.map(({ items }) => items.map(({ bucketType }) => bucketType).join()),
    ]);
    // Minutes come before messages although 'texts' was answered first, and 'main calls' leads in
    // spite of its priority 3 because it is primary.
    expect(shown).toEqual([
      ['home', 'home', 'region,plan,other region', 'main calls,calls', 'texts'],
      ['abroad', 'international', 'travel', 'calls'],
      ['roaming', 'roaming', 'travel'],
    ]);
    // A category takes its figures from its first item, so it shows the 90 of 'region' and not the
    // 40 of 'plan'.
    expect(zones[0].counters[0]).toMatchObject({
      categoryIcon: 'data',
      percentage: 90,
      bucketType: 'region',
    });
    // Five from the data, as 'travel' counts twice, and four from the talk: 'texts', 'main calls'
    // and 'calls' twice.
    expect(counters).toHaveLength(9);
    expect(service.counters).toBe(counters);
    // The counters kept from the last load belong to one number, so another number sees none until
    // it has loaded its own.
    number = '672222222';
    expect(service.counters).toEqual([]);
  });

  // A limit is active only with an amount that is a number other than 0 and an end still to come;
  // without an end date it is not.
  it.each([
    [2, '2026-03-20T10:00:00', true],
    ['Unlimited', '2026-03-20T10:00:00', false],
    [0, '2026-03-20T10:00:00', false],
    [2, '2026-02-20T10:00:00', false],
    [2, undefined, false],
  ])('a speed limit of %s until %s is active: %s', (amount, endDateTime, isActive) => {
    const limit = {
      categoryType: 'SHAPING',
      remainingValue: { amount, units: 'Mbps' },
      validFor: { endDateTime },
    };
    data = [limit];
    const { shaping, counters } = load();
    // Loading again must not list the same issue twice: exactly one is expected below.
    load();
    expect(shaping.isShapingActive).toBe(isActive);
    expect(counters).toEqual([]);

    const issues: unknown[] = [];
    TestBed.inject(EOkService)
      .getEOkData()
      .subscribe((checks) => issues.push(...checks.flatMap(({ items }) => items)));
    // The placeholders of the wording are filled with the amount joined to its unit, and with the
    // end as day, month and year.
    const issue = expect.objectContaining({ title: 'Slow: 2Mbps', description: 'till 20.03.2026' });
    expect(issues).toEqual(isActive ? [issue] : []);
  });

  it('lists the speed limit that holds, and none before it', () => {
    const diagnostics = TestBed.inject(EOkService);
    const titles = () => diagnostics.eOkDataValue.flatMap(({ items }) => items.map(({ title }) => title));
    const limit = (amount: number) => {
      data = [
        {
          categoryType: 'SHAPING',
          remainingValue: { amount, units: 'Mbps' },
          validFor: { endDateTime: '2026-03-20T10:00:00' },
        },
      ];
      load();
      return titles();
    };
    // Each call loads anew, left to right. The limit of 1 replaces that of 2 instead of being
    // added to it.
    expect([limit(2), limit(1)]).toEqual([['Slow: 2Mbps'], ['Slow: 1Mbps']]);
    // Solves the issue shown last, that of 1Mbps. It stays hidden when the same limit is loaded
    // again, while the limit of 2 still appears.
    diagnostics.solveIssue(diagnostics.eOkDataValue[0].items[0]);
    expect([limit(2), limit(1)]).toEqual([['Slow: 2Mbps'], []]);
  });

  it('names the last second that counts as the end, or the end of the add-on', () => {
    const ending = (bucketType: string, endDateTime?: string) => ({
      bucketType,
      categoryType: 'INTERNET',
      remainingValue: { amount: 1, units: 'GB' },
      validFor: { endDateTime },
    });
    // The first add-on belongs to the bucket whose type equals its `serviceCounter`. The empty one
    // checks that an add-on without characteristics does no harm.
    const addons = [
      { productCharacteristics: { serviceCounter: 'addon', dateTo: '2026-04-01T00:00:00' } },
      {},
    ];
    const ends = service
      .setActualEndDateTime(addons, [
        ending('day', '2026-03-05T23:59:59'),
        ending('hour', '2026-03-05T10:00:00'),
        ending('addon', '2026-03-05T10:00:00'),
        ending('endless'),
      ])
      .map(({ validFor }) => validFor?.endDateTime && new Date(validFor.endDateTime));
    // An end at 10:00:00 becomes 9:59:59, and one at 23:59:59 the same second of the day before.
    // The date of the add-on is taken as it is, and a bucket without an end gets none.
    expect(ends).toEqual([
      new Date(2026, 2, 4, 23, 59, 59),
      new Date(2026, 2, 5, 9, 59, 59),
      new Date(2026, 3, 1),
      undefined,
    ]);
  });
});
