/*
 * Checks the waits after wrong PINs with a fake clock and a storage map that outlives the service.
 * Each start() builds a new service over the same map, as a restart of the app would, so what it
 * still knows has come from storage.
 */
import { TestBed } from '@angular/core/testing';
import { SessionService } from '../../core/session/session.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { PinAttemptsService } from './pin-attempts.service';

describe('PinAttemptsService', () => {
  const stored = new Map<string, unknown>();

  function start(): PinAttemptsService {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        { provide: SessionService, useValue: { getParentSession: () => '671112233' } },
      ],
    });
    const attempts = TestBed.inject(PinAttemptsService);
    attempts.look();
    return attempts;
  }

  beforeEach(() => {
    vi.useFakeTimers();
    stored.clear();
  });
  afterEach(() => vi.useRealTimers());

  it('lets somebody guess five times, then waits longer after each, also after a restart', () => {
    const attempts = start();
    const waits = Array.from({ length: 7 }, () => {
      attempts.noteWrong();
      return attempts.secondsLeft();
    });
    expect(waits).toEqual([0, 0, 0, 0, 30, 60, 300]);
    // 100 of the 300 seconds pass, so the new service must work out 200 from the stored time.
    vi.advanceTimersByTime(100_000);
    expect(start().secondsLeft()).toBe(200);
  });

  it('waits as long as ever when the clock is put back, and no longer', () => {
    const attempts = start();
    for (let wrong = 0; wrong < 6; wrong++) attempts.noteWrong();
    for (let step = 0; step < 2; step++) {
      // The stored time now lies ahead of the clock and is moved to now: 60 seconds, not 3660.
      vi.setSystemTime(Date.now() - 3600_000);
      expect(start().secondsLeft()).toBe(60);
    }
    vi.advanceTimersByTime(60_000);
    expect(start().secondsLeft()).toBe(0);
  });

  it('begins anew once the owner is known', () => {
    const attempts = start();
    for (let wrong = 0; wrong < 6; wrong++) attempts.noteWrong();
    attempts.forget();
    // As a seventh wrong PIN this would cost 300 seconds.
    attempts.noteWrong();
    expect(attempts.secondsLeft()).toBe(0);
  });
});
