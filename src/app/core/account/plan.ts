import { Characteristic } from '../common/lists';
import { Segment } from '../session/session-account';
import { ProductDescription, ProductTemplate } from '../settings/product-template';
import { ChargePeriod, PriceType } from '../tables/plan';

interface Amount {
  taxIncludedAmount?: { value?: number };
}

export interface PlanPrice {
  priceType?: PriceType;
  price?: Amount;
  /** How many periods pass between two charges, and which. */
  recurringChargePeriod?: number;
  recurringChargeValue?: ChargePeriod;
  priceWithDiscount?: Amount;
  /** How many charges a discount holds for. */
  monthPeriod?: number;
}

/** A plan as the middleware describes it: the current one has one price, an offered one a list. */
export interface PlanProduct {
  id?: string;
  name?: string;
  paymentSchema?: Segment;
  productPrice?: PlanPrice | PlanPrice[];
  productCharacteristic?: Characteristic[];
  [field: string]: unknown;
}

/** A plan as the screens show it; its characteristics have become fields of its own. */
export interface Plan extends PlanProduct {
  templateId?: string;
  recurrentCost?: number;
  transferCost?: number;
  /** How often it is charged. */
  recurringText?: string;
  discountCost?: number;
  /** For how many weeks a new subscriber pays less. */
  recurrentText?: string;
  priority?: string | number;
  badgeContent?: string;
  /** Offered to this number alone. */
  isRTM?: boolean;
  template?: ProductTemplate | null;
  templateDescription?: { monthly?: ProductDescription; daily?: ProductDescription };
}
