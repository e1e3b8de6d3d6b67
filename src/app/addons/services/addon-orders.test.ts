/*
 * Checks that isOrderDone recognises from a later catalogue answer whether an order made by
 * toOrder was carried out. Each row gives the item before the order and the item now. The first
 * becomes an add-on and is ordered, and its details go through JSON before they are compared with
 * the second.
 */
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { OpenOrder, OrderKind } from '../../core/tables/orders';
import { ServiceOrderField } from '../../core/tables/service-order';
import { QualificationItem } from '../tables/qualification';
import { isOrderDone, toOrder } from './addon-orders';

const { ADD, REMOVE } = ServiceOrderField;
const { ACTIVE, QUALIFIED } = ServiceState;

/**
 * An empty dateTo leaves the characteristic out, so an active item without a date ends at '' and
 * not at undefined.
 */
const listed = (result: ServiceState, dateTo = '', isSuspended = false): QualificationItem => ({
  qualificationItemResult: result,
  product: {
    id: 'DATA',
    name: 'Data',
    productCharacteristics: dateTo ? [{ name: 'dateTo', value: dateTo }] : [],
    ...(isSuspended && { ultra: { description: 'No money' } }),
  },
});
/** The same add-on as a page has it. */
const addonOf = ({ qualificationItemResult, product }: QualificationItem) =>
  ({
    name: product.name,
    qualificationItemResult,
    ultra: product.ultra,
    productCharacteristics: Object.fromEntries(
      (product.productCharacteristics ?? []).map(({ name, value }) => [name, value]),
    ),
  }) as unknown as AddonItem;

// In the first row the end goes from undefined to '', which counts as a change, just as 01.05 to
// 01.06 does. A suspended add-on has no end before the order, so its old date counts as new once
// the suspension is gone.
it.each([
  ['a new one is there', ADD, listed(QUALIFIED), listed(ACTIVE), true],
  ['a new one is not there yet', ADD, listed(QUALIFIED), listed(QUALIFIED), false],
  ['one has begun anew', ADD, listed(ACTIVE, '01.05'), listed(ACTIVE, '01.06'), true],
  ['one still ends as before', ADD, listed(ACTIVE, '01.05'), listed(ACTIVE, '01.05'), false],
  ['a suspended one is back', ADD, listed(ACTIVE, '01.05', true), listed(ACTIVE, '01.05'), true],
  ['a suspended one stays so', ADD, listed(ACTIVE, '01.05', true), listed(ACTIVE, '01.05', true), false],
  ['one is gone', REMOVE, listed(ACTIVE), listed(QUALIFIED), true],
  ['one is still there', REMOVE, listed(ACTIVE), listed(ACTIVE), false],
] as const)('the catalogue tells that %s', (_, state, before, now, isDone) => {
  const order = toOrder({ serviceCode: 'DATA', state }, addonOf(before), []);
  const open: OpenOrder = {
    id: '1',
    kind: OrderKind.ADDON,
    number: '671111111',
    owner: '671111111',
    subject: order.subject ?? '',
    startedAt: 0,
    // as it comes back from the storage
    details: JSON.parse(JSON.stringify({ name: 'Data', ...order })),
  };
  // JSON drops keys whose value is undefined, so a missing end must still read as undefined after
  // the round trip.
  expect(isOrderDone(open, { productOfferingQualificationItem: [now] })).toBe(isDone);
  // Without details nothing is known of the state before, so the answer must be null and not
  // false.
  expect(
    isOrderDone({ ...open, details: undefined }, { productOfferingQualificationItem: [now] }),
  ).toBeNull();
});
