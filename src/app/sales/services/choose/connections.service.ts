import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';
import { Plan, PlanPrice } from '../../../core/account/plan';
import { PlanMapperService, PlanQualification } from '../../../core/account/plan-mapper.service';
import { FreshnessService } from '../../../core/common/freshness.service';
import { characteristicToObject } from '../../../core/common/lists';
import { fillText } from '../../../core/common/placeholders';
import { HTTP_PATHS } from '../../../core/middleware/http-paths';
import { TransporterService } from '../../../core/middleware/transporter.service';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { HttpMethod } from '../../../core/tables/http';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { PriceType } from '../../../core/tables/plan';
import { OrderProcessType } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';

/** A plan to connect a number with. It costs `recurrentCost` first, and `discountCost` later if that is there. */
export interface ConnectionPlan extends Plan {
  readonly discountText?: string;
  /** The terms of a plan that is sold as a promotion; the content is markup. */
  readonly promotionDescription?: {
    readonly header: string;
    readonly paragraph: { readonly title: string; readonly content: string; readonly order: number };
  };
}

/** The period for which the first price holds; it may be shorter than the plan's own. */
export function periodOf({ discountCost, recurrentText, recurringText }: ConnectionPlan): string | undefined {
  return (discountCost && recurrentText) || recurringText;
}

/** Flags of plans: for new numbers, or for numbers that move to a contract. */
export type PlanFlag = 'isAllowedForNewSale' | 'isAllowedPrpToPop';

/** The plans with which a number can be connected, or moved to a contract. */
@Service()
export class ConnectionsService {
  private readonly freshness = inject(FreshnessService);
  private readonly mapper = inject(PlanMapperService);
  private readonly storage = inject(StorageService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  getAvailablePlans(processType: OrderProcessType): Observable<Plan[]> {
    return defer(() => {
      const profile = MwProfile.SWAP_AVAILABLE_PLANS;
      const request = {
        url: HTTP_PATHS.AVAILABLE_PLANS,
        params: { processType },
        headers: { profile },
        isForceMode: true,
      };
      const ttl = Number(this.storage.get(SettingKey.DB_TTL_AVAILABLE_PLANS)) || undefined;
      const cache = { key: `${profile}.${processType}`, expired: this.freshness.minutes(), ttl };
      return this.transporter.of<PlanQualification[]>(HttpMethod.GET, request, cache);
    }).pipe(
      map((answer) => {
        if (!answer) throw new Error('The plans could not be asked for');
        return this.mapper.getMappedAvailablePlans(answer);
      }),
    );
  }

  /** The plans with this flag, with their first and later prices. */
  getMappedMigrationPlans(plans: readonly Plan[], flag: PlanFlag = 'isAllowedPrpToPop'): ConnectionPlan[] {
    const { name, link } = this.wording.getWording(LinkKey.PRP_TO_POP_MIGRATION_PRICE_INFO);
    return plans
      .filter(({ productCharacteristic }) => !!characteristicToObject(productCharacteristic)[flag])
      .map((plan) => {
        const recurrent = costOf(plan, PriceType.RECURRENT);
        const discount = costOf(plan, PriceType.DISCOUNT);
        const period = priceOf(plan, PriceType.DISCOUNT)?.monthPeriod;
        const firstText = fillText(name, { period });
        return discount && period
          ? {
              ...plan,
              recurrentCost: discount,
              recurrentText: firstText,
              discountCost: recurrent,
              discountText: link,
            }
          : {
              ...plan,
              recurrentCost: recurrent,
              recurrentText: link,
              discountCost: undefined,
              discountText: firstText,
            };
      });
  }
}

/** The price of this kind. If there are two, the later one counts. */
function priceOf({ productPrice }: Plan, type: PriceType): PlanPrice | undefined {
  return [productPrice].flat().findLast((price) => price?.priceType === type);
}

function costOf(plan: Plan, type: PriceType): number | undefined {
  return priceOf(plan, type)?.price?.taxIncludedAmount?.value;
}
