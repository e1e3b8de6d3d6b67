import { settings } from '../content/settings.ts';
import type { Journey } from '../journeys.ts';
import { PlainRefusal } from '../operation.ts';
import type { OrderCall } from '../product-order.ts';
import type { Course, NumberOrder } from '../tables/number-order.ts';

/** The requests about an order that has begun. The external id tells which phone has sent them. */
export interface NumberOrderKind {
  look(call: OrderCall, externalId?: string): NumberOrder;
  change(call: OrderCall, change: Readonly<Record<string, unknown>>): NumberOrder;
  submit(call: OrderCall, externalId?: string): NumberOrder;
  reject(call: OrderCall, externalId?: string): NumberOrder;
}

/** Values that belong to the number or its card, not to the order as a whole. */
const ofItem = [
  'ICCID',
  'MYTL-NEW-SALE-RATE-PLAN',
  'MYTL-NEW-SALE-PAYMENT-SCHEMA',
  'PAYMENT_CORRELATOR_ID',
  'PAYMENT_TRANSACTION_ID',
];

const items = {
  'MYTL-NEW-SALE': { type: 'new-sale', category: 'MYTL' },
  'PRP-TO-POP-MIGRATION': { type: 'prp-to-pop-migration', category: 'b2c' },
} as const;

/** The shape of a value in an order. */
export function text(name: RegExp, value = /\S/) {
  return { name, value, valueType: /^string$/ } as const;
}

/** The whole order, which is the answer to every step. */
export function describe({ id, itemId, type, externalId, state, date, values }: NumberOrder): object {
  const characteristic = Object.entries(values).map(([name, value]) => ({
    name,
    value,
    valueType: 'string',
  }));
  return {
    id,
    externalId,
    category: items[type].category,
    '@type': type,
    priority: '1',
    channel: [{ id: 'ZUZUDUDURI-APP' }],
    state,
    orderDate: date,
    characteristic: characteristic.filter(({ name }) => !ofItem.includes(name)),
    productOrderItem: [
      {
        id: itemId,
        productOrderId: id,
        state,
        action: 'add',
        type: items[type].type,
        characteristic: characteristic.filter(({ name }) => ofItem.includes(name)),
      },
    ],
  };
}

/** How the order goes on. It is never ready at the first question, as the operator's systems take a while. */
export function courseOf({ failingOrders, orderQuestions }: Journey, { type }: NumberOrder): Course {
  return { isFailing: failingOrders.includes(type), questions: Math.max(1, orderQuestions) };
}

/** The value of a setting in this journey. */
export function numberSetting(journey: Journey, key: string): number {
  return Number(journey.settings[key] ?? settings[key]);
}

/** The values that a request wants to change, wherever they are in it. */
export function valuesOf({ characteristic, productOrderItem }: Readonly<Record<string, unknown>>) {
  const [item] = Array.isArray(productOrderItem) ? productOrderItem : [];
  const written = [characteristic, item?.characteristic].flatMap((list) => (Array.isArray(list) ? list : []));
  return Object.fromEntries(written.map(({ name, value }): [string, string] => [name, value]));
}

/** Answers with an error if there is a key for one. */
export function refuse(key: string | undefined): void {
  if (key) throw new PlainRefusal(400, key);
}
