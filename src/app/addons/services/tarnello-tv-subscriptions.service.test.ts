/*
 * Tests how the known TV subscriptions follow accepted changes, outdated answers, failures and a
 * switch of the number. The operator, the active number and the cached row are fakes over the
 * variables below, so a test steers the service by assigning to them. The accepted changes are
 * remembered by the real service, over a storage in memory. Each test starts after a first load,
 * with one active and one ended subscription.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, of, throwError } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { MINUTE_MS } from '../../core/common/times';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { TarnelloTvSubscription } from '../tables/tarnello-tv';
import { TarnelloTvSubscriptionsService } from './tarnello-tv-subscriptions.service';
import { TarnelloTvService } from './tarnello-tv.service';

describe('TarnelloTvSubscriptionsService', () => {
  const start: TarnelloTvSubscription = { id: '1', state: 'ACTIVE', moShortNumber: '30042', end: 'May' };
  const pro: TarnelloTvSubscription = { id: '2', state: 'DEACTIVATED', moShortNumber: '30094', end: 'April' };
  let answer: Observable<TarnelloTvSubscription[] | null>;
  let stored: readonly TarnelloTvSubscription[];
  let isFresh: boolean;
  let number: string;
  let service: TarnelloTvSubscriptionsService;

  const states = (list: readonly TarnelloTvSubscription[]) =>
    list.map(({ moShortNumber, state, end }) => `${moShortNumber} ${state} ${end}`);

  beforeEach(() => {
    answer = of([start, pro]);
    stored = [start, pro];
    number = '671112233';
    // Applies the work to `stored` at once, whatever the key, and keeps of the lifetime only
    // whether it is positive.
    const change = (_key: string, work: (list: typeof stored) => typeof stored, minutes: number) => {
      isFresh = minutes > 0;
      return of((stored = work(stored)));
    };
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        provideTranslateService(),
        { provide: TarnelloTvService, useValue: { getTarnelloTvSubscriptions: () => answer } },
        { provide: CallNumberService, useValue: { of: () => number } },
        { provide: CachedRowWriterService, useValue: { change, distrust: () => undefined } },
      ],
    });
    service = TestBed.inject(TarnelloTvSubscriptionsService);
    // Without this first load, `note` would start from an empty list and see no tariff that is
    // being replaced.
    service.getTarnelloTvSubscriptions().subscribe();
  });

  // Only the named tariff gets the new end: when `30094` becomes active until June, `30042` is
  // ended but keeps its May.
  it.each([
    {
      case: 'one that comes back takes the place of the other',
      tariff: '30094',
      state: 'ACTIVE',
      seen: ['30042 DEACTIVATED May', '30094 ACTIVE June'],
    },
    {
      case: 'a new one is added',
      tariff: '30096',
      state: 'TRIAL',
      seen: ['30042 DEACTIVATED May', '30094 DEACTIVATED April', '30096 TRIAL June'],
    },
    {
      case: 'one that ends leaves the others alone',
      tariff: '30094',
      state: 'DEACTIVATED',
      seen: ['30042 ACTIVE May', '30094 DEACTIVATED June'],
    },
  ] as const)('notes a change at once and in the cache: $case', ({ tariff, state, seen }) => {
    // In the list, the id `9` goes only to a tariff that was not there; a known one keeps its own.
    service.note(number, tariff, { id: '9', state, end: 'June' }).subscribe();
    expect(states(service.allSubscriptions)).toEqual(seen);
    expect(states(stored)).toEqual(seen);
    // with another tariff before it, only the operator knows whether that has ended, so he is asked again
    expect(isFresh).toBe(state === 'DEACTIVATED');
  });

  it.each([
    ['switched on', '30096', 'TRIAL', ['30042 ACTIVE May', '30094 DEACTIVATED April', '30096 TRIAL June']],
    ['switched off', '30042', 'DEACTIVATED', ['30094 DEACTIVATED April', '30042 DEACTIVATED June']],
  ] as const)(
    'believes for a while that a tariff was %s, whatever an old list says',
    (_, tariff, state, seen) => {
      // The clock is taken over before the change is noted, so that the 4 minutes below count from
      // the note.
      vi.useFakeTimers();
      service.note(number, tariff, { id: '9', state, end: 'June' }).subscribe();
      // The answer is still the first list, and only the noted tariff is laid over it. So `30042`
      // is active again in the first case, though the note had ended it.
      service.refresh().subscribe();
      expect(states(service.allSubscriptions)).toEqual(seen);
      vi.setSystemTime(Date.now() + 4 * MINUTE_MS);
      service.refresh().subscribe();
      expect(service.allSubscriptions).toEqual([start, pro]);
      vi.useRealTimers();
    },
  );

  it('keeps what it knows of a number while it asks again in vain, and tells nothing of it to another', () => {
    answer = throwError(() => new Error('silent'));
    // The failed load empties the lists, and `refresh` then puts the known ones back. The error
    // handler is needed, as RxJS reports an error without one as unhandled.
    service.refresh().subscribe({ error: () => undefined });
    answer = EMPTY;
    service.getTarnelloTvSubscriptions().subscribe();
    expect(service.activeTarnelloTvSubscriptions).toEqual([start]);
    number = '671112244';
    // The number is no longer the active one, so this goes to its stored row while the lists in
    // memory stay as they are.
    service.note('671112233', '30096', { state: 'TRIAL' }).subscribe();
    expect(service.activeTarnelloTvSubscriptions).toEqual([start]);
    // The load notices the new number and empties the lists before it asks; `EMPTY` brings nothing
    // to fill them.
    service.getTarnelloTvSubscriptions().subscribe();
    expect(service.allSubscriptions).toEqual([]);
  });
});
