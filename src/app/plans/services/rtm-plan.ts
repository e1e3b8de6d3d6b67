import { Plan } from '../../core/account/plan';
import { RtmPlanElement } from '../../core/tables/offers';

/** A plan that the operator offers to this number alone, with the texts of the offer by name. */
export interface RtmPlan {
  readonly plan: Plan;
  readonly elements: Readonly<Record<string, RtmPlanElement | undefined>>;
}
