import { randomInt, randomUUID } from 'node:crypto';
import type { Course, NumberOrder } from '../tables/number-order.ts';

/** The key of an error if a step was refused, else undefined. */
export type Refused = string | undefined;

export const outOfOrder = 'error.product.order.illegal.state';

/** Orders that are put together step by step. Once submitted, they move on with each question about them. */
export abstract class NumberOrders {
  protected readonly orders: NumberOrder[] = [];

  find(id: string): NumberOrder | undefined {
    return this.orders.find((order) => order.id === id);
  }

  look(order: NumberOrder, { isFailing, questions }: Course): NumberOrder {
    if (order.state !== 'inProgress') return order;
    order.looks += 1;
    if (order.looks <= questions) return order;
    if (isFailing) order.state = 'failed';
    else this.proceed(order);
    return order;
  }

  protected begin(start: Pick<NumberOrder, 'type' | 'externalId' | 'creator' | 'values'>): NumberOrder {
    const order: NumberOrder = {
      ...start,
      id: randomUUID(),
      itemId: randomUUID(),
      date: new Date().toISOString(),
      state: 'acknowledged',
      looks: 0,
    };
    this.orders.push(order);
    return order;
  }

  /** The account of a contract. It is opened with the first call. */
  protected accountOf({ values }: NumberOrder): string {
    return (values['ACCOUNT_NUMBER'] ??= `30000${randomInt(1e6, 1e7)}`);
  }

  /** Called when the operator has finished his part of the order. */
  protected abstract proceed(order: NumberOrder): void;
}
