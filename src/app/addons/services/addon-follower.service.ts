/*
 * Follows an open order of an add-on until its outcome is known. `findOut` looks for the change in
 * a freshly asked catalogue, and `hasEnded` asks for the event of one piece of work. `refresh`
 * then brings the issues of the diagnostics in line and tells listeners that the add-ons changed.
 */
import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { UNDER_WAY_TIME } from '../../core/orders/accepted-work';
import { OrderFollower } from '../../core/orders/order-follower';
import { SessionService } from '../../core/session/session.service';
import { MONEY_ROWS, rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { ServiceOrderField } from '../../core/tables/service-order';
import { QualificationAnswer } from '../tables/qualification';
import { AddOnsService } from './add-ons.service';
import { AddonIssuesService } from './addon-issues.service';
import { addonEvent, counterOf, isOrderDone } from './addon-orders';
import { AddonsApiService } from './addons-api.service';

/** Finds out in the catalogue of the number what became of the order of an add-on. */
@Service()
export class AddonFollowerService implements OrderFollower {
  private readonly addons = inject(AddonsApiService);
  private readonly api = inject(AddOnsService);
  private readonly cache = inject(CachedRowWriterService);
  private readonly events = inject(EventStatusService);
  private readonly issues = inject(AddonIssuesService);
  private readonly session = inject(SessionService);

  readonly patience = UNDER_WAY_TIME;
  readonly rows = [MwProfile.SERVICES, ...MONEY_ROWS];
  readonly counterOf = counterOf;

  /**
   * Null means that no answer came, so nothing is known yet. It is kept apart from false, which
   * says that the answer does not show the order as done.
   */
  findOut(order: OpenOrder): Observable<boolean | null> {
    return this.cache
      .askOperator(rowOf(order.number, MwProfile.SERVICES), () => this.api.getServices(order.number))
      .pipe(map((answer: QualificationAnswer | null) => answer && isOrderDone(order, answer)));
  }

  /**
   * An order without a stored kind of action is taken for an activation.
   */
  hasEnded({ number, details }: OpenOrder, workId: string): Observable<boolean | null> {
    return this.events.hasEnded(workId, addonEvent(details?.item ?? ServiceOrderField.ADD), number);
  }

  refresh({ number, subject, details }: OpenOrder, isDone: boolean | null): void {
    // An outcome of null still counts as wanted; just a failed order and a removal do not. With
    // null, `settle` gets false: the issue goes, but its scheduled follow-up stays.
    const isWanted = isDone !== false && details?.item !== ServiceOrderField.REMOVE;
    // An order for another number must not touch the issues of the number in the session.
    if (isWanted && number === this.session.getSession()) this.issues.settle(subject, !!isDone);
    // Sent for failed orders and other numbers too, so listeners must not take it for a success.
    this.addons.changed$.next();
  }
}
