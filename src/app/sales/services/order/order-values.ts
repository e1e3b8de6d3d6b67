import { characteristicToObject } from '../../../core/common/lists';
import {
  CharacteristicValueType,
  OrderCharacteristic,
  OrderEntry,
  OrderValues,
  ProductOrder,
} from '../../../core/tables/product-order';

type Entries = Partial<Record<OrderCharacteristic, string>>;

/** All values of the order. If its item has another value of the same name, that one counts. */
export function orderValues(order: ProductOrder | null | undefined): OrderValues {
  return {
    ...characteristicToObject(order?.characteristic),
    ...characteristicToObject(order?.productOrderItem?.[0]?.characteristic),
  };
}

/** Writes values as an order needs them, and leaves out missing ones. */
export function orderEntries(values: Entries): OrderEntry[] {
  return Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => ({ name, value, valueType: CharacteristicValueType.STRING }));
}

/** The order without the data of the buyer's documents, which nobody needs after the signature. */
export function withoutPapers(order: ProductOrder): ProductOrder {
  const withoutThem = (entries?: readonly OrderEntry[]) =>
    entries?.filter(({ name }) => !name.startsWith('CARD_ID_') && name !== OrderCharacteristic.DOCUMENT_TYPE);
  return {
    ...order,
    characteristic: withoutThem(order.characteristic),
    productOrderItem: order.productOrderItem?.map((item) => ({
      ...item,
      characteristic: withoutThem(item.characteristic),
    })),
  };
}
