import { operation, Refusal } from '../operation.ts';
import type { ProductOrder } from '../product-order.ts';
import { differences } from '../shape.ts';
import { eSim } from './e-sim.ts';
import { replacement } from './sim.ts';

/** By the type of the order. */
const kinds: Readonly<Record<string, ProductOrder>> = {
  'E-SIM': eSim,
  'REPLACE-SIM-CARD': replacement,
};

export const productOrderOperations = [
  operation({
    method: 'POST',
    path: '/order/tmf-api/productOrderingManagement/v4/productOrder/autoSubmit',
    caller: 'subscriber',
    body: { processing: { maxParallelExecutions: 'number' }, order: 'any' },
    answer: ({ body, ...call }) => {
      const order = Object(body.order);
      const kind = kinds[order['@type']];
      const breaches = kind ? differences(order, kind.order, 'order') : [`there is no ${order['@type']}`];
      if (!breaches.length) return kind.answer(call, order);
      call.journey.breaches.push(...breaches);
      throw new Refusal(400, 'contract', breaches.join('; '));
    },
  }),
];
