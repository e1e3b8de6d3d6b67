import { OrderState, ProductOrder } from '../../../core/tables/product-order';

const REFUSED: readonly (OrderState | undefined)[] = [
  OrderState.REJECTED,
  OrderState.CANCELED,
  OrderState.FAILED,
];

/** It has come to nothing: no number will ever come of it. */
export function isRefused(order: ProductOrder | null): boolean {
  return REFUSED.includes(order?.state);
}

/** The operator works on it, or has made the number. */
export function isHandedOver(order: ProductOrder | null): boolean {
  return !!order && order.state !== OrderState.ACKNOWLEDGED && !isRefused(order);
}
