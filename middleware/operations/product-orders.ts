/*
 * Passes requests about product orders on to the code for their kind. Orders sent whole are chosen
 * by their type and answered in one step. Those for a number or a contract are created first, then
 * looked at, changed, submitted or rejected in later requests. These carry just an id, so kindOf
 * finds the kind by the store that knows it.
 */
import { operation, PlainRefusal } from '../operation.ts';
import { answerOrder, type OrderCall, type ProductOrder } from '../product-order.ts';
import { eSim, lookAtESim } from './e-sim.ts';
import { migration, newMigration } from './migration.ts';
import { newSale, newSaleKind } from './new-sale.ts';
import { describe, type NumberOrderKind } from './number-orders.ts';
import { replacement } from './sim.ts';

const orders = '/order/tmf-api/productOrderingManagement/v4/productOrder';
const order = '/order/api/productOrderingManagement/v4.1/productOrder/:order/operations';
const json = { accept: /^application\/json$/ };

/** The orders that are sent whole, by their type. */
const kinds: Readonly<Record<string, ProductOrder>> = {
  'E-SIM': eSim,
  'REPLACE-SIM-CARD': replacement,
};

/** Orders that are sent whole, and those for a number or a contract, which are put together step by step. */
export const productOrderOperations = [
  operation({
    method: 'POST',
    path: `${orders}/autoSubmit`,
    caller: 'subscriber',
    body: { processing: { maxParallelExecutions: 'number' }, order: 'any' },
    // The order may be anything, even null. Object() turns that into an empty object, so reading
    // the type gives undefined instead of throwing.
    answer: (call) => answerOrder(kinds[Object(call.body.order)['@type']], call, call.body.order),
  }),
  operation({
    method: 'POST',
    path: orders,
    caller: 'anyone',
    headers: json,
    body: 'any',
    // Here the body itself is the order, without the wrapper that autoSubmit has.
    answer: (call) => answerOrder(kindOfNew(Object(call.body)), call, call.body),
  }),
  operation({
    method: 'GET',
    path: `${orders}/:order`,
    caller: 'anyone',
    headers: json,
    query: { 'externalId?': 'text' },
    // The e-SIM lookup must come first: kindOf throws for ids that neither of its stores knows,
    // and ?? calls it only when the lookup has found nothing.
    answer: (call) => lookAtESim(call) ?? describe(kindOf(call).look(call, call.query.externalId)),
  }),
  operation({
    method: 'PATCH',
    path: `${orders}/:order`,
    caller: 'anyone',
    headers: json,
    body: 'any',
    // Object() makes sure that change gets an object, even for a body of null.
    answer: (call) => describe(kindOf(call).change(call, Object(call.body))),
  }),
  operation({
    method: 'POST',
    path: `${order}/submit`,
    caller: 'anyone',
    headers: json,
    query: { 'externalId?': 'text' },
    body: { maxParallelExecutions: 'number', 'exclusiveCharacteristicName?': /^string$/ },
    answer: (call) => describe(kindOf(call).submit(call, call.query.externalId)),
  }),
  operation({
    method: 'PUT',
    path: `${order}/reject`,
    caller: 'anyone',
    headers: { accept: /^\*\/\*$/ },
    query: { externalId: 'text' },
    body: { 'maxParallelExecutions?': 'number' },
    answer: (call) => describe(kindOf(call).reject(call, call.query.externalId)),
  }),
];

/**
 * Only the exact migration type is singled out. Any other type, or none, is left to newSaleKind.
 */
function kindOfNew(order: Readonly<Record<string, unknown>>): ProductOrder {
  return order['@type'] === 'PRP-TO-POP-MIGRATION' ? newMigration : newSaleKind(order);
}

/**
 * Looks among the new sales first, then the migrations. A new kind of stepwise order needs its own
 * store looked up here, or its later requests end in the refusal.
 */
function kindOf({ operator, params }: OrderCall): NumberOrderKind {
  if (operator.newSales.find(params['order'])) return newSale;
  if (operator.migrations.find(params['order'])) return migration;
  throw new PlainRefusal(400, 'error.product.order.not.found');
}
