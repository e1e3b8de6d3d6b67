/*
 * Checks that a product answer reaches the caller as a record and the session as segment, plan and
 * category of the right number. Answers are held back on a fake clock, so a test can switch the
 * number while a request is under way. The session is a plain object whose getters read its fields
 * at call time.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, delay } from 'rxjs';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { TransporterService } from '../middleware/transporter.service';
import { SessionService } from '../session/session.service';
import { MarketingCategoryService, ProductRecord } from './marketing-category.service';

describe('MarketingCategoryService', () => {
  const transporter = new FakeTransporter();
  // The limit is negative here; the service delivers its absolute value, so "-120.5" becomes
  // "120.5".
  const characteristics = { schema: 'POP', ratePlanCode: '4554', creditLimit: '-120.5' };
  // Each setter of the fake session adds "value of number" here, so one list shows what was kept,
  // for whom and in which order.
  const kept: string[] = [];
  const session = {
    number: '671111111',
    handPicked: null as object | null,
    segment: 'POP',
    getSegment: () => session.segment,
    getSession: () => session.number,
    getHandPickedAccount: () => session.handPicked,
    setSegment: (...values: string[]) => kept.push(values.join(' of ')),
    setTariffPlan: (...values: string[]) => kept.push(values.join(' of ')),
    setSessionMarketingCategoryKey: (...values: string[]) => kept.push(values.join(' of ')),
  };
  let service: MarketingCategoryService;

  // The transporter, the session and the list are shared by all tests, so whatever a test may have
  // changed is reset here.
  beforeEach(() => {
    vi.useFakeTimers();
    kept.length = 0;
    transporter.calls.length = 0;
    session.handPicked = null;
    session.number = '671111111';
    session.segment = 'POP';
    transporter.answer = () => ({
      key: '1733',
      productCharacteristic: Object.entries(characteristics).map(([name, value]) => ({ name, value })),
    });
    // The 100 ms leave a gap between question and answer. RxJS delays values only, so a refusal
    // still comes through at once.
    const slowTransporter = {
      of: (...call: Parameters<FakeTransporter['of']>): Observable<unknown> =>
        transporter.of(...call).pipe(delay(100)),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: TransporterService, useValue: slowTransporter },
        { provide: SessionService, useValue: session },
      ],
    });
    service = TestBed.inject(MarketingCategoryService);
  });
  afterEach(() => vi.useRealTimers());

  it('teaches the session what the active number is subscribed to, until nine in the morning', () => {
    vi.setSystemTime(new Date('2026-05-04T23:30:00+03:00'));
    let record: ProductRecord | null = null;
    service.get().subscribe((value) => (record = value));
    vi.advanceTimersByTime(100);
    expect(record).toMatchObject({ key: '1733', schema: 'POP', creditLimit: '120.5' });
    expect(kept).toEqual(['POP of 671111111', '4554 of 671111111', '1733 of 671111111']);
    // From 23:30 to 09:00 in Kyiv are 30 + 540 = 570 minutes.
    expect(transporter.last.cache?.expired).toBe(570);
  });

  it.each([
    ['another number', () => service.get('672222222'), '672222222'],
    [
      'a picked account',
      () => {
        session.handPicked = { id: '673333333' };
        return service.get();
      },
      '673333333',
    ],
    ['the number that was in use when it was asked for', () => service.get(), '671111111'],
  ])('keeps what belongs to %s with that number', (_which, get, owner) => {
    get().subscribe();
    // The number is changed after subscribing but before the answer. The service fixed the owner
    // on subscription, so the late answer must not be stored under the new number.
    session.number = '674444444';
    vi.advanceTimersByTime(100);
    expect(kept[0]).toBe(`POP of ${owner}`);
  });

  // The key comes from the catalog settings, and the session learns it just as it would from an
  // answer.
  it('asks nobody for the category of a prepaid number', () => {
    session.segment = 'PRP';
    const heard = vi.fn();
    service.getCategory().subscribe(heard);
    vi.advanceTimersByTime(10_000);
    expect(heard.mock.calls).toEqual([[{ schema: 'PRP', key: '1080' }]]);
    expect(kept).toContain('1080 of 671111111');
    expect(transporter.calls).toEqual([]);
  });

  it('asks three times before it gives up', () => {
    transporter.answer = () => refuse(500);
    let failure: unknown;
    service.get().subscribe({ error: (error: unknown) => (failure = error) });
    // The first attempt and two repeats, 500 ms apart, fail at 0, 500 and 1000 ms, so 2000 ms
    // cover them all.
    vi.advanceTimersByTime(2000);
    expect(transporter.calls).toHaveLength(3);
    expect(failure).toMatchObject({ status: 500 });
  });
});
