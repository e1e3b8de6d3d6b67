import { randomInt, randomUUID } from 'node:crypto';
import type { Subscriber } from './subscriber.ts';

export interface ESimOrder {
  readonly id: string;
  readonly itemId: string;
  readonly subscriber: Subscriber;
  /** An order in progress first waits for the app's confirmation, then for the operator's systems. */
  state: 'inProgress' | 'completed' | 'failed';
  isConfirmed: boolean;
  /** How often the app has asked about the order since its confirmation. */
  looks: number;
  /** The code with which the phone installs the eSIM. Exists once the order is completed. */
  activationCode?: string;
}

interface Course {
  readonly isFailing: boolean;
  /** How many questions about a confirmed order are answered with "in progress". */
  readonly questions: number;
}

/** Moves numbers from a plastic SIM to an eSIM. The old card stops working when the order is completed. */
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

  /** Answers a question about the order. A confirmed order moves on with each question. */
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
