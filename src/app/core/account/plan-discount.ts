import { Plan, PlanPrice } from './plan';

/** Whether the plan costs less than usual now. */
export function isDiscountedPlan(plan: Plan | null | undefined): boolean {
  const price = singlePrice(plan);
  const usual = price?.price?.taxIncludedAmount?.value;
  const reduced = price?.priceWithDiscount?.taxIncludedAmount?.value;
  return !!usual && !!reduced && usual > reduced;
}

/** Whether the plan names a reduced price, be it the same. */
export function isDiscountTariff(plan: Plan | null | undefined): boolean {
  return !!singlePrice(plan)?.priceWithDiscount;
}

/** The current plan has one price, an offered one a list. */
function singlePrice(plan: Plan | null | undefined): PlanPrice | undefined {
  return Array.isArray(plan?.productPrice) ? undefined : plan?.productPrice;
}
