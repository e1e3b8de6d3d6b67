/*
 * Checks the count of login codes with fake timers, so that an hour passes at once. Two helpers
 * drive the defender: count stores further codes one after another, each with a wait of 60
 * minutes, and ask reads whether a third code has been reached. The stored row carries the state
 * from call to call within a test, so the order of counting, asking and moving the clock is what
 * each test is about.
 */
import { TestBed } from '@angular/core/testing';
import { DAY_MS, MINUTE_MS } from '../../core/common/times';
import { outcome, setUpRoad } from '../../core/middleware/testing/road';
import { SpamDefender } from './spam-defender';

const limits = { loginAttempts: 3, loginBlockTime: 60, loginBlockMessage: 'Wait an hour' };

describe('SpamDefender', () => {
  let toaster: ReturnType<typeof setUpRoad>['toaster'];
  let defender: SpamDefender;

  const ask = () => outcome(defender.getBlockState(limits), 10);
  const count = async (times: number) => {
    // Each call is awaited before the next, because setBlockState reads the old count and then
    // writes it plus one.
    for (let time = 0; time < times; time++) await outcome(defender.setBlockState(60), 10);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    ({ toaster } = setUpRoad());
    defender = TestBed.inject(SpamDefender);
  });
  afterEach(() => vi.useRealTimers());

  it('blocks with the last allowed code, says why, and lets go an hour after it', async () => {
    expect(await ask()).toBe(false);
    await count(2);
    expect(await ask()).toBe(false);
    // The third code comes 50 minutes after the first two and sets the hour anew. The number is
    // therefore still blocked 59 minutes later and free after 61, when asking deletes the row and
    // counting begins at one.
    vi.advanceTimersByTime(50 * MINUTE_MS);
    await count(1);
    expect(await ask()).toBe(true);
    expect(toaster.init).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ content: 'Wait an hour', duration: 60 * MINUTE_MS }),
    );

    vi.advanceTimersByTime(59 * MINUTE_MS);
    expect(await ask()).toBe(true);
    vi.advanceTimersByTime(2 * MINUTE_MS);
    expect(await ask()).toBe(false);
    await count(2);
    expect(await ask()).toBe(false);
  });

  it('lets go an hour after the clock was put back, not at once', async () => {
    await count(3);
    // The row now seems to expire in 25 hours, more than the 61 minutes that getBlockState
    // accepts, so it is stored again with 60.
    vi.setSystemTime(Date.now() - DAY_MS);
    expect(await ask()).toBe(true);
    vi.advanceTimersByTime(61 * MINUTE_MS);
    expect(await ask()).toBe(false);
  });

  // Only getBlockState clears a row that is over. Without a question in between, the third code
  // adds to the old two and blocks.
  it('goes on counting where nobody has asked since the wait was over', async () => {
    await count(2);
    vi.advanceTimersByTime(61 * MINUTE_MS);
    await count(1);
    expect(await ask()).toBe(true);
  });
});
