import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { PassportType, PersonDocumentView, personRows } from '../tables/person';

/** Reads the person from the records of a shared document; null if they contain no address. */
export function mapDocument(
  characteristics: readonly Characteristic[] | null | undefined,
): PersonDocumentView | null {
  const document = characteristicToObject(characteristics);
  const text = (name: string) => String(document[name] ?? '');
  if (document['city'] == null || document['street'] == null) return null;

  const fullName = ['lastNameUA', 'firstNameUA', 'middleNameUA'].map(text).filter(Boolean).join(' ');
  const address = [
    text('region') && `${toWords(text('region'))} область`,
    toWords(text('city')),
    toWords(text('street')),
    `буд. ${text('building')}${text('letter') && `/${text('letter')}`}`,
    text('apartment') && `кв. ${text('apartment')}`,
  ];
  const documentType =
    Object.values(PassportType).find((type) => type === document['documentType']) ??
    PassportType.BOOKLET_PASSPORT;
  return {
    viewData: personRows(fullName, documentType, address.filter(Boolean).join(', ')),
    buildingId: text('buildingId'),
    documentType,
  };
}

/** Documents are written in capitals: only the first letter stays one. */
function toWords(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();
}
