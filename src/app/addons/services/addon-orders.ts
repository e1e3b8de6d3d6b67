import { CounterMark, markCounter } from '../../core/account/counter-mark';
import { Order } from '../../core/orders/order';
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AllowanceBucket } from '../../core/tables/counters';
import { OpenOrder, OrderDetails } from '../../core/tables/orders';
import { ServiceOrderField } from '../../core/tables/service-order';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { ChangeServiceParams } from '../tables/addon-change';
import { QualificationAnswer, QualificationItem } from '../tables/qualification';

/** What the order needs to know of the add-on, beside the change itself. */
export type OrderedAddon = Pick<AddonItem, 'name'> &
  Partial<Pick<AddonItem, 'price' | 'productCharacteristics' | 'qualificationItemResult' | 'ultra'>>;

/** The state of the add-on before the order, to find out later whether it was carried out. */
interface AddonBefore {
  /** When it was to end; missing if the number did not have it. */
  readonly end?: string;
  /** The counter with what was left of its allowance. */
  readonly counter?: CounterMark;
}

/** The subject of the order, and the details by which it is found out whether it was carried out. */
export function toOrder(
  { initialCode, serviceCode, state }: ChangeServiceParams,
  addon: OrderedAddon,
  counters: readonly AllowanceBucket[],
): Pick<Order, 'subject' | 'item' | 'price' | 'before'> {
  const { oneTime, recurrent } = addon.price ?? {};
  const price = state === ServiceOrderField.ADD ? oneTime?.value || recurrent?.value : undefined;
  const { serviceCounter } = addon.productCharacteristics ?? {};
  const counter = serviceCounter ? markCounter(serviceCounter, counters) : undefined;
  const before: AddonBefore = { end: endOf(addon), counter };
  return { subject: initialCode ?? serviceCode, item: state, price, before };
}

/** The counter that the order fills. */
export function counterOf({ details }: OpenOrder): CounterMark | undefined {
  return details?.item === ServiceOrderField.ADD ? beforeOf(details).counter : undefined;
}

function beforeOf({ before }: OrderDetails): AddonBefore {
  return (before as AddonBefore | undefined) ?? {};
}

/** When the add-on ends now, before a renewal; undefined if the number does not have it. */
export function endOf({
  productCharacteristics,
  qualificationItemResult,
  ultra,
}: OrderedAddon): string | undefined {
  const isInUse = qualificationItemResult === ServiceState.ACTIVE && !ultra;
  const { dateTo, cycleEndDate = '' } = productCharacteristics ?? {};
  return isInUse ? (dateTo ?? cycleEndDate) : undefined;
}

/** Whether the catalogue shows what was ordered; null when it cannot tell. */
export function isOrderDone(
  { subject, details }: OpenOrder,
  { productOfferingQualificationItem: items = [] }: QualificationAnswer,
): boolean | null {
  const item = items.find(({ product }) => product.id === subject);
  if (details?.item === ServiceOrderField.REMOVE)
    return item?.qualificationItemResult !== ServiceState.ACTIVE;
  if (!details || !item) return null;
  const isInUse = item.qualificationItemResult === ServiceState.ACTIVE && !item.product.ultra?.description;
  // a renewed add-on ends later than before
  return isInUse && endInCatalogue(item) !== beforeOf(details).end;
}

export function addonEvent(state: string): OperationResultEvent {
  const { SERVICE_ACTIVATION, SERVICE_DEACTIVATION } = OperationResultEvent;
  return state === ServiceOrderField.ADD ? SERVICE_ACTIVATION : SERVICE_DEACTIVATION;
}

function endInCatalogue({ product }: QualificationItem): unknown {
  const valueOf = (wanted: string) =>
    product.productCharacteristics?.find(({ name }) => name === wanted)?.value;
  return valueOf('dateTo') ?? valueOf('cycleEndDate') ?? '';
}
