/*
 * Checks commissionOf at the ends of ranges, where ranges overlap, and with settings that are
 * empty, unreadable or no list.
 */
import { commissionOf } from './money-transfer-commission';

describe('commissionOf', () => {
  // 150 lies in the first, third and fourth range; the fourth has no commission and is passed
  // over, so the third decides: 3.
  const ranges = JSON.stringify([
    { amount: [1, 500], commission: '5' },
    { amount: [501, 3000], commission: '1.5%' },
    { amount: [100, 200], commission: '3' },
    { amount: [1, 3000], commission: '' },
    { commission: '7' },
  ]);

  it.each([
    [500, ranges, 5],
    [1000, ranges, 15],
    [150, ranges, 3],
    [3001, ranges, 0],
    [100, '', 0],
    [100, 'five', 0],
    [100, '{"amount":[1,500]}', 0],
  ])('of %s', (amount, setting, commission) => {
    expect(commissionOf(amount, setting)).toBe(commission);
  });
});
