/*
 * Judges an order for a package by comparing the package noted in the order's details with the one
 * in the plan that the operator names now. For work with an id, the event status can be asked
 * instead. Whatever the outcome, `refresh` makes the plan and the add-ons load again.
 */
import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { AddonsApiService } from '../../addons/services/addons-api.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { MINUTE_MS } from '../../core/common/times';
import { isAccepted } from '../../core/orders/accepted-work';
import { OrderFollower } from '../../core/orders/order-follower';
import { PLAN_ROWS } from '../../core/tables/cached-rows';
import { OpenOrder } from '../../core/tables/orders';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { AdditionalPpmCardService } from '../../diagnostics/services/additional-ppm-card.service';
import { PackageUse, isRenewed, toPackageUse } from '../../diagnostics/services/package-use';
import { ServicePackageService } from '../../diagnostics/services/service-package.service';
import { PlanService } from './plan.service';

/** Finds out by the plan of the number whether its package was renewed. */
@Service()
export class PackageFollowerService implements OrderFollower {
  private readonly addons = inject(AddonsApiService);
  private readonly card = inject(AdditionalPpmCardService);
  private readonly events = inject(EventStatusService);
  private readonly packages = inject(ServicePackageService);
  private readonly plans = inject(PlanService);

  readonly patience = 2 * MINUTE_MS;
  readonly rows = PLAN_ROWS;

  findOut({ number, details }: OpenOrder): Observable<boolean | null> {
    // The noted package is untyped in the order, hence the cast, and may be absent.
    return this.plans
      .askOperator(number)
      .pipe(map((plan) => isRenewed(details?.before as PackageUse | undefined, toPackageUse(plan))));
  }

  hasEnded({ number }: OpenOrder, workId: string): Observable<boolean | null> {
    return this.events.hasEnded(workId, OperationResultEvent.PPM_ACTIVATION, number);
  }

  refresh(order: OpenOrder, isDone: boolean | null): void {
    const { number } = order;
    const isWork = isAccepted(order);
    // Null means that the outcome is unknown, and then only accepted work is noted. With a known
    // outcome it is the reverse: a success is noted only for an order that is not accepted work,
    // and a refusal never is.
    if (isDone === null ? isWork : isDone && !isWork) {
      this.packages.noteOrder(number);
      this.card.forget(number);
    }
    this.plans.reloadPlan(number);
    this.addons.changed$.next();
  }
}
