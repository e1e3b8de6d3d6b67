import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, map, of, switchMap, tap } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { Plan } from '../../core/account/plan';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { afterDone } from '../../core/common/after-done';
import { parseMoment, timeSince } from '../../core/common/dates';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { readFlag } from '../../core/common/readers';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { TransporterService } from '../../core/middleware/transporter.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { ProcessStatus } from '../../core/tables/process';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PlanService } from '../../plans/services/plan.service';
import { ActivationOptions, PpmActivationResult, ServicePackageResult } from '../tables/service-package';

interface ServicePackageAnswer {
  readonly id?: string;
  readonly state?: string;
  readonly activationResult?: string;
  readonly productOfferingQualificationItem?: readonly { readonly id?: string }[];
  readonly characteristic?: readonly Characteristic[];
}

const TOASTER_DURATION = 15_000;
/** So long after the order the package may still look as if it were missing. */
const ACTIVATION_TIME = 120_000;

const RESULTS: Readonly<Record<string, { wording: LinkKey; event: EokEvent }>> = {
  [PpmActivationResult.PASSED]: {
    wording: LinkKey.E_OK_PPM_ACTIVATION_PASSED,
    event: EokEvent.PPM_ACTIVATION_OK,
  },
  [PpmActivationResult.NEGATIVE]: {
    wording: LinkKey.E_OK_PPM_ACTIVATION_NEGATIVE,
    event: EokEvent.PPM_ACTIVATION_FAIL,
  },
  [PpmActivationResult.MANUAL_IS_NOT_ALLOWED]: {
    wording: LinkKey.E_OK_PPM_ACTIVATION_IS_NOT_ALLOWED,
    event: EokEvent.PPM_ACTIVATION_MANUAL_NOT_POSSIBLE,
  },
};

/** Refusals with a text of their own. */
const REFUSALS: Readonly<Record<string, LinkKey>> = {
  'error.qualification.msisdn.wrong.format': LinkKey.MW_MSISDN_NOT_VALID,
  'error.qualification.service.package.balance.invalid': LinkKey.E_OK_PPM_ACTIVATION_NEGATIVE,
};

/** Orders the monthly package of the active number, which is paid from its balance. */
@Service()
export class ServicePackageService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly events = inject(EventStatusService);
  private readonly plans = inject(PlanService);
  private readonly spinner = inject(SpinnerService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  private readonly orders = new SharedLoad<ServicePackageResult | null>();

  /** When the package of the active number was ordered last, wherever in the app; in milliseconds. */
  get orderedAt(): number | null {
    const moment = this.storage.get<number>(markOf(this.callNumber.of()));
    // a clock that ran ahead would keep the package from being ordered for as long as it was wrong
    return moment && timeSince(moment) < Infinity ? moment : null;
  }

  /** The package was ordered a moment ago, and nobody must be asked to order or to pay it again. */
  get isActivationInProgress(): boolean {
    return timeSince(this.orderedAt ?? 0) < ACTIVATION_TIME;
  }

  /**
   * Answers once with what the middleware has decided; null when nothing was sent. Whoever asks while an order is
   * under way hears of that one.
   */
  activate(options: ActivationOptions = {}): Observable<ServicePackageResult | null> {
    const { isSpinner = true, isToaster = true, excludedToasterStates = [] } = options;
    return defer(() => {
      this.spinner.spinner = isSpinner;
      const number = this.callNumber.of() ?? '';
      return this.orders.get(number, () => this.order(number));
    }).pipe(
      tap({
        next: (result) => {
          if (result) this.tell(result, isToaster && !excludedToasterStates.includes(result.state));
          else if (isToaster) this.show(LinkKey.MW_SERVER_ERROR, ToasterType.ERROR);
        },
        error: (failure: unknown) => this.tellFailure(failure, isToaster),
      }),
      finalize(() => (this.spinner.spinner = false)),
    );
  }

  private order(number: string): Observable<ServicePackageResult | null> {
    const profile = MwProfile.SERVICE_PACKAGE;
    const url = `${Environment.rkUrl}/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification`;
    const request = { url, headers: { profile }, body: { id: ChannelId.CHANNEL_ID } };
    const before = this.plans.lastPlan;
    return this.transporter.of<ServicePackageAnswer>(HttpMethod.POST, request).pipe(
      switchMap((answer) => (answer ? this.follow(toResult(answer)) : of(null))),
      afterDone((result) => {
        if (!isPassed(result)) return;
        this.storage.set(markOf(number), Date.now());
        return this.plans.reloadPlan(number);
      }),
      catchError((failure: unknown) => {
        const { status } = readFailure(failure);
        const isRefused = status >= 400 && status < 500;
        // an answer that got lost may have been a yes: the order goes on until the server has told how the plan stands
        const plan$ = isRefused ? of(null) : this.askPlan(number);
        return plan$.pipe(
          map((now) => {
            if (this.callNumber.of() !== number || !isRenewed(before, now)) throw failure;
            this.storage.set(markOf(number), Date.now());
            return toResult({ state: PpmActivationResult.PASSED });
          }),
        );
      }),
    );
  }

  private askPlan(number: string): Observable<Plan | null> {
    return this.plans.reloadPlan(number).pipe(
      switchMap(() => this.plans.getCurrentPlan()),
      catchError(() => of(null)),
    );
  }

  private tell(result: ServicePackageResult, isToaster: boolean): void {
    const { wording, event } = RESULTS[result.state] ?? {};
    if (event) this.analytics.logEvent(event);
    const type = isPassed(result) ? ToasterType.SUCCESS : ToasterType.ERROR;
    if (isToaster) this.show(wording ?? LinkKey.MW_SERVER_ERROR, type);
  }

  private tellFailure(failure: unknown, isToaster: boolean): void {
    const { status, errorKey } = readFailure(failure);
    this.analytics.logEvent(EokEvent.PPM_ACTIVATION_API_ERROR, { status_code: status });
    if (isToaster) this.show(REFUSALS[errorKey] ?? LinkKey.MW_SERVER_ERROR, ToasterType.ERROR);
  }

  /** The package is ordered by now, whatever can be learnt of it; only the middleware itself can take that back. */
  private follow(result: ServicePackageResult): Observable<ServicePackageResult> {
    const { operationId, serviceId } = result;
    const record: StatisticRecord = {
      operationId: StatisticOperation.OPERATION_ID_ACTIVATE_SERVICE,
      pageId: StatisticOperation.PAGE_ID_E_OK,
      serviceCode: serviceId,
    };
    if (operationId) {
      return this.events
        .follow(operationId, OperationResultEvent.PPM_ACTIVATION, record)
        .pipe(
          map(({ status }) =>
            status === ProcessStatus.FAILED && isPassed(result) ? toFailed(result) : result,
          ),
        );
    }
    const status = isPassed(result) ? ProcessStatus.STARTED : ProcessStatus.FAILED;
    this.statistic.set([{ ...record, status }]).subscribe();
    return of(result);
  }

  private show(key: LinkKey, type: ToasterType): void {
    const content = this.wording.getWording(key).link;
    this.toaster.init({ type, content, duration: TOASTER_DURATION, isAnimated: true });
  }
}

function markOf(number: string | null): string {
  return `${number}.${StorageKey.IS_PPM_TIMER}`;
}

/** A package that was not in use before, or ends later now, was paid anew and must not be offered once more. */
function isRenewed(before: Plan | null, now: Plan | null): boolean {
  if (!before || !readFlag(now?.['monthlyPackageActive'])) return false;
  const [end, newEnd] = [before, now].map((plan) =>
    parseMoment(String(plan?.['monthlyPackageEndDate'] ?? '')).getTime(),
  );
  return !readFlag(before['monthlyPackageActive']) || newEnd > end;
}

function toResult(answer: ServicePackageAnswer): ServicePackageResult {
  const { id, state, activationResult, productOfferingQualificationItem: items, characteristic } = answer;
  return {
    state: state || activationResult || '',
    operationId: id ?? '',
    serviceId: items?.[0]?.id ?? '',
    characteristics: characteristicToObject(characteristic),
  };
}

export function isPassed(result: ServicePackageResult | null): boolean {
  return result?.state === PpmActivationResult.PASSED;
}

function toFailed(result: ServicePackageResult): ServicePackageResult {
  return { ...result, state: ProcessStatus.FAILED };
}
