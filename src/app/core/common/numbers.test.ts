import { generateNotificationId, roundNumber, writeAmount } from './numbers';

describe('numbers', () => {
  it.each([
    [1.005, 1.01],
    [2.675, 2.68],
    [-1.005, -1],
    [12.345, 12.35],
  ])('rounds %d to %d', (value, rounded) => expect(roundNumber(value)).toBe(rounded));

  it.each([
    [60, '60'],
    [122.4, '122.40'],
    [12_500, '12\u00a0500'],
    [-1234.5, '-1\u00a0234.50'],
  ])('writes %d as "%s"', (value, text) => expect(writeAmount(value)).toBe(text));

  it('draws notification ids from 10001 to 100000', () => {
    const random = vi.spyOn(Math, 'random');
    const ids = [0, 0.999_999_9].map((drawn) => {
      random.mockReturnValue(drawn);
      return generateNotificationId();
    });
    random.mockRestore();
    expect(ids).toEqual([10_001, 100_000]);
  });
});
