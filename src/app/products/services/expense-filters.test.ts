import { ExpenseItem } from '../../core/tables/history';
import {
  chosenKeys,
  createFilters,
  dropUnfitting,
  filterSpending,
  shownCategories,
  startingKeys,
} from './expense-filters';

const words = { paid: 'Paid', free: 'Free' };
const event = (category: string, amount: number): ExpenseItem => ({
  item: { name: category },
  cost: { amount },
  duration: '',
  day: '2026-03-05',
  paidStatus: amount ? words.paid : words.free,
});
const march = [event('Calls', 0), event('Calls', 4.5), event('Data', 0), event('Plan', 150)];
const choose = (...keys: string[]) =>
  dropUnfitting(
    createFilters(march, march, words).map((chip) => ({ ...chip, value: keys.includes(chip.key) })),
  );

describe('the filters of expenses', () => {
  it('a month with paid events begins with them, another one with everything', () => {
    const february = [event('Data', 0)];
    const both = [...february, ...march];
    expect(startingKeys(createFilters(march, both, words))).toEqual(['Paid']);
    expect(startingKeys(createFilters(february, both, words))).toEqual([]);
  });

  it.each([
    [[], ['Calls', 'Data', 'Plan']],
    [
      ['Paid', 'Free'],
      ['Calls', 'Data', 'Plan'],
    ],
    [['Paid'], ['Calls', 'Plan']],
    [['Free'], ['Calls', 'Data']],
  ])('with %j the categories are %j', (chosen, categories) => {
    expect(shownCategories(choose(...chosen)).map(({ key }) => key)).toEqual(categories);
  });

  it('a category that was chosen among the free events is still seen to be with all of them', () => {
    const free = choose('Free', 'Calls');
    const all = dropUnfitting(free.map((chip) => (chip.key === 'Paid' ? { ...chip, value: true } : chip)));
    expect(chosenKeys(shownCategories(all))).toEqual(['Calls']);
  });

  it('lets go of a category that does not go with the state', () => {
    expect(chosenKeys(choose('Paid', 'Data'))).toEqual(['Paid']);
  });

  it.each([
    [[], [0, 4.5, 0, 150]],
    [['Paid'], [4.5, 150]],
    [['Calls'], [0, 4.5]],
    [['Paid', 'Calls'], [4.5]],
    [
      ['Calls', 'Plan'],
      [0, 4.5, 150],
    ],
    [['Else'], []],
  ])('%j lets through %j', (keys, amounts) => {
    expect(filterSpending(march, keys).map(({ cost }) => cost?.amount)).toEqual(amounts);
  });
});
