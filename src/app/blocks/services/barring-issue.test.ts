/*
 * Checks the pure rules for barrings: how much money an issue asks for, and when a barring that is
 * still listed counts as paid for. The second part feeds `toSeenBarring` with an earlier memory, a
 * balance and perhaps a payment, and looks only at whether `paidAt` is set.
 */
import { BarringKey } from '../../core/tables/e-ok';
import { SeenBarring, toBarringIssue, toSeenBarring } from './barring-issue';

it.each([
  [BarringKey.LOW_BALANCE, -12.4, 13],
  [BarringKey.GRACE_CODE, -12.4, 13],
  [BarringKey.GRACE_CODE, -0.5, 5],
  [BarringKey.GRACE_CODE, 20, 5],
])('the barring %s at %d UAH names and asks for %i', (key, balance, amount) => {
  const barring = { serviceCode: 'CODE', description: 'Pay {{cost}}' };
  expect(toBarringIssue({ barring, key }, balance)).toMatchObject({
    description: `Pay ${amount}`,
    topUpAmount: amount,
  });
});

describe('a barring that is still listed', () => {
  const MINUTE = 60_000;
  const barring = { serviceCode: 'CODE' };
  // Runs while the table is built, before the clock is faked, so the ages count from real time.
  // The rows with 2 and 15 minutes expect `EFFECT_TIME` to lie between them.
  const seen = (balance: number, paidAgo?: number): SeenBarring => ({
    ...barring,
    balance,
    paidAt: paidAgo === undefined ? undefined : Date.now() - paidAgo * MINUTE,
  });

  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each<
    [
      what: string,
      key: BarringKey,
      balance: number,
      earlier: SeenBarring | null,
      paid: number,
      isPaid: boolean,
    ]
  >([
    ['for the first time', BarringKey.LOW_BALANCE, -12.4, null, 0, false],
    ['for the first time, with money on the balance', BarringKey.LOW_BALANCE, 3, null, 0, false],
    ['with the money that was asked for', BarringKey.NOT_PAID_BILL, 0.6, seen(-12.4), 0, true],
    ['with a part of it', BarringKey.FULL_BLOCK, -2, seen(-12.4), 0, false],
    ['with the money, and a call since', BarringKey.LOW_BALANCE, 0.1, seen(-12.4, 2), 0, true],
    ['with the money, for too long', BarringKey.LOW_BALANCE, 0.6, seen(-12.4, 15), 0, false],
    ['after a payment that the balance does not show', BarringKey.LOW_BALANCE, -12.4, seen(-12.4), 13, true],
    ['after a payment of a part', BarringKey.LOW_BALANCE, -7.4, seen(-12.4), 5, false],
    ['for the first time after a payment', BarringKey.LOW_BALANCE, 0.6, null, 1, true],
    ['though it waits for a payment, and not for money', BarringKey.GRACE_CODE, 50, seen(-12.4), 0, false],
    ['after the payment for which it waits', BarringKey.GRACE_CODE, 25, seen(20), 5, true],
    [
      'in place of another one',
      BarringKey.LOW_BALANCE,
      3,
      { ...seen(-12.4, 2), serviceCode: 'OTHER' },
      0,
      false,
    ],
  ])('is known to be paid for, or not: %s', (_what, key, balance, earlier, amount, isPaid) => {
    // An amount of 0 stands for no known payment; then only a risen balance counts, as from -12.4
    // to 0.6, which is the 13 asked for.
    const payment = amount ? { amount, paidAt: Date.now() } : undefined;
    expect(!!toSeenBarring({ barring, key }, balance, earlier, payment).paidAt).toBe(isPaid);
  });
});
