import { Plan } from '../../core/account/plan';
import { isDiscountTariff } from '../../core/account/plan-discount';
import { LinkEntry } from '../../core/tables/link-key';
import { ConnectionPlan } from '../../sales/services/choose/connections.service';
import { RtmPlan } from './rtm-plan';

/** The lines of a plan's price as its card takes them; a line without a text is left out. */
export interface PlanCosts {
  readonly recurrentCostMessage?: string;
  readonly recurrentCost?: number;
  readonly discountCostMessage?: string;
  readonly discountCost?: number;
  readonly transferCostMessage?: string;
  readonly transferCost?: number;
  readonly info?: string;
}

export interface CostTexts {
  /** The word "Cost". The period is written after it. */
  readonly cost: string;
  readonly usualCost: string;
  readonly reducedCost: string;
  /** The operator's words for what the change costs, in `link`. */
  readonly change?: LinkEntry;
  /** From when on a contract has its new plan. */
  readonly postpaidInfo?: string;
}

const NONE = 'none';

/** What the plan costs from the change on, and what the change itself costs. */
export function planCosts(
  plan: Plan,
  { isCurrent, isPostpaid }: { readonly isCurrent: boolean; readonly isPostpaid: boolean },
  texts: CostTexts,
): PlanCosts {
  const { recurringText, recurrentCost, discountCost, transferCost } = plan;
  const isReduced = isDiscountTariff(plan);
  const period = recurringText?.toLowerCase() ?? '';
  const withPeriod = (text: string) => [text, period].filter(Boolean).join(', ');
  const costs: PlanCosts = {
    recurrentCostMessage: isReduced ? withPeriod(texts.usualCost) : `${texts.cost} ${period}`,
    recurrentCost,
    discountCostMessage: isReduced ? withPeriod(texts.reducedCost) : undefined,
    discountCost,
  };
  if (isCurrent) return costs;
  // a prepaid number often pays only for the first period, which needs no second line
  const hasOwnPrice = isPostpaid || transferCost !== recurrentCost;
  return {
    ...costs,
    transferCostMessage: hasOwnPrice ? texts.change?.link : undefined,
    transferCost,
    info: isPostpaid ? texts.postpaidInfo : undefined,
  };
}

export function offeredPlanCosts({ plan, elements }: RtmPlan): PlanCosts {
  const constantText = elements['offerConstantPriceText']?.value;
  const firstText = elements['offerFirstPriceText']?.value;
  return {
    recurrentCostMessage: constantText,
    recurrentCost: plan.recurrentCost,
    transferCostMessage: firstText === NONE ? constantText : firstText,
    transferCost: plan.transferCost,
  };
}

/** A contract has one price for its first months, and another after them. */
export function contractCosts(plan: ConnectionPlan): PlanCosts {
  return {
    recurrentCostMessage: plan.recurrentText,
    recurrentCost: plan.recurrentCost,
    transferCostMessage: plan.discountText,
    transferCost: plan.discountCost,
  };
}
