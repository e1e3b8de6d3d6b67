import { Service, inject } from '@angular/core';
import { Observable, Subject, catchError, defer, map, of, switchMap, tap, timeout } from 'rxjs';
import { ActivationErrorHandler } from '../../addons/services/activation-error-handler';
import { StatisticService } from '../../core/account/statistic.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { mayHaveArrived, readFailure } from '../../core/common/failure-reader';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { TvEvent, TvEventValue } from '../../device/analytics/tables/sim-event';
import {
  TarnelloTvAction,
  TarnelloTvActionResult,
  TarnelloTvPlan,
  TarnelloTvSubscriptionState,
} from '../tables/tarnello-tv';
import { TarnelloTvLoggingService } from './tarnello-tv-logging.service';
import { TarnelloTvModalService } from './tarnello-tv-modal.service';
import { TarnelloTvSubscriptionsService } from './tarnello-tv-subscriptions.service';
import { TarnelloTvService } from './tarnello-tv.service';

const { ACTIVE, TRIAL, SUSPENDED, DEACTIVATED } = TarnelloTvSubscriptionState;
const wantedStates: Readonly<Record<TarnelloTvAction, readonly unknown[]>> = {
  ACTIVATE: [ACTIVE, TRIAL],
  DEACTIVATE: [DEACTIVATED],
};
const operations = {
  ACTIVATE: StatisticOperation.TARNELLO_TV_ACTIVATION,
  DEACTIVATE: StatisticOperation.TARNELLO_TV_DEACTIVATION,
};

/** The operator is asked for so long what became of an order without an answer. */
const PATIENCE = 10_000;
const REASON_LENGTH = 99;

/** Orders a change of the TV subscription. */
@Service()
export class TarnelloTvOrderService {
  private readonly api = inject(TarnelloTvService);
  private readonly callNumber = inject(CallNumberService);
  private readonly failures = inject(ActivationErrorHandler);
  private readonly logging = inject(TarnelloTvLoggingService);
  private readonly modals = inject(TarnelloTvModalService);
  private readonly statistic = inject(StatisticService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);

  private readonly tariffsUpdateSubject$ = new Subject<void>();
  /** Whose last order had no answer: it may have been carried out since. */
  private doubtful: string | null = null;

  /** Subscriptions were changed, or may have been. */
  getTariffsUpdateSubject(): Observable<void> {
    return this.tariffsUpdateSubject$.asObservable();
  }

  /** True once it is done for this number; else the subscriber was told why not. */
  setTarnelloTvAction(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string | null,
  ): Observable<boolean> {
    return defer(() => {
      // one that waited for money may have come back with it
      const isWaiting = action === TarnelloTvAction.ACTIVATE && tariff.state === SUSPENDED;
      const mayBeDone = isWaiting || (!!number && this.doubtful === number);
      if (!mayBeDone) return this.order(action, tariff, number);
      return this.followUp(action, tariff, number).pipe(
        switchMap((isDone) => {
          if (isDone !== false) return of(this.conclude(isDone, number));
          if (this.doubtful === number) this.doubtful = null;
          return this.order(action, tariff, number);
        }),
      );
    });
  }

  private order(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string | null,
  ): Observable<boolean> {
    return defer(() => {
      // the app can change the number in use by itself while a drawer is open
      if (this.callNumber.of() !== number) throw new Error('Another number is in use by now');
      this.subscriptions.distrust(number);
      return this.api.setTarnelloTvActions(action, tariff.id);
    }).pipe(
      map((answer) => {
        if (!answer) throw new Error('The change of the subscription was not sent');
        return answer;
      }),
      afterDone(() => this.report(action, tariff)),
      switchMap((answer) => this.settle(action, tariff, number, answer)),
      catchError((failure: unknown) => this.recover(action, tariff, number, failure)),
    );
  }

  private settle(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string | null,
    answer: TarnelloTvActionResult,
  ): Observable<boolean> {
    if (answer.state === SUSPENDED) {
      this.modals.explainSuspension();
      return this.lookAgain().pipe(map(() => false));
    }
    // the order has arrived, and may still be worked on
    if (!wantedStates[action].includes(answer.state)) return this.findOut(action, tariff, number);
    return of(true).pipe(
      afterDone(() => this.subscriptions.note(number, String(tariff.id), answer)),
      tap(() => {
        this.tariffsUpdateSubject$.next();
        const isActivation = action === TarnelloTvAction.ACTIVATE;
        const flow = isActivation ? TvEventValue.TARIFF_ACTIVATION : TvEventValue.TARIFF_DEACTIVATION;
        this.logging.logActivationDeactivationModal(TvEvent.TARNELLO_TV_FLOW_DONE, tariff, flow);
      }),
    );
  }

  /** A refusal leaves everything as it was. When the answer was lost, the operator knows what became of the order. */
  private recover(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string | null,
    failure: unknown,
  ): Observable<boolean> {
    const { status, body } = readFailure(failure);
    const reason = body['error_description'];
    if (status === 400) {
      this.logging.logError(
        tariff.id,
        action,
        typeof reason === 'string' ? reason.slice(0, REASON_LENGTH) : '',
      );
    }
    if (!mayHaveArrived(failure)) return this.failures.handleActivationError(failure);
    return this.findOut(action, tariff, number);
  }

  private findOut(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string | null,
  ): Observable<boolean> {
    return this.followUp(action, tariff, number).pipe(map((isDone) => this.conclude(isDone, number)));
  }

  /** Whether the operator has the tariff as it was ordered; null when that cannot be learned. */
  private followUp(
    action: TarnelloTvAction,
    { id }: TarnelloTvPlan,
    number: string | null,
  ): Observable<boolean | null> {
    return this.lookAgain().pipe(
      map((isKnown) => {
        if (!isKnown || this.callNumber.of() !== number) return null;
        const state = this.subscriptions.findSubscription(id)?.state ?? DEACTIVATED;
        return wantedStates[action].includes(state);
      }),
    );
  }

  private conclude(isDone: boolean | null, number: string | null): boolean {
    this.doubtful = isDone ? null : number;
    if (isDone) return true;
    this.subscriptions.distrust(number);
    this.modals.explainSilence();
    return false;
  }

  private lookAgain(): Observable<boolean> {
    return this.subscriptions.refresh().pipe(
      timeout(PATIENCE),
      map(() => true),
      catchError(() => of(false)),
      tap(() => this.tariffsUpdateSubject$.next()),
    );
  }

  private report(action: TarnelloTvAction, { id }: TarnelloTvPlan): Observable<unknown> {
    this.logging.logOperationStatus(id, action, TvEventValue.SUCCESS);
    return this.statistic.set([
      {
        operationId: operations[action],
        imei: Environment.version,
        pageId: StatisticOperation.MOB_APP,
        status: 'Success',
        uuid: String(id),
      },
    ]);
  }
}
