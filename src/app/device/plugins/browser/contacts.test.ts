/*
 * Checks that a browser without a contact picker or sample contacts yields an empty list, not an
 * error.
 */
import { contacts } from './contacts';

describe('contacts of a browser', () => {
  it('invents nobody where there is no phone book', async () => {
    const book = await contacts.getContacts({ projection: { name: true, phones: true } });
    expect(book.contacts).toEqual([]);
  });
});
