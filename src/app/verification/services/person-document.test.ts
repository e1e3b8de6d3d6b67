/*
 * Checks `mapDocument` with small lists of name and value pairs: how the address is put together,
 * and when no person is returned.
 */
import { mapDocument } from './person-document';

describe('mapDocument', () => {
  const document = (values: Record<string, string>) =>
    Object.entries({ lastNameUA: 'Коваль', firstNameUA: 'Анна', middleNameUA: 'Іванівна', ...values }).map(
      ([name, value]) => ({ name, value }),
    );

  // In the second case region, letter and apartment are empty, so their labels, the slash and the
  // extra commas must go too, leaving "буд. 7".
  it.each([
    [
      'КИЇВСЬКА',
      'М. БУЧА',
      'ВУЛ. ЛІСОВА',
      '7',
      'А',
      '12',
      'Київська область, М. буча, Вул. лісова, буд. 7/А, кв. 12',
    ],
    ['', 'М. БУЧА', 'ВУЛ. ЛІСОВА', '7', '', '', 'М. буча, Вул. лісова, буд. 7'],
  ])(
    'writes the address of %s %s as people do',
    (region, city, street, building, letter, apartment, address) => {
      const person = mapDocument(
        document({ region, city, street, building, letter, apartment, documentType: 'foreign-passport' }),
      );
      expect(person?.viewData.map(({ value }) => value)).toEqual([
        'Коваль Анна Іванівна',
        'profile.foreign-passport',
        address,
      ]);
    },
  );

  // The last list has a full name and a city but no street, which alone is enough for null.
  it.each([[undefined], [[]], [document({ city: 'Київ' })]])('takes no person from %j', (list) => {
    expect(mapDocument(list)).toBeNull();
  });
});
