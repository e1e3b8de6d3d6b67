/** The part of a push that is meant for the app. */
export interface PushAdditionalData {
  /** A `PushActionCode`. */
  readonly code: string;
  readonly id: string;
  /** The id of a personal offer. It is used as `id` when that is missing. */
  readonly offerId: string;
  /** The marketing contact that wants to hear of the tap. */
  readonly contactId: string;
  readonly childNumber: string;
}

/** Reads the data of a push, which come from outside: a field that is missing or no text becomes empty. */
export function readPayload(data: unknown): PushAdditionalData {
  const fields = toRecord(parse(toRecord(data)['additionalData']));
  const text = (name: string) => {
    const value = fields[name];
    return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
  };
  const offerId = text('rtmOfferId');
  return {
    // The field's name is spelled like this on the wire.
    code: text('channal'),
    id: text('id') || offerId,
    offerId,
    contactId: text('rtmContactId'),
    childNumber: text('childNumber'),
  };
}

/** Leaves only letters, digits and plain punctuation: emoji and the like would not fit into the toaster. */
export function cleanText(text = ''): string {
  return text.replace(/[^A-Za-zА-Яа-яЁёІіЇїЄєҐґ0-9'()*+,\-. ]/g, '');
}

function parse(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value);
  } catch {
    return null;
  }
}

function toRecord(value: unknown): Readonly<Record<string, unknown>> {
  return typeof value === 'object' && value !== null ? { ...value } : {};
}
