import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map, tap } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { beforeOrder } from '../../core/orders/refusal.service';
import { rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PlanService } from '../../plans/services/plan.service';
import { PackageUse, isRenewed, toPackageUse } from './package-use';

/** What has become of the package since it was offered: somebody else has paid for it, or it costs another amount. */
export type PackageChange = 'renewed' | 'priced-anew';

/** The package as the subscriber has seen it before his yes. */
export interface PackageOffer {
  /** Hryvnias; 0 if no price was named. */
  readonly price: number;
  /** Missing if it is not known. */
  readonly use?: PackageUse;
}

export const NOT_IN_USE: PackageUse = { isActive: false, end: null };
const TOASTER_DURATION = 15_000;

/** Looks once more at the package that is about to be ordered: home may have been open for hours. */
@Service()
export class PackageLookService {
  private readonly plans = inject(PlanService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);

  /** The package of the number on view as it was seen last. */
  get seen(): PackageOffer {
    const { lastPlan } = this.plans;
    return { price: lastPlan?.recurrentCost ?? 0, use: toPackageUse(lastPlan) };
  }

  /**
   * What has changed since the package was offered; null if nothing has. Fails if the operator has to be
   * asked and does not answer.
   */
  findChange(number: string, { price, use }: PackageOffer): Observable<PackageChange | null> {
    const row = rowOf(number, MwProfile.CURRENT_PLAN);
    const look$ = this.rows
      .askIfOld(row, () => this.plans.getCurrentPlan(number))
      .pipe(
        map((plan): PackageChange | null => {
          if (!plan) throw new Error('The plan is not known');
          if (isRenewed(use, toPackageUse(plan))) return 'renewed';
          return price && plan.recurrentCost !== price ? 'priced-anew' : null;
        }),
        // all pages load the package again, as they show the old one
        tap((change) => change && this.plans.reloadPlan(number)),
      );
    return beforeOrder(look$);
  }

  /** Tells in a toaster why the package was not ordered. */
  tell(change: PackageChange): void {
    const content: string = this.translate.instant(`orders.package-${change}`);
    this.toaster.init({ type: ToasterType.INFO, content, duration: TOASTER_DURATION, isAnimated: true });
  }
}
