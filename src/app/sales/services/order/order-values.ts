import { characteristicToObject } from '../../../core/common/lists';
import {
  CharacteristicValueType,
  OrderCharacteristic,
  OrderEntry,
  OrderValues,
  ProductOrder,
} from '../../../core/tables/product-order';

type Entries = Partial<Record<OrderCharacteristic, string>>;

/** All that an order says of itself; where its item says the same, the item is right. */
export function orderValues(order: ProductOrder | null | undefined): OrderValues {
  return {
    ...characteristicToObject(order?.characteristic),
    ...characteristicToObject(order?.productOrderItem?.[0]?.characteristic),
  };
}

/** Values as an order wants them. What has none is not named at all. */
export function orderEntries(values: Entries): OrderEntry[] {
  return Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => ({ name, value, valueType: CharacteristicValueType.STRING }));
}

/** Nobody needs the buyer's papers once he has signed, least of all whoever finds the phone. */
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
