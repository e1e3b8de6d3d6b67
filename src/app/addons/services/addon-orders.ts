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

/** What the order of an add-on says of it, beside the change itself. */
export type OrderedAddon = Pick<AddonItem, 'name'> &
  Partial<Pick<AddonItem, 'price' | 'productCharacteristics' | 'qualificationItemResult' | 'ultra'>>;

/** How the number stood with an add-on when it was ordered. */
interface AddonBefore {
  /** When it was to end; nothing when the number did not have it in use. */
  readonly end?: string;
  /** What was left of it. */
  readonly counter?: CounterMark;
}

/** What tells the order of a change from others, and by which one finds out whether it was carried out. */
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

/** When the add-on ended before it was ordered anew; nothing when the number did not have it in use. */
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
  // who had it already has ordered it anew: it ends later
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
