/*
 * Moves a number to an eSIM with an order that the app creates, asks about and finally confirms.
 * The order lives in operator.eSims, and the three steps find it there. Creating it takes a
 * one-time code, which has to have been sent beforehand.
 */
import { operation, Refusal } from '../operation.ts';
import { productOrder, type OrderCall } from '../product-order.ts';
import { international } from '../state/subscriber.ts';

const text = (name: RegExp, value: RegExp) => ({ name, value, valueType: /^string$/ });
/**
 * Keyed by the subscriber's schema; an order is made to fail if the journey's failingOrders
 * contains the value for it.
 */
const addons = { PRP: 'PRPWAESIM', POP: 'POPWACESIM' };

/** The order that moves a number to an eSIM. */
export const eSim = productOrder({
  order: {
    priority: 'number',
    '@type': 'text',
    category: /^(prp|pop)$/,
    channel: [{ id: /^ZUZUDUDURI-APP$/ }],
    characteristic: [text(/^OTP_(ID|VALUE)$/, /\S/)],
    relatedParty: [{ id: /^380\d{9}$/, '@referredType': /^msisdn$/ }],
    productOrderItem: [
      {
        action: /^add$/,
        type: /^e-sim$/,
        characteristic: [text(/^(msisdn|email_to|channel)$/, /^380\d{9}$|^\S+@\S+$|^ZUZUDUDURI-APP$/)],
      },
    ],
  },
  // The code's id and value are taken by position, not by name, so the id has to come first.
  answer: ({ subscriber, operator }, { category, characteristic: [id, code], relatedParty: [party] }) => {
    if (party.id !== international(subscriber.number)) throw new Refusal(403, 'error.accessDenied');
    if (category !== subscriber.schema.toLowerCase()) throw new Refusal(400, 'contract', 'another category');
    // Stands after the checks of number and category, so a request refused by those doesn't use
    // the code.
    if (!operator.codes.use(id.value, code.value)) throw new Refusal(400, 'error.validation', 'OTP is wrong');
    // A subscriber has at most one open order at a time, and the refusal gives the id of that
    // order.
    const open = operator.eSims.openOf(subscriber);
    if (open) {
      throw new Refusal(400, 'error.order.create.already.has.order.in.progress', '', { orderId: open.id });
    }
    const order = operator.eSims.open(subscriber);
    return { id: order.id, productOrderItem: [{ id: order.itemId }] };
  },
});

/** The state of the order. Each question moves it on. */
export function lookAtESim({ token, operator, journey, params }: OrderCall): object | undefined {
  // No token, a token without a subscriber and an unknown order all end in undefined rather than a
  // Refusal, so the caller has to handle that result.
  const order = token?.subscriber && operator.eSims.find(token.subscriber, params['order']);
  if (!order) return undefined;
  const { id, itemId, state, activationCode } = operator.eSims.look(order, {
    isFailing: journey.failingOrders.includes(addons[order.subscriber.schema]),
    questions: journey.orderQuestions,
  });
  // The list stays empty until look returns an activation code.
  const characteristic = activationCode ? [{ name: 'qrUrl', value: activationCode }] : [];
  return { id, productOrderItem: [{ id: itemId, productOrderId: id, state, characteristic }] };
}

export const eSimOperations = [
  /** The app confirms that it has stored the order. */
  operation({
    method: 'POST',
    path: '/order/api/productOrderingManagement/v4.1/orderItem/:item/task/e-sim-item-complete/complete',
    caller: 'subscriber',
    body: {},
    answer: ({ subscriber, operator, params }) => {
      const order = operator.eSims.find(subscriber, params['item']);
      // A missing order has no state, so it gets the same refusal as one that isn't in progress.
      if (order?.state !== 'inProgress') throw new Refusal(400, 'error.product.order.not.found');
      // Only the flag is set here; the state stays as it is.
      order.isConfirmed = true;
    },
  }),
];
