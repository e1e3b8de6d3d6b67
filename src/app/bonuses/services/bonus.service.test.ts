import { TestBed } from '@angular/core/testing';
import { EOkService } from '../../core/account/e-ok.service';
import { outcome, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { BonusBalance } from '../tables/bonus';
import { BonusService, debitBuckets, toBonusBalance } from './bonus.service';

type Bucket = Parameters<typeof toBonusBalance>[0][number];

const bucket = (owner: string, amount: number | string, more: Partial<Bucket> = {}): Bucket => ({
  relatedParty: [{ name: owner }],
  remainingValue: { amount },
  ...more,
});
const ending = { name: 'Sremain-Coldest', validFor: { endDateTime: '2027-02-01T00:00:00+0200' } };

describe('toBonusBalance', () => {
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
    expect(toBonusBalance([bucket('MSISDN', 120), bucket('MSISDN', 30, ending)], false)).toMatchObject({
      balance: 150,
      debitBonusesCount: 30,
      debitBonusesDate: ending.validFor.endDateTime,
    });
  });
});

describe('debitBuckets', () => {
  it.each([
    ['not from what ends soon', false, [bucket('MSISDN', 30, ending), bucket('MSISDN', '120')], [30, 70]],
    ['from the account of a postpaid number', true, [bucket('MSISDN', 90), bucket('PA', 120)], [90, 70]],
  ])('takes the price %s', (_what, isPostpaid, buckets, left) => {
    expect(debitBuckets(buckets, 50, isPostpaid).map(({ remainingValue }) => remainingValue?.amount)).toEqual(
      left,
    );
  });
});

describe('BonusService', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    ['counts a gift off the balance that it knows', 'MSISDN', false, 1],
    ['takes nothing off a balance that was read during the exchange', 'MSISDN', true, 3],
    ['asks what is left when none of the known bonuses can have paid', 'PA', false, 2],
  ])('%s', async (_what, owner, isReadMeanwhile, reads) => {
    const { server } = setUpRoad();
    signIn(server);
    const bonuses = TestBed.inject(BonusService);
    let left = 120;
    server.answer = () => [bucket(owner, left)];
    await outcome(bonuses.get());
    bonuses.distrust('671111111');
    await vi.advanceTimersByTimeAsync(10);
    left = 70;
    if (isReadMeanwhile) await outcome(bonuses.get());
    await outcome(bonuses.writeOff(50, '671111111'));
    expect(((await outcome(bonuses.get())) as BonusBalance).balance).toBe(70);
    expect(server.calls).toHaveLength(reads);
  });

  it('reminds once of bonuses that end soon, and no more when there are none', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const bonuses = TestBed.inject(BonusService);
    const reminders: number[] = [];
    for (const left of [30, 20, 0]) {
      server.answer = () => [bucket('MSISDN', left, ending)];
      bonuses.askAnew('671111111');
      await outcome(bonuses.get());
      reminders.push(TestBed.inject(EOkService).eOkDataValue.flatMap(({ items }) => items).length);
    }
    expect(reminders).toEqual([1, 1, 0]);
  });

  it('believes no balance for long while an exchange whose answer was lost may still go on', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const bonuses = TestBed.inject(BonusService);
    const balances: number[] = [];
    bonuses.askAnew('671111111');
    for (const left of [120, 70]) {
      server.answer = () => [bucket('MSISDN', left)];
      balances.push(((await outcome(bonuses.get())) as BonusBalance).balance);
    }
    expect(balances).toEqual([120, 70]);
  });
});
