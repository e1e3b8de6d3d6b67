/** How somebody proves who they are. The analytics and the way back from Diia use these values. */
export enum VerificationMethod {
  /** The page that offers both ways. */
  METHOD_SELECTION = 'method-selection',
  DIIA = 'diia',
  BANK_ID = 'bankid',
}

export enum PassportType {
  INTERNAL_PASSPORT = 'internal-passport',
  EXTERNAL_PASSPORT = 'foreign-passport',
  BOOKLET_PASSPORT = 'booklet-passport',
}

/** Names and values are translation keys or plain texts. */
export interface PersonRow {
  readonly name: string;
  readonly value: string;
}

/** A verified person, as the screens show them. */
export interface PersonDocumentView {
  /** Full name, kind of document, address. */
  readonly viewData: readonly PersonRow[];
  /** The id of the address, which is needed to register a number. */
  readonly buildingId?: string;
  readonly documentType?: PassportType;
}

const PASSPORT_CODES: ReadonlyMap<unknown, PassportType> = new Map([
  ['91', PassportType.INTERNAL_PASSPORT],
  ['02', PassportType.EXTERNAL_PASSPORT],
]);

/** The kind of document for the code in an order. Unknown codes count as an old passport. */
export function passportOfCode(code: unknown): PassportType {
  return PASSPORT_CODES.get(code) ?? PassportType.BOOKLET_PASSPORT;
}

/** The rows in which a person is shown. */
export function personRows(fullName: string, documentType: string, address: string): PersonRow[] {
  return [
    { name: 'profile.full-name', value: fullName },
    { name: 'profile.document-type', value: `profile.${documentType}` },
    { name: 'profile.legal-address', value: address },
  ];
}
