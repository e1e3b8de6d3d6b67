import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { StorageService } from '../storage/storage.service';
import { OperationPurpose } from '../tables/process';
import { ReverseTimerService } from './reverse-timer.service';
import { TimerService } from './timer.service';

const { ACTIVATE_PPM, ADDITIONAL_PPM } = OperationPurpose;

describe('countdowns', () => {
  let stored: Map<string, string>;

  const start = () => {
    const storage: Pick<StorageService, 'get' | 'set'> = {
      get: (key) => JSON.parse(stored.get(key) ?? 'null'),
      set: (key, value) => void stored.set(key, JSON.stringify(value)),
    };
    const translate = { instant: (key: string, values: object) => `${key} ${JSON.stringify(values)}` };
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: StorageService, useValue: storage },
        { provide: TranslateService, useValue: translate },
      ],
    });
    return TestBed.inject(ReverseTimerService);
  };
  const listen = (countdown: Observable<unknown>) => {
    const heard: unknown[] = [];
    const subscription = countdown.subscribe({
      next: (value) => heard.push(value),
      complete: () => heard.push('end'),
    });
    return { heard, subscription };
  };

  beforeEach(() => {
    vi.useFakeTimers();
    stored = new Map();
  });
  afterEach(() => vi.useRealTimers());

  it('delivers every second down to 0 and ends one tick later', () => {
    const { heard } = listen(start().reverseTimer(3000, ACTIVATE_PPM));
    vi.advanceTimersByTime(10_000);
    expect(heard).toEqual([2000, 1000, 0, 'end']);
  });

  it('goes on where it stands after the screen or the app was left', () => {
    const first = listen(start().reverseTimer(120_000, ACTIVATE_PPM));
    vi.advanceTimersByTime(30_000);
    first.subscription.unsubscribe();
    vi.advanceTimersByTime(10_000);
    const { heard } = listen(start().reverseTimer(120_000, ACTIVATE_PPM));
    vi.advanceTimersByTime(1000);
    expect(heard).toEqual([79_000]);
  });

  it('is over when the app was closed for longer, until it is reset or asked with another duration', () => {
    start().reverseTimer(5000, ACTIVATE_PPM);
    vi.advanceTimersByTime(6000);
    const timer = start();
    const { heard } = listen(timer.reverseTimer(5000, ACTIVATE_PPM));
    expect(timer.isCompletedByKey(ACTIVATE_PPM)).toBe(true);
    vi.advanceTimersByTime(1000);
    expect(heard).toEqual(['end']);

    const longer = listen(timer.reverseTimer(7000, ACTIVATE_PPM));
    vi.advanceTimersByTime(1000);
    expect(longer.heard).toEqual([6000]);

    timer.reset(ACTIVATE_PPM);
    vi.advanceTimersByTime(1000);
    expect(longer.heard).toEqual([6000, 'end']);
    expect(timer.params).toBeUndefined();
  });

  it('begins anew when the clock is put back', () => {
    const { heard } = listen(start().reverseTimer(5000, ACTIVATE_PPM));
    vi.setSystemTime(Date.now() - 3600_000);
    vi.advanceTimersByTime(2000);
    expect(heard).toEqual([5000, 4000]);
  });

  it('keeps two countdowns apart', () => {
    const timer = start();
    const one = listen(timer.reverseTimer(5000, ACTIVATE_PPM));
    vi.advanceTimersByTime(2000);
    const other = listen(timer.reverseTimer(9000, ADDITIONAL_PPM));
    vi.advanceTimersByTime(1000);
    expect([one.heard, other.heard]).toEqual([[4000, 3000, 2000], [8000]]);
    expect(timer.params?.duration).toBe(9000);
  });

  it.each([
    [3_724_000, 'card-hours {"hours":1,"minutes":2,"seconds":3}'],
    [61_000, 'card-minutes {"hours":0,"minutes":1,"seconds":0}'],
    [60_000, 'card-seconds {"hours":0,"minutes":0,"seconds":59}'],
    [1000, 0],
  ])('shows a countdown of %d as text one second later', (duration, text) => {
    start();
    const { heard } = listen(TestBed.inject(TimerService).startTimer(duration, 'card', ACTIVATE_PPM));
    vi.advanceTimersByTime(1000);
    expect(heard).toEqual([text]);
  });

  it('gives one empty text when nothing is left to wait for', () => {
    start();
    expect(listen(TestBed.inject(TimerService).startTimer(0, 'card', ACTIVATE_PPM)).heard).toEqual([
      '',
      'end',
    ]);
  });
});
