/*
 * Decides whether the plan that a number ordered has arrived, by comparing plan ids or by asking
 * for the event's status. An order with a work id and no end yet gets null from the comparison, so
 * the status question applies first. Once it has ended, or if it never got an id, the operator's
 * current plan decides. The result then goes to the change service, which tells the screens.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, map, of } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { OrderFollower } from '../../core/orders/order-follower';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { PLAN_ROWS } from '../../core/tables/cached-rows';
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
  private readonly session = inject(SessionService);

  readonly patience = LONGEST_CHANGE;
  /** All rows but that of the current plan, which `PlanChangeService` replaces with the new one. */
  readonly rows = PLAN_ROWS.filter((row) => row !== MwProfile.CURRENT_PLAN);

  findOut({ number, workId, endedAt, details }: OpenOrder): Observable<boolean | null> {
    // until the operator has finished, the ledger asks about the change by its id
    if (workId && endedAt === undefined) return of(null);
    // True if the operator names the ordered plan, false if he names another one: with B ordered,
    // an answer of A gives false. Null means undecided, as the plan or the ordered id is missing.
    return this.plans
      .askOperator(number)
      .pipe(map((plan) => (plan && details?.item ? plan.id === details.item : null)));
  }

  hasEnded({ number, details }: OpenOrder, workId: string): Observable<boolean | null> {
    // Deferred, so that the parameters are set on the shared event service at subscription, just
    // before its question, and not when the stream is built.
    return defer(() => {
      this.events.analyticsParams = {
        code: details?.item,
        tariff_class: this.session.getSegment(number) ?? segment.PRP,
      };
      return this.events.hasEnded(workId, OperationResultEvent.TARIFF_CHANGE, number);
    });
  }

  refresh({ number }: OpenOrder, isDone: boolean | null): void {
    this.changes.tell(number, isDone);
  }
}
