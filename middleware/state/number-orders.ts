import { randomInt, randomUUID } from 'node:crypto';
import type { Course, NumberOrder } from '../tables/number-order.ts';

/** The key of an error, where a step was refused. */
export type Refused = string | undefined;

export const outOfOrder = 'error.product.order.illegal.state';

/** Orders that are put together step by step. A submitted one moves on whenever somebody looks at it. */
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

  /** The operator opens an account for a contract, unless there is one. */
  protected accountOf({ values }: NumberOrder): string {
    return (values['ACCOUNT_NUMBER'] ??= `30000${randomInt(1e6, 1e7)}`);
  }

  /** The operator has got on with the order. */
  protected abstract proceed(order: NumberOrder): void;
}
