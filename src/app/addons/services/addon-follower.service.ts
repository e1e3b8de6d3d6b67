import { Service, inject } from '@angular/core';
import { Observable, catchError, forkJoin, map, of } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { workState } from '../../core/orders/accepted-work';
import { OrderFollower } from '../../core/orders/order-follower';
import { SessionService } from '../../core/session/session.service';
import { MONEY_ROWS, rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { ServiceOrderField } from '../../core/tables/service-order';
import { QualificationAnswer } from '../tables/qualification';
import { AddOnsService } from './add-ons.service';
import { AddonIssuesService } from './addon-issues.service';
import { addonEvent, isOrderDone } from './addon-orders';
import { UNDER_WAY_TIME } from './addons-activation.service';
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

  findOut(order: OpenOrder): Observable<boolean | null> {
    return this.cache
      .askOperator(rowOf(order.number, MwProfile.SERVICES), () => this.api.getServices(order.number))
      .pipe(map((answer: QualificationAnswer | null) => answer && isOrderDone(order, answer)));
  }

  followWork(order: OpenOrder, workId: string): Observable<boolean | null> {
    const event = addonEvent(order.details?.item ?? ServiceOrderField.ADD);
    return forkJoin([
      this.events.hasEnded(workId, event, order.number),
      this.findOut(order).pipe(catchError(() => of(null))),
    ]).pipe(map(([hasEnded, isShown]) => workState(order, hasEnded, isShown, this.patience)));
  }

  refresh({ number, subject, details }: OpenOrder, isDone: boolean | null): void {
    const isWanted = isDone !== false && details?.item !== ServiceOrderField.REMOVE;
    if (isWanted && number === this.session.getSession()) this.issues.settle(subject, !!isDone);
    this.addons.changed$.next();
  }
}
