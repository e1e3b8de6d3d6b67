import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { workState } from '../../core/orders/accepted-work';
import { OrderFollower } from '../../core/orders/order-follower';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { PLAN_ROWS, rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { LONGEST_CHANGE, PlanChangeService } from './plan-change.service';
import { PlanService } from './plan.service';

/** Finds out whether an ordered plan has come. */
@Service()
export class PlanFollowerService implements OrderFollower {
  private readonly changes = inject(PlanChangeService);
  private readonly events = inject(EventStatusService);
  private readonly plans = inject(PlanService);
  private readonly cache = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);

  readonly patience = LONGEST_CHANGE;
  /** The current plan shows the new one at once; it is looked after in `PlanChangeService`. */
  readonly rows = PLAN_ROWS.filter((row) => row !== MwProfile.CURRENT_PLAN);

  findOut({ number, details }: OpenOrder): Observable<boolean | null> {
    return this.cache
      .askOperator(rowOf(number, MwProfile.CURRENT_PLAN), () => this.plans.getCurrentPlan(number))
      .pipe(map((plan) => (plan && details?.item ? plan.id === details.item : null)));
  }

  /** A change that tells nothing of itself must not stand in the way of the next one for ever. */
  followWork(order: OpenOrder, workId: string): Observable<boolean | null> {
    const { number, details } = order;
    return defer(() => {
      this.events.analyticsParams = {
        code: details?.item,
        tariff_class: this.session.getSegment(number) ?? segment.PRP,
      };
      return this.events.hasEnded(workId, OperationResultEvent.TARIFF_CHANGE, number);
    }).pipe(map((hasEnded) => workState(order, hasEnded, hasEnded, 0)));
  }

  refresh({ number }: OpenOrder, isDone: boolean | null): void {
    this.changes.tell(number, isDone !== null);
  }
}
