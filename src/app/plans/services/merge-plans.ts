import { PlanProduct } from '../../core/account/plan';
import { PlanQualification } from '../../core/account/plan-mapper.service';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { PriceType } from '../../core/tables/plan';

/** Fields that the new plan brings. All others are about the package, which is still the old one. */
const NEW_PLAN_FIELDS = ['templateId', 'priority'];

/**
 * The current plan as it will be once the ordered change is through; nothing when the ordered plan is not among the
 * offered ones.
 */
export function mergeCurrentAndNewPlans(
  planCode: string,
  current: PlanProduct,
  offered: PlanQualification[],
): PlanProduct | undefined {
  const product = offered[0]?.productOfferingQualificationItem?.find(
    (item) => item.product?.id === planCode,
  )?.product;
  if (!product) return undefined;
  return {
    ...product,
    paymentSchema: product.paymentSchema ?? current.paymentSchema,
    productPrice: regularPrice(product.productPrice),
    productCharacteristic: mergeCharacteristics(product.productCharacteristic, current.productCharacteristic),
  };
}

/** Leaves out the price of the change: the current plan only has its regular one. */
function regularPrice(prices: PlanProduct['productPrice']): PlanProduct['productPrice'] {
  if (!Array.isArray(prices)) return prices;
  return prices.find(({ priceType }) => priceType === PriceType.RECURRENT) ?? prices[1];
}

function mergeCharacteristics(
  ofNew: Characteristic[] = [],
  ofCurrent: Characteristic[] = [],
): Characteristic[] {
  const kept = ofNew.filter(({ name }) => NEW_PLAN_FIELDS.includes(name));
  const merged = characteristicToObject([...ofNew, ...ofCurrent, ...kept]);
  return Object.entries(merged).map(([name, value]) => ({ name, value }));
}
