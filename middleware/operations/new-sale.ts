import { PlainRefusal } from '../operation.ts';
import { productOrder, refuseBreaches, type OrderCall, type ProductOrder } from '../product-order.ts';
import type { Fields } from '../shape.ts';
import type { NumberOrder } from '../tables/number-order.ts';
import {
  courseOf,
  describe,
  numberSetting,
  refuse,
  text,
  valuesOf,
  type NumberOrderKind,
} from './number-orders.ts';

const type = /^MYTL-NEW-SALE$/;
const channel = [{ id: /^ZUZUDUDURI-APP$/ }] as const;
const newOrder = { category: /^MYTL$/, '@type': type, priority: 'number', channel } as const;
const newItem = { action: /^add$/, type: /^new-sale$/ } as const;
/** The external id of an order: the phone, and the SIM card if there is one already. */
const phone = /^[^:]+$/;
const phoneAndCard = /^[^:]+:893800\d{12}$/;
const card = /^893800\d{12}$/;
const neverMade = /0000\d{8}$/;

/** Orders a number for a SIM card from a shop. If the answer is lost, the same request finds the order. */
const withCard = productOrder({
  order: {
    ...newOrder,
    externalId: phoneAndCard,
    productOrderItem: [{ ...newItem, characteristic: [text(/^ICCID$/, card)] }],
  },
  answer: ({ operator, token }, { externalId, productOrderItem: [item] }) => {
    const iccid = item.characteristic[0].value;
    const running = operator.newSales.running(externalId);
    if (running) return describe(running);
    if (neverMade.test(iccid) || operator.newSales.isCardTaken(iccid)) {
      throw new PlainRefusal(400, 'error.order.sim.card.not.available');
    }
    const creator = token?.owner?.number;
    return describe(operator.newSales.open({ externalId, creator, values: { ICCID: iccid } }));
  },
});

/** Orders a number with an eSIM, for a confirmed e-mail address. A phone can have one of them at a time. */
const withESim = productOrder({
  order: {
    ...newOrder,
    externalId: phone,
    characteristic: [{ name: /^OTP_(ID|VALUE)$/, 'value?': 'text', valueType: /^string$/ }],
    productOrderItem: [newItem],
  },
  answer: ({ operator, token }, { externalId, characteristic: [id, code] }) => {
    const email = operator.codes.use(id.value ?? '', code.value ?? '');
    if (!email) throw new PlainRefusal(400, 'error.order.otp.check.failure');
    const running = operator.newSales.running(externalId);
    if (running) {
      const key = 'error.order.mytl.new.sale.esim.already.has.order.in.progress';
      throw new PlainRefusal(400, key, '', { orderExternalId: externalId, orderId: running.id });
    }
    const iccid = `893800${String(Date.now()).slice(-12).padStart(12, '1')}`;
    const values = { ICCID: iccid, simType: 'E-SIM', email_to: email };
    return describe(operator.newSales.open({ externalId, creator: token?.owner?.number, values }));
  },
});

export function newSaleKind(order: Readonly<Record<string, unknown>>): ProductOrder {
  return order['characteristic'] ? withESim : withCard;
}

const ofOrder = { externalId: 'text' } as const;
const headed = {
  ...ofOrder,
  id: 'text',
  '@type': type,
  priority: /^1$/,
  channel,
  state: /^acknowledged$/,
} as const;
const itemWith = (name: RegExp) =>
  ({ ...ofOrder, productOrderItem: [{ id: 'text', ...newItem, characteristic: [text(name)] }] }) as const;

/** What each step sends. The key is the name of a value that only this step has. */
const steps: Readonly<Record<string, Fields>> = {
  PHONE_NUMBER: { ...headed, characteristic: [text(/^PHONE_NUMBER$/, /^380\d{9}$/)] },
  DIIA_REQUEST_ID: { ...headed, characteristic: [text(/^DIIA_REQUEST_ID$/)] },
  BANK_ID_REQUEST_ID: { ...headed, characteristic: [text(/^BANK_ID_REQUEST_ID$/)] },
  'MYTL-NEW-SALE-RATE-PLAN': itemWith(/^MYTL-NEW-SALE-(RATE-PLAN|PAYMENT-SCHEMA)$/),
  'MYTL-NEW-SALE-SIGN-PATH': {
    ...ofOrder,
    characteristic: [text(/^(email_to|MYTL-NEW-SALE-SIGN-PATH)$/)],
  },
  email_to: { ...ofOrder, characteristic: [text(/^email_to$/, /^\S+@\S+$/)] },
  PAYMENT_CORRELATOR_ID: itemWith(/^PAYMENT_CORRELATOR_ID$/),
  PAYMENT_TRANSACTION_ID: itemWith(/^PAYMENT_TRANSACTION_ID$/),
};

/** Finds the order. Only the phone that has begun it, or the owner who was signed in then, may see it. */
function ownSale({ operator, token, params }: OrderCall, externalId: unknown): NumberOrder {
  const order = operator.newSales.find(params['order']);
  if (!order) throw new PlainRefusal(400, 'error.product.order.not.found');
  const isCreator = !order.creator || order.creator === token?.owner?.number;
  if (!isCreator || order.externalId !== externalId) {
    throw new PlainRefusal(400, 'error.order.retrieve.mytl.new.sale.available.only.for.creator');
  }
  return order;
}

/** The requests about a sale that has begun. */
export const newSale: NumberOrderKind = {
  look: (call, externalId) => {
    const order = ownSale(call, externalId);
    return call.operator.newSales.look(order, courseOf(call.journey, order));
  },
  change: (call, change) => {
    const order = ownSale(call, change['externalId']);
    const changes = valuesOf(change);
    const step = Object.keys(steps).find((name) => name in changes);
    refuseBreaches(call, change, steps[step ?? '']);
    refuse(call.operator.newSales.change(order, changes, reservation(call)));
    return order;
  },
  submit: (call, externalId) => {
    const order = ownSale(call, externalId);
    refuse(call.operator.newSales.submit(order, reservation(call)));
    return order;
  },
  reject: (call, externalId) => {
    const order = ownSale(call, externalId);
    refuse(call.operator.newSales.reject(order));
    return order;
  },
};

/** For how many hours a number is reserved. */
function reservation({ journey }: OrderCall): number {
  return numberSetting(journey, 'newNumberOutAppLimitNumbeReservation');
}
