import { Service, inject } from '@angular/core';
import {
  Observable,
  Subject,
  defer,
  distinctUntilChanged,
  exhaustMap,
  filter,
  finalize,
  map,
  merge,
  of,
  switchMap,
  take,
  takeWhile,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { SharedService } from '../../core/bus/shared.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { timeSince } from '../../core/common/dates';
import { readFailure } from '../../core/common/failure-reader';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { PLAN_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { EOK_CATEGORY_TARIFF, EOkAction } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { ProcessStatus } from '../../core/tables/process';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { TariffsEvent } from '../../device/analytics/tables/plans-event';
import { OrderNotSentError, PlanOrderService } from './plan-order.service';

/** An order and what follows of it, as it is stored with its number. */
interface PlanChange {
  readonly planCode: string;
  readonly startedAt: number;
  /** There from the moment at which the middleware has accepted the order. */
  readonly eventId?: string;
}

const STATUS_INTERVAL = 20_000;
/** By then the middleware has forgotten the change, and plans must not stay closed because of it. */
const LONGEST_CHANGE = 24 * 60 * 60_000;
/** An order that has changed nothing by then never arrived. */
const LONGEST_DOUBT = 2 * 60_000;

/**
 * Orders another plan and follows the change to its end, whatever page is shown by then, whatever number is in use,
 * and through restarts of the app.
 */
@Service()
export class PlanChangeService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly diagnostics = inject(EOkService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly planOrder = inject(PlanOrderService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  private readonly orders = new SharedLoad<boolean>();
  /** The numbers that this run of the app looks after. */
  private readonly busy = new Set<string>();
  private readonly marksChanged$ = new Subject<void>();
  private readonly numberInUse$ = this.session.selectedAccount$.pipe(
    map(() => this.session.getSession()),
    distinctUntilChanged(),
  );

  /** The number whose plan is another one now, or will not become it after all. */
  readonly changed$ = new Subject<string>();

  constructor() {
    this.numberInUse$.subscribe((number) => number && this.resume(number));
  }

  /** Whether the middleware works on a change for the number in use. */
  isChanging(): Observable<boolean> {
    return merge(this.numberInUse$, this.marksChanged$).pipe(
      map(() => !!this.changeOf(this.session.getSession())?.eventId),
      distinctUntilChanged(),
    );
  }

  /** True once the middleware has accepted the order. Fails when it was refused, or when nobody knows. */
  changePlan(planCode: string): Observable<boolean> {
    return defer(() => {
      const number = this.callNumber.of() ?? '';
      return this.orders.get(`${number} ${planCode}`, () => this.order(number, planCode));
    });
  }

  /** What is stored of the plan may be old: all who show it ask the server again. */
  askAnew(number: string): Observable<unknown> {
    return defer(() => {
      this.rows.distrust(...rowsOf(number, PLAN_ROWS));
      this.changed$.next(number);
      return of(null);
    });
  }

  private order(number: string, planCode: string): Observable<boolean> {
    if (this.busy.has(number)) return throwError(() => new Error('Another change is under way'));
    this.busy.add(number);
    const change: PlanChange = { planCode, startedAt: Date.now() };
    // if the app is closed now, the next start knows that the stored plan may be an old one
    this.mark(number, change);
    return this.planOrder.send(number, planCode).pipe(
      tap({
        next: (eventId) => this.mark(number, { ...change, eventId }),
        error: (failure: unknown) => this.giveUp(number, failure),
      }),
      switchMap(() => this.planOrder.showNewPlan(number, planCode)),
      map(() => {
        this.analytics.logEvent(TariffsEvent.TARIFF_CHANGE_SUCCESS);
        this.changed$.next(number);
        this.busy.delete(number);
        this.resume(number, STATUS_INTERVAL);
        return true;
      }),
    );
  }

  private giveUp(number: string, failure: unknown): void {
    this.busy.delete(number);
    const { status } = readFailure(failure);
    const isRefused = failure instanceof OrderNotSentError || (status >= 400 && status < 500);
    if (isRefused) this.mark(number, null);
    // an answer that got lost may have been a yes: a second order would be paid for, too
    else this.resume(number);
  }

  /** Takes up what was under way when the app was closed, or while another number was in use. */
  private resume(number: string, delay = 0): void {
    const change = this.changeOf(number);
    if (number === this.session.getSession()) this.tellScreens(change);
    if (!change || this.busy.has(number)) return;
    this.busy.add(number);
    this.follow(number, change, delay)
      .pipe(finalize(() => this.busy.delete(number)))
      .subscribe(() => this.finish(number));
  }

  private tellScreens(change: PlanChange | null): void {
    const { shared } = this;
    if (!change?.eventId) return shared.handleChangePlanStatus(null);
    shared.handleChangePlanStatus(ProcessStatus.STARTED);
    const { name, link } = this.wording.getWording(LinkKey.CHANGE_TP_EOK);
    const issue = { icon: 'error', title: link, description: name, action: EOkAction.OK };
    this.diagnostics.putCategory({ ...EOK_CATEGORY_TARIFF, items: [issue] });
  }

  /** Delivers once, when the change is over. */
  private follow(number: string, change: PlanChange, delay: number): Observable<unknown> {
    const { eventId, startedAt } = change;
    if (!eventId) return this.watchPlan(number, change);
    return timer(delay, STATUS_INTERVAL).pipe(
      // whoever signs out takes the mark along
      takeWhile(() => this.changeOf(number)?.eventId === eventId),
      exhaustMap(() => this.askStatus(number, eventId, change.planCode)),
      filter((status) => status !== ProcessStatus.STARTED || timeSince(startedAt) > LONGEST_CHANGE),
      take(1),
    );
  }

  /** Nobody can be asked about an order without an answer: the plan itself tells what became of it. */
  private watchPlan(number: string, { planCode, startedAt }: PlanChange): Observable<unknown> {
    const isThere = () => number === this.session.getSession() && this.session.getTariffPlan() === planCode;
    return timer(0, STATUS_INTERVAL).pipe(
      takeWhile(() => this.changeOf(number)?.startedAt === startedAt),
      exhaustMap(() => this.askAnew(number)),
      filter(() => isThere() || timeSince(startedAt) > LONGEST_DOUBT),
      take(1),
    );
  }

  /** A question that got no answer says nothing about the change. */
  private askStatus(
    number: string,
    eventId: string,
    planCode: string,
  ): Observable<ProcessStatus | undefined> {
    this.eventStatus.analyticsParams = {
      code: planCode,
      tariff_class: this.session.getSegment(number) ?? segment.PRP,
    };
    return this.eventStatus
      .follow(eventId, OperationResultEvent.TARIFF_CHANGE, undefined, number)
      .pipe(map(({ status }) => status));
  }

  /** Done or failed: from here on the server knows which plan the number has. */
  private finish(number: string): void {
    this.mark(number, null);
    this.askAnew(number).subscribe(() => {
      if (number === this.session.getSession()) this.shared.handleChangePlanStatus(ProcessStatus.FINISHED);
    });
  }

  private changeOf(number: string | null): PlanChange | null {
    return number ? this.storage.get(markOf(number)) : null;
  }

  private mark(number: string, change: PlanChange | null): void {
    if (change) this.storage.set(markOf(number), change);
    else this.storage.remove(markOf(number));
    this.marksChanged$.next();
  }
}

function markOf(number: string): string {
  return `${number}.${StorageKey.CURRENT_PLAN_ACTIVATION}`;
}
