/*
 * Moves a prepaid number to a contract, from opening the order to reading the account that
 * results. newMigration opens the order, and the steps that work on it later get it through
 * ownMigration and leave the decision to operator.migrations. Its sign and submit report a failure
 * as an error key, which refuse turns into an exception.
 */
import { operation, PlainRefusal } from '../operation.ts';
import { productOrder, refuseBreaches, type OrderCall } from '../product-order.ts';
import { international } from '../state/subscriber.ts';
import type { NumberOrder } from '../tables/number-order.ts';
import { courseOf, describe, refuse, text, valuesOf, type NumberOrderKind } from './number-orders.ts';

const values = /^(MSISDN|REQUEST_ID|DOCUMENT_SOURCE|RATE_PLAN_CODE)$/;
const signed = /^(MYTL-PRP-TO-POP-SIGN-PATH|email_to|SIGNATURE_OTP_(ID|VALUE))$/;

/** The order that moves a prepaid number to a contract. */
export const newMigration = productOrder({
  order: {
    category: /^b2c$/,
    '@type': /^PRP-TO-POP-MIGRATION$/,
    channel: [{ id: /^ZUZUDUDURI-APP$/ }],
    productOrderItem: [{ action: /^add$/, type: /^prp-to-pop-migration$/ }],
    characteristic: [text(values)],
  },
  answer: ({ operator, subscriber }, order) => {
    const wanted = valuesOf(order);
    if (wanted['MSISDN'] !== international(subscriber.number))
      throw new PlainRefusal(403, 'error.accessDenied');
    // Any source other than BANK_ID, even a missing one, counts as DIIA.
    const opened = operator.migrations.open(subscriber, {
      request: wanted['REQUEST_ID'],
      source: wanted['DOCUMENT_SOURCE'] === 'BANK_ID' ? 'BANK_ID' : 'DIIA',
      plan: wanted['RATE_PLAN_CODE'],
    });
    // open returns either the order or, as a string, the key of an error.
    if (typeof opened === 'string') throw new PlainRefusal(400, opened);
    return describe(opened);
  },
});

export const migration: NumberOrderKind = {
  look: (call) => {
    const order = ownMigration(call);
    return call.operator.migrations.look(order, courseOf(call.journey, order));
  },
  change: (call, change) => {
    const order = ownMigration(call);
    // The shape is checked before signing, so sign gets no value with a name outside the pattern.
    refuseBreaches(call, change, { characteristic: [text(signed)] });
    refuse(call.operator.migrations.sign(order, valuesOf(change)));
    return order;
  },
  submit: (call) => {
    const order = ownMigration(call);
    refuse(call.operator.migrations.submit(order));
    return order;
  },
  // A migration cannot be rejected, whatever its state, so the order is not even looked up.
  reject: () => {
    throw new PlainRefusal(400, 'error.product.order.illegal.state');
  },
};

export const migrationOperations = [
  /** The account of the new contract, once the operator has opened it. */
  operation({
    method: 'GET',
    path: '/customer/api/customerManagement/v3/customer/:number',
    profile: 'MIGRATION-ACCOUNT',
    caller: 'subscriber',
    query: { orderId: 'text' },
    answer: ({ query, params, ...call }) => {
      // ownMigration reads the id from params, but this path has only a number. The id from the
      // query is therefore put where it looks.
      const order = ownMigration({ ...call, params: { ...params, order: query.orderId } });
      const { values } = call.operator.migrations.look(order, courseOf(call.journey, order));
      const id = values['ACCOUNT_NUMBER'];
      // As long as the order has no account number, the answer is an empty list and not an error.
      return id ? [{ account: [{ id }], characteristic: [{ name: 'paymentSchema', value: 'POP' }] }] : [];
    },
  }),
];

function ownMigration({ operator, params, owner }: OrderCall): NumberOrder {
  const order = operator.migrations.find(params['order']);
  // A missing order gives undefined here and fails like a foreign one, so the answer does not
  // reveal which of the two it was.
  if (order?.creator !== owner.number) throw new PlainRefusal(400, 'error.product.order.not.found');
  return order;
}
