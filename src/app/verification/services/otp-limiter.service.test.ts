/*
 * Walks one limiter through failures, a change of number and a change of clock, with fake timers
 * and storage in memory. The steps build on each other, so their order matters.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { HOUR_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { SignatureKind } from '../../core/tables/one-time-password';
import { OtpLimiterService } from './otp-limiter.service';

const { DIIA_SIGNATURE, PRP_TO_POP_MIGRATION_SIGNATURE } = SignatureKind;

describe('OtpLimiterService', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('closes one kind of codes for one number for an hour, from the fourth failure on', () => {
    // The session stub reads this variable at each call, so assigning it switches the number in
    // use.
    let number = '671111111';
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideMemoryStorage(new Map()),
        { provide: SessionService, useValue: { getSession: () => number } },
        { provide: CatalogService, useValue: { links: () => ({}) } },
      ],
    });
    const limiter = TestBed.inject(OtpLimiterService);
    const reached = vi.fn();
    limiter.limitReached.subscribe(reached);
    const fail = (times: number) => {
      for (let time = 0; time < times; time++) limiter.handleAttempt(DIIA_SIGNATURE);
    };

    // Six failures in all, but the reset between them keeps each run at three, which is still
    // allowed.
    fail(3);
    limiter.resetAttemptCounter(DIIA_SIGNATURE);
    fail(3);
    expect(limiter.isAttemptBarrier(DIIA_SIGNATURE)).toBe(false);
    fail(1);
    expect(reached).toHaveBeenCalledOnce();
    expect(limiter.isAttemptBarrier(DIIA_SIGNATURE)).toBe(true);
    expect(limiter.isAttemptBarrier(PRP_TO_POP_MIGRATION_SIGNATURE)).toBe(false);

    number = '672222222';
    expect(limiter.isAttemptBarrier(DIIA_SIGNATURE)).toBe(false);
    // Blocking the first number also cleared the count, so the second needs four failures of its
    // own. Its block is stored beside the first.
    fail(4);
    number = '671111111';
    expect(limiter.isAttemptBarrier(DIIA_SIGNATURE)).toBe(true);
    // putting the phone's clock back must not make the block longer
    vi.setSystemTime(Date.now() - 24 * HOUR_MS);
    // The stored end is now 25 hours ahead. This call notices that and cuts it to one hour from
    // the new time, which the next step relies on.
    expect(limiter.isAttemptBarrier(DIIA_SIGNATURE)).toBe(true);
    vi.advanceTimersByTime(3_600_000);
    // The end equals the current time exactly, and a block holds only while its end is later.
    expect(limiter.isAttemptBarrier(DIIA_SIGNATURE)).toBe(false);
  });
});
