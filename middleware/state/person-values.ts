import type { Person } from '../tables/person.ts';

const documentTypes = {
  'internal-passport': '91',
  'foreign-passport': '02',
  'booklet-passport': '1',
} as const;

/** The values that an order gets from a person's documents. */
export function documentValues(person: Person): Record<string, string> {
  const { document } = person;
  return {
    DOCUMENT_TYPE: documentTypes[document.kind],
    CARD_ID_DOCUMENT_NUMBER: document.number,
    CARD_ID_DEPARTMENT: document.department,
    CARD_ID_ISSUE_DATE: document.issued,
    CARD_ID_LAST_NAME_UA: person.lastName,
    CARD_ID_FIRST_NAME_UA: person.firstName,
    CARD_ID_MIDDLE_NAME_UA: person.middleName,
    CARD_ID_BIRTHDAY: person.birthday,
    CARD_ID_GENDER_UA: person.gender,
    CARD_ID_TAX_PAYER_NUMBER: person.taxNumber,
    CARD_ID_RESIDENCE_UA: person.residence,
  };
}
