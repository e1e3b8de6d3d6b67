import { Refusal, type Call } from './operation.ts';
import { differences, type Fields, type Value } from './shape.ts';

export type OrderCall = Omit<Call, 'body' | 'query'>;

/** One kind of product order. All kinds share one address, and are told apart by their content. */
export interface ProductOrder<Order extends Fields = Fields> {
  readonly order: Order;
  answer(call: OrderCall, order: Value<Order>): unknown;
}

export function productOrder<const Order extends Fields>(described: ProductOrder<Order>): ProductOrder {
  return described;
}

export function answerOrder(kind: ProductOrder | undefined, call: OrderCall, order: unknown): unknown {
  refuseBreaches(call, order, kind?.order);
  return kind?.answer(call, Object(order));
}

/** Refuses an order that does not fit the contract, and fails the journey that has sent it. */
export function refuseBreaches({ journey }: OrderCall, order: unknown, shape: Fields | undefined): void {
  const breaches = shape ? differences(order, shape, 'order') : ['there is no such order'];
  if (!breaches.length) return;
  journey.breaches.push(...breaches);
  throw new Refusal(400, 'contract', breaches.join('; '));
}
