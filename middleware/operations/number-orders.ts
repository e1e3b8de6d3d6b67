import { settings } from '../content/settings.ts';
import type { Journey } from '../journeys.ts';
import { PlainRefusal } from '../operation.ts';
import type { OrderCall } from '../product-order.ts';
import type { Course, NumberOrder } from '../tables/number-order.ts';

/** What can be done with an order that has begun. The external id tells which phone asks. */
export interface NumberOrderKind {
  look(call: OrderCall, externalId?: string): NumberOrder;
  change(call: OrderCall, change: Readonly<Record<string, unknown>>): NumberOrder;
  submit(call: OrderCall, externalId?: string): NumberOrder;
  reject(call: OrderCall, externalId?: string): NumberOrder;
}

/** What belongs to the number or card itself, not to the order as a whole. */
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

/** A value as orders carry it. */
export function text(name: RegExp, value = /\S/) {
  return { name, value, valueType: /^string$/ } as const;
}

/** The whole order, as every step is answered. */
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

/** The operator's systems take a while; the first question never finds them ready. */
export function courseOf({ failingOrders, orderQuestions }: Journey, { type }: NumberOrder): Course {
  return { isFailing: failingOrders.includes(type), questions: Math.max(1, orderQuestions) };
}

/** A setting as this journey has it. */
export function numberSetting(journey: Journey, key: string): number {
  return Number(journey.settings[key] ?? settings[key]);
}

/** What a change writes, wherever it stands in it. */
export function valuesOf({ characteristic, productOrderItem }: Readonly<Record<string, unknown>>) {
  const [item] = Array.isArray(productOrderItem) ? productOrderItem : [];
  const written = [characteristic, item?.characteristic].flatMap((list) => (Array.isArray(list) ? list : []));
  return Object.fromEntries(written.map(({ name, value }): [string, string] => [name, value]));
}

/** Ends the call when the state had an error to tell. */
export function refuse(key: string | undefined): void {
  if (key) throw new PlainRefusal(400, key);
}
