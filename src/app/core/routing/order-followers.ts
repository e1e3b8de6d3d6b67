import { OrderFollowers } from '../orders/order-follower';

/** Who can find out what became of an order; fetched when one is placed, or was left open. */
export const orderFollowers: OrderFollowers = {};
