import { Characteristic, characteristicToObject, orderPhones, sortByKey } from './lists';

describe('lists', () => {
  it('turns names and values into a record, the later one holding', () => {
    const list: Characteristic[] = [
      { name: 'schema', value: 'PRP' },
      { name: 'limit', value: 5 },
      { name: 'schema', value: 'POP' },
    ];
    expect(characteristicToObject(list)).toEqual({ schema: 'POP', limit: 5 });
    expect(characteristicToObject(null)).toEqual({});
  });

  it('sorts a copy, keeps equals in order and puts missing values last', () => {
    const list: { order?: number | ''; name: string }[] = [
      { order: 2, name: 'a' },
      { name: 'b' },
      { order: 10, name: 'c' },
      { order: 2, name: 'd' },
      { order: '', name: 'e' },
    ];
    const names = (sorted: typeof list) => sorted.map((item) => item.name).join('');
    expect(names(sortByKey(list, 'order', true))).toBe('adcbe');
    expect(names(sortByKey(list, 'order'))).toBe('cadbe');
    expect(names(list)).toBe('abcde');
  });

  it('offers names first, then numbers, then what has no title', () => {
    const titles = ['Bob', 'anna', '0671234567', '', undefined, ' zoe'];
    const ordered = orderPhones(
      titles.map((text) => ({ text })),
      'text',
    );
    expect(ordered.map((item) => item.text)).toEqual(['anna', 'Bob', ' zoe', '0671234567', '', undefined]);
  });
});
