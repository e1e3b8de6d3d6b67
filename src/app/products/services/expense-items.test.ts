import { ExpenseItem } from '../../core/tables/history';
import { getDuration, getTotalExpenses, groupByDay, maskNumber, nameParties } from './expense-items';

const item = (fields: Partial<ExpenseItem> = {}): ExpenseItem => ({
  duration: '',
  day: '2026-03-05',
  paidStatus: 'Free',
  ...fields,
});

describe('the history of expenses', () => {
  it.each([
    [undefined, ''],
    [0, ''],
    [59, '1 min'],
    [61, '2 min'],
    [3600, '1 h'],
    [3660, '1 h 1 min'],
    [7199, '2 h'],
  ])('a call of %s seconds took "%s"', (seconds, text) => {
    expect(getDuration(seconds, { hours: 'h', minutes: 'min' })).toBe(text);
  });

  it.each([
    ['0671112233', '0671112XXX'],
    ['+380671112233', '+380671112XXX'],
    ['12345678', '12345678'],
    ['Tarnello', 'Tarnello'],
  ])('%s is shown as %s', (id, shown) => {
    expect(maskNumber(id)).toBe(shown);
  });

  it('knows who is in the phone book, however the number is written', () => {
    const contact = { displayName: 'Мама', phoneNumber: '0671112244', avatar: 'М', letter: 'м' };
    const items = ['380671112244', '380501234567', 'Tarnello'].map((id) => item({ relatedParty: [{ id }] }));
    const named = nameParties([...items, item()], [contact]);
    expect(named.map(({ phonebookName, relatedParty }) => [phonebookName, relatedParty?.[0].id])).toEqual([
      ['Мама', '380671112244'],
      ['', '380501234XXX'],
      ['', 'Tarnello'],
      [undefined, undefined],
    ]);
  });

  it('adds up charges and top-ups', () => {
    expect(getTotalExpenses([])).toBe('0.00');
    expect(getTotalExpenses([item({ cost: { amount: 12.3 } }), item(), item({ amount: 20.5 })])).toBe(
      '32.80',
    );
  });

  it('puts the latest day first and keeps the order within a day', () => {
    const dates = ['2026-03-05T09:00:00', '2026-03-07T10:00:00', '2026-03-05T08:00:00'];
    const days = groupByDay(dates.map((itemDate) => item({ itemDate, day: itemDate.slice(0, 10) })));
    expect(days.map(({ date, items }) => [date, ...items.map(({ itemDate }) => itemDate)])).toEqual([
      ['2026-03-07', dates[1]],
      ['2026-03-05', dates[0], dates[2]],
    ]);
  });
});
