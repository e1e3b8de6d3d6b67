import type { Call } from './operation.ts';
import type { Fields, Value } from './shape.ts';

/** One kind of product order: its type in the order tells it from the others, which share the address. */
export interface ProductOrder<Order extends Fields = Fields> {
  readonly order: Order;
  answer(call: Omit<Call, 'body' | 'query'>, order: Value<Order>): unknown;
}

export function productOrder<const Order extends Fields>(described: ProductOrder<Order>): ProductOrder {
  return described;
}
