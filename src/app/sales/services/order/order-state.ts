import { OrderState, ProductOrder } from '../../../core/tables/product-order';

const REFUSED: readonly (OrderState | undefined)[] = [
  OrderState.REJECTED,
  OrderState.CANCELED,
  OrderState.FAILED,
];

/** The order has failed, and there will be no number. */
export function isRefused(order: ProductOrder | null): boolean {
  return REFUSED.includes(order?.state);
}

/** The operator works on the order, or has finished it. */
export function isHandedOver(order: ProductOrder | null): boolean {
  return !!order && order.state !== OrderState.ACKNOWLEDGED && !isRefused(order);
}
