/*
 * Checks how buckets are added up to a balance, and how the service corrects, reports and reloads
 * that balance around an exchange. The first group calls the pure function directly. The second
 * runs the service on a fake server with fake timers, so that minutes can pass at once.
 */
import { TestBed } from '@angular/core/testing';
import { EOkService } from '../../core/account/e-ok.service';
import { MINUTE_MS } from '../../core/common/times';
import { outcome, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { OrderKind } from '../../core/tables/orders';
import { BonusBalance } from '../tables/bonus';
import { BonusService, toBonusBalance } from './bonus.service';

type Bucket = Parameters<typeof toBonusBalance>[0][number];

/**
 * The owner's name decides whether a bucket counts as the number's own; the amount may be text, as
 * in the first row below.
 */
const bucket = (owner: string, amount: number | string, more: Partial<Bucket> = {}): Bucket => ({
  relatedParty: [{ name: owner }],
  remainingValue: { amount },
  ...more,
});
/**
 * The number is the one that the tests below also pass to askAnew; an exchange for another number
 * would not touch the balance read here.
 */
const EXCHANGE = {
  id: 'gift',
  kind: OrderKind.BONUS_GIFT,
  number: '671111111',
  owner: '671111111',
  subject: '',
};
/**
 * Having a name is what marks a bucket as ending soon; the wording of the name plays no part.
 */
const ending = { name: 'Sremain-Coldest', validFor: { endDateTime: '2027-02-01T00:00:00+0200' } };

describe('toBonusBalance', () => {
  // For the postpaid account 5 and 6 make 11, and the 7 of the number itself is left out. In the
  // last row no bucket belongs to the account, so 3 and 4 both count, but the flag is false.
  it.each([
    ['those of a prepaid number', false, [bucket('MSISDN', '120'), bucket('PA', 7)], 120, true],
    [
      'those of a postpaid account',
      true,
      [bucket('PA', 5), bucket('CUST', 6), bucket('MSISDN', 7)],
      11,
      true,
    ],
    ['all, where none are its own', true, [bucket('MSISDN', 3), bucket('MSISDN', 4)], 7, false],
  ])('counts %s', (_what, isPostpaid, buckets, balance, isBonusPointsManager) => {
    const none = { debitBonusesCount: 0, debitBonusesDate: '' };
    expect(toBonusBalance(buckets, isPostpaid)).toEqual({ balance, isBonusPointsManager, ...none });
  });

  it('knows which end soon', () => {
    // The ending 30 are part of the 150, not added on top of them.
    expect(toBonusBalance([bucket('MSISDN', 120), bucket('MSISDN', 30, ending)], false)).toMatchObject({
      balance: 150,
      debitBonusesCount: 30,
      debitBonusesDate: ending.validFor.endDateTime,
    });
  });
});

describe('BonusService', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  // Each row holds what the operator answers and what must be shown. The exchange cost 50 of 120:
  // an answer of 120 is shown as 70, and 135 as 85, since 15 were earned meanwhile. Once 70 or 85
  // is answered, nothing more is taken off.
  it.each([
    ['the operator counts late, and in the end', [120, 120, 70], [70, 70, 70]],
    ['what was earned since is not spent', [70, 120], [70, 120]],
    ['who has got some meanwhile has spent the others all the same', [135, 85], [85, 85]],
  ])('counts off what was exchanged until the balance shows it: %s', async (_what, answers, balances) => {
    const { server } = setUpRoad();
    signIn(server);
    const bonuses = TestBed.inject(BonusService);
    const orders = TestBed.inject(OpenOrdersService);
    const gift = { ...EXCHANGE, startedAt: Date.now(), details: { before: { balance: 120, cost: 50 } } };
    orders.put(gift);
    // The order is put and then completed, so its cost is known before the first balance is
    // loaded.
    orders.complete(gift);
    const seen: number[] = [];
    for (const amount of answers) {
      server.answer = () => [bucket('MSISDN', amount)];
      seen.push(((await outcome(bonuses.get())) as BonusBalance).balance);
      // Time has to pass between two looks, or the next answer might not be asked for at all.
      await vi.advanceTimersByTimeAsync(3 * MINUTE_MS);
    }
    expect(seen).toEqual(balances);
  });

  it('reminds once of bonuses that end soon, and no more when there are none', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const bonuses = TestBed.inject(BonusService);
    const reminders: number[] = [];
    for (const left of [30, 20, 0]) {
      server.answer = () => [bucket('MSISDN', left, ending)];
      // Forces a new request in each round; a fresh stored balance would otherwise hide the
      // changed answer.
      bonuses.askAnew('671111111');
      await outcome(bonuses.get());
      reminders.push(TestBed.inject(EOkService).eOkDataValue.flatMap(({ items }) => items).length);
    }
    // The second round replaces the reminder instead of adding another, and an ending amount of 0
    // removes it.
    expect(reminders).toEqual([1, 1, 0]);
  });

  it('believes no balance for long while an exchange whose answer was lost may still go on', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const bonuses = TestBed.inject(BonusService);
    const balances: number[] = [];
    // Stands for the lost answer: for the next two minutes each look goes to the operator. The
    // clock is not moved on here, so the second look must bring 70 without any waiting.
    bonuses.askAnew('671111111');
    for (const left of [120, 70]) {
      server.answer = () => [bucket('MSISDN', left)];
      balances.push(((await outcome(bonuses.get())) as BonusBalance).balance);
    }
    expect(balances).toEqual([120, 70]);
  });
});
