import { randomInt, randomUUID } from 'node:crypto';
import type { Subscriber } from './subscriber.ts';

export interface ESimOrder {
  readonly id: string;
  readonly itemId: string;
  readonly subscriber: Subscriber;
  /** An order in progress waits to be confirmed, and then for the operator's systems. */
  state: 'inProgress' | 'completed' | 'failed';
  isConfirmed: boolean;
  /** How often the app has asked for it since. */
  looks: number;
  /** What the phone installs the eSIM with; it is there once the order is completed. */
  activationCode?: string;
}

interface Course {
  readonly isFailing: boolean;
  /** How many looks at a confirmed order find it still in progress. */
  readonly questions: number;
}

/** Numbers on their way from a plastic SIM to an eSIM. The old card dies when the order is completed. */
export class ESimOrders {
  private readonly orders: ESimOrder[] = [];

  open(subscriber: Subscriber): ESimOrder {
    const order: ESimOrder = {
      id: randomUUID(),
      itemId: randomUUID(),
      subscriber,
      state: 'inProgress',
      isConfirmed: false,
      looks: 0,
    };
    this.orders.push(order);
    return order;
  }

  openOf(subscriber: Subscriber): ESimOrder | undefined {
    return this.orders.find((order) => order.subscriber === subscriber && order.state === 'inProgress');
  }

  find(subscriber: Subscriber, id: string): ESimOrder | undefined {
    return this.orders.find(
      (order) => order.subscriber === subscriber && (order.id === id || order.itemId === id),
    );
  }

  /** A look at the order; a confirmed one moves on with it. */
  look(order: ESimOrder, { isFailing, questions }: Course): ESimOrder {
    if (order.state !== 'inProgress' || !order.isConfirmed) return order;
    order.looks += 1;
    if (order.looks <= questions) return order;
    order.state = isFailing ? 'failed' : 'completed';
    if (isFailing) return order;
    order.activationCode = `LPA:1$sim.tarnello.example$${order.itemId}`;
    order.subscriber.iccid = `893800${randomInt(2e11, 3e11)}`;
    return order;
  }
}
