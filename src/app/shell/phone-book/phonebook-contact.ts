import { substrPhoneNumber } from '../../core/common/phone-number';
import { PhoneBookContact } from '../../device/plugins/contacts';

/** One number of a contact. Texts are empty where there is nothing. */
export interface PhonebookContact {
  readonly displayName: string;
  /** "0" and nine digits, or a foreign number as it is. */
  readonly phoneNumber?: string;
  /** The letter in the circle beside the name. */
  readonly avatar: string;
  /** The letter under which the name is listed. */
  readonly letter: string;
}

/** A name with any other character in it counts as no name: its number is shown instead. */
const NAME = /^[\w\sА-яіІїЇєЄёЁ.,:;!?-]+$/;
const AVATAR_LETTER = /[A-ZА-ЯЁ]/;

/** Every number of every contact, each contact once. */
export function toPhonebook(contacts: readonly PhoneBookContact[]): PhonebookContact[] {
  const known = new Set<string>();
  return contacts.flatMap(({ contactId, name, phones }) => {
    if (!contactId || known.has(contactId)) return [];
    known.add(contactId);
    const person = toPerson(name?.display ?? '');
    return (phones ?? []).map(({ number }) => ({
      ...person,
      phoneNumber: substrPhoneNumber(number, true, true),
    }));
  });
}

function toPerson(written: string): Omit<PhonebookContact, 'phoneNumber'> {
  const displayName = NAME.test(written) ? written.replace(/^ /, '') : '';
  const initial = displayName.split(' ')[0].charAt(0).toUpperCase();
  return {
    displayName,
    avatar: AVATAR_LETTER.test(initial) ? initial : '',
    letter: displayName.charAt(0).toLowerCase(),
  };
}
