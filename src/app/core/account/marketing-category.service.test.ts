import { TestBed } from '@angular/core/testing';
import { Observable, delay } from 'rxjs';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { TransporterService } from '../middleware/transporter.service';
import { SessionService } from '../session/session.service';
import { MarketingCategoryService, ProductRecord } from './marketing-category.service';

describe('MarketingCategoryService', () => {
  const transporter = new FakeTransporter();
  const characteristics = { schema: 'POP', ratePlanCode: '4554', creditLimit: '-120.5' };
  const kept: string[] = [];
  const session = {
    number: '671111111',
    handPicked: null as object | null,
    getSession: () => session.number,
    getHandPickedAccount: () => session.handPicked,
    setSegment: (value: string) => kept.push(value),
    setTariffPlan: (value: string) => kept.push(value),
    setSessionMarketingCategoryKey: (value: string) => kept.push(value),
  };
  let service: MarketingCategoryService;

  beforeEach(() => {
    vi.useFakeTimers();
    kept.length = 0;
    transporter.calls.length = 0;
    session.handPicked = null;
    transporter.answer = () => ({
      key: '1733',
      productCharacteristic: Object.entries(characteristics).map(([name, value]) => ({ name, value })),
    });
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
    vi.setSystemTime(new Date('2026-05-04T23:30:00'));
    let record: ProductRecord | null = null;
    service.get().subscribe((value) => (record = value));
    vi.advanceTimersByTime(100);
    expect(record).toMatchObject({ key: '1733', schema: 'POP', creditLimit: '120.5' });
    expect(kept).toEqual(['POP', '4554', '1733']);
    expect(transporter.last.cache?.expired).toBe(570);
  });

  it.each([
    ['is about another number', () => service.get('672222222')],
    [
      'is about a picked account',
      () => {
        session.handPicked = {};
        return service.get();
      },
    ],
  ])('leaves the session alone when the record %s', (_which, get) => {
    get().subscribe();
    vi.advanceTimersByTime(100);
    expect(kept).toEqual([]);
  });

  it('leaves the session alone when the subscriber has switched meanwhile', () => {
    service.get().subscribe();
    session.number = '672222222';
    vi.advanceTimersByTime(100);
    expect(kept).toEqual([]);
  });

  it('asks three times before it gives up', () => {
    transporter.answer = () => refuse(500);
    let failure: unknown;
    service.get().subscribe({ error: (error: unknown) => (failure = error) });
    vi.advanceTimersByTime(2000);
    expect(transporter.calls).toHaveLength(3);
    expect(failure).toMatchObject({ status: 500 });
  });
});
