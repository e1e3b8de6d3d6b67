import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, forkJoin, map, of, timeout } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { characteristicToObject } from '../common/lists';
import { segment } from '../session/session-account';
import { ProductTemplate } from '../settings/product-template';
import { TemplateService } from '../settings/template.service';
import { ChargePeriod, PriceType, ProductDescriptionKind } from '../tables/plan';
import { Plan, PlanPrice, PlanProduct } from './plan';

/** Milliseconds for which a plan waits for its texts. */
const PATIENCE = 4000;

export interface PlanQualification {
  productOfferingQualificationItem?: { product?: PlanProduct }[];
}

/** Charges that have a text of their own, such as "Per month" for one month. */
const USUAL_PERIODS: Readonly<Record<ChargePeriod, number>> = { DAY: 1, WEEK: 4, MONTH: 1 };

/** Makes what the middleware says of a plan into what the screens show. */
@Service()
export class PlanMapperService {
  private readonly language = inject(LanguageService);
  private readonly templates = inject(TemplateService);
  private readonly translate = inject(TranslateService);

  getMappedAvailablePlans(qualification: PlanQualification[] | null): Plan[] {
    const items = qualification?.[0]?.productOfferingQualificationItem ?? [];
    return items.map(({ product }) => this.getMappedPlan(false, product)).filter((plan) => plan !== null);
  }

  getMappedPlan(isCurrent: boolean, product: PlanProduct | null | undefined): Plan | null {
    if (!product) return null;
    const { productPrice } = product;
    const [transfer, recurrent] = Array.isArray(productPrice) ? productPrice : [productPrice, productPrice];
    const single = Array.isArray(productPrice) ? undefined : productPrice;
    return {
      ...product,
      recurrentCost: recurrent?.price?.taxIncludedAmount?.value,
      transferCost: transfer?.price?.taxIncludedAmount?.value,
      recurringText: this.recurringText(isCurrent ? single : recurrent),
      discountCost: single?.priceWithDiscount?.taxIncludedAmount?.value,
      ...characteristicToObject(product.productCharacteristic),
    };
  }

  /** Adds the texts of the plan. If they cannot be loaded, the plan shows without them. */
  getPlanTemplate(plan: Plan | null | undefined): Observable<Plan | null> {
    if (!plan) return of(null);
    return this.templates.getProductTemplate(plan.templateId ?? '').pipe(
      timeout({ first: PATIENCE }),
      map((template) => ({ ...plan, template, templateDescription: describe(template) })),
      catchError(() => of({ ...plan, template: {} })),
    );
  }

  /** All templates are asked for at once. */
  getAvailablePlansTemplates(plans: readonly Plan[] | null | undefined): Observable<Plan[]> {
    if (!plans?.length) return of([]);
    return forkJoin(plans.map((plan) => this.getPlanTemplate(plan))).pipe(
      map((described) => described.filter((plan) => plan !== null)),
    );
  }

  /** New prepaid subscribers pay less for the first weeks. */
  getWeeklyDiscountInfo(plans: readonly Plan[]): Plan[] {
    return plans.map((plan) => {
      const weeks = plan.paymentSchema === segment.PRP ? discountWeeks(plan.productPrice) : undefined;
      if (!weeks) return plan;
      const form = new Intl.PluralRules(this.language.getLanguage(true)).select(weeks);
      const recurrentText = this.translate.instant(`plans.discount.week.${form}`, { period: weeks });
      return { ...plan, recurrentText };
    });
  }

  private recurringText(price: PlanPrice | undefined): string {
    const { recurringChargePeriod: period, recurringChargeValue: unit } = price ?? {};
    if (!period || !unit) return this.translate.instant('plans.recurring.MONTH.default');
    const isUsual = USUAL_PERIODS[unit] === Number(period);
    return this.translate.instant(`plans.recurring.${unit}.${isUsual ? 'default' : 'custom'}`, { period });
  }
}

function discountWeeks(prices: PlanProduct['productPrice']): number | undefined {
  const find = (type: PriceType) => [prices].flat().find((price) => price?.priceType === type);
  const recurrent = find(PriceType.RECURRENT);
  const discount = find(PriceType.DISCOUNT);
  if (recurrent?.recurringChargeValue !== ChargePeriod.WEEK) return undefined;
  return (recurrent.recurringChargePeriod ?? 0) * (discount?.monthPeriod ?? 0);
}

function describe(template: ProductTemplate | null): Plan['templateDescription'] {
  const find = (kind: ProductDescriptionKind) =>
    template?.data?.productDescription?.find(({ applicableFor }) => applicableFor?.[0] === kind);
  return {
    monthly: find(ProductDescriptionKind.MONTHLY_PLAN),
    daily: find(ProductDescriptionKind.DAILY_PLAN),
  };
}
