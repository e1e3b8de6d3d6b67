/*
 * Turns the card data among an order's values into a person's document view. The name, passport
 * and residence go into its rows, and the document is given as an internal passport.
 */
import { OrderCharacteristic, OrderValues } from '../../../core/tables/product-order';
import {
  PassportType,
  PersonDocumentView,
  passportOfCode,
  personRows,
} from '../../../verification/tables/person';

/** The verified person from the order; null until the middleware has added the data. */
export function personOf(values: OrderValues): PersonDocumentView | null {
  const read = (name: OrderCharacteristic) => values[name] ?? '';
  // The document number alone decides: if it is absent or empty, the answer is null, even if a
  // name is there.
  if (!read(OrderCharacteristic.CARD_ID_DOCUMENT_NUMBER)) return null;
  const fullName = [
    read(OrderCharacteristic.CARD_ID_LAST_NAME_UA),
    read(OrderCharacteristic.CARD_ID_FIRST_NAME_UA),
    read(OrderCharacteristic.CARD_ID_MIDDLE_NAME_UA),
  ].join(' ');
  const passport = passportOfCode(values[OrderCharacteristic.DOCUMENT_TYPE]);
  return {
    viewData: personRows(fullName, passport, read(OrderCharacteristic.CARD_ID_RESIDENCE_UA)),
    documentType: PassportType.INTERNAL_PASSPORT,
    buildingId: '',
  };
}
