import { debitBuckets, toBonusBalance } from './bonus.service';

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
    ['from nobody else', false, [bucket('PA', 120)], [120]],
  ])('takes the price %s', (_what, isPostpaid, buckets, left) => {
    expect(debitBuckets(buckets, 50, isPostpaid).map(({ remainingValue }) => remainingValue?.amount)).toEqual(
      left,
    );
  });
});
