import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  NEVER,
  Observable,
  catchError,
  defaultIfEmpty,
  defer,
  map,
  merge,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { isAhead } from '../../core/common/dates';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { writeAmount } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { TransporterService } from '../../core/middleware/transporter.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { Order, OrderEnd } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusalService, RefusedError } from '../../core/orders/refusal.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { OrderKind } from '../../core/tables/orders';
import { ProcessStatus } from '../../core/tables/process';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PlanService } from '../../plans/services/plan.service';
import { PpmActivationResult, ServicePackageResult } from '../tables/service-package';
import { toPackageUse } from './package-use';

export interface ActivationOptions {
  /** The number whose package is ordered. Without it, the one on view. */
  readonly number?: string;
  /** Tells the result in a toaster. */
  readonly isToaster?: boolean;
  /** Tells of a success, too. Callers that do so themselves set this to false. */
  readonly isSuccessTold?: boolean;
  /** Emits when nobody waits for the result here any more. The ledger then tells it in a toaster. */
  readonly closed$?: Observable<unknown>;
}

interface ServicePackageAnswer {
  readonly id?: string;
  readonly state?: string;
  readonly activationResult?: string;
  readonly productOfferingQualificationItem?: readonly { readonly id?: string }[];
}

const TOASTER_DURATION = 15_000;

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
  private readonly asked = inject(AskedNumberService);
  private readonly callNumber = inject(CallNumberService);
  private readonly events = inject(EventStatusService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly plans = inject(PlanService);
  private readonly refusals = inject(RefusalService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly transporter = inject(TransporterService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  /** When the package of the number on view was last ordered anywhere in the app, in milliseconds. */
  get orderedAt(): number | null {
    return this.findOrder(this.callNumber.of());
  }

  /** Like `orderedAt`, for any number. */
  findOrder(number: string | null): number | null {
    const marked = this.storage.get<number>(markOf(number));
    if (marked && isAhead(marked)) this.storage.set(markOf(number), Date.now());
    return this.openOrders.findPackage(number)?.startedAt ?? this.storage.get<number>(markOf(number));
  }

  /** The price of the package in hryvnias. */
  get price(): number {
    return readPrice(this.storage.get(StorageKey.CURRENT_PLAN_COST)) ?? 0;
  }

  /** The price of the package. Loads the plan first, as a link or a notification may have started the app. */
  findPrice(): Observable<number> {
    return this.plans.getPlainPlan().pipe(
      take(1),
      catchError(() => of(null)),
      defaultIfEmpty(null),
      map((plan) => plan?.recurrentCost ?? this.price),
    );
  }

  /** The price of the package, as the question shows it. */
  get costs(): readonly ConfirmationCost[] {
    const { price } = this;
    return price
      ? [{ text: 'costs.now', amount: `${writeAmount(price)} ${this.translate.instant('currency')}` }]
      : [];
  }

  /** The package was ordered a moment ago, or comes with another plan: nobody must be asked to order or to pay it. */
  get isActivationInProgress(): boolean {
    return !!this.openOrders.findPackage(this.callNumber.of());
  }

  /** Stores the time of the order, which counts as the start of all that is waited for. */
  noteOrder(number: string): void {
    this.storage.set(markOf(number), Date.now());
  }

  /**
   * Emits the decision of the middleware once; null if there is none, or it is not known. Never fails. If the
   * subscriber switches to another number, the ledger tells him the end.
   */
  activate(options: ActivationOptions = {}): Observable<ServicePackageResult | null> {
    const { isToaster = true, isSuccessTold = true, closed$ = NEVER } = options;
    return defer(() => {
      const number = options.number ?? this.callNumber.of() ?? '';
      const left$ = this.asked.whenLeft(number);
      return this.ledger.place(this.toOrder(number)).pipe(takeUntil(merge(closed$, left$)));
    }).pipe(
      map((end) => {
        const result = toResult(end);
        if (isToaster && (isSuccessTold || !isPassed(result))) this.tell(end, result);
        return result;
      }),
    );
  }

  private toOrder(number: string): Order {
    const profile = MwProfile.SERVICE_PACKAGE;
    const url = `${Environment.rkUrl}/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification`;
    const request = { url, headers: { profile }, body: { id: ChannelId.CHANNEL_ID }, phone: number };
    return {
      kind: OrderKind.PACKAGE,
      number,
      name: this.translate.instant('orders.package'),
      price: this.price,
      before: number === this.callNumber.of() ? toPackageUse(this.plans.lastPlan) : undefined,
      send: () =>
        this.transporter.of<ServicePackageAnswer>(HttpMethod.POST, request).pipe(
          tap({ error: (failure: unknown) => this.logFailure(failure) }),
          catchError((failure: unknown) => {
            const { errorKey } = readFailure(failure);
            throw REFUSALS[errorKey] ? new RefusedError(errorKey, REFUSALS[errorKey]) : failure;
          }),
          switchMap((answer) => (answer ? this.check(answer, number) : of(null))),
        ),
    };
  }

  /** Reads the answer, which may be a refusal. An accepted order can also fail at once. */
  private check(answer: ServicePackageAnswer, number: string): Observable<{ readonly id?: string }> {
    const { id, state, activationResult, productOfferingQualificationItem: items } = answer;
    const result = state || activationResult || '';
    const { wording, event } = RESULTS[result] ?? {};
    const record: StatisticRecord = {
      operationId: StatisticOperation.OPERATION_ID_ACTIVATE_SERVICE,
      pageId: StatisticOperation.PAGE_ID_E_OK,
      serviceCode: items?.[0]?.id ?? '',
    };
    const isAccepted = result === PpmActivationResult.PASSED;
    if (!id) {
      const status = isAccepted ? ProcessStatus.STARTED : ProcessStatus.FAILED;
      this.statistic.set([{ ...record, status }]).subscribe();
    }
    return this.events.follow(id, OperationResultEvent.PPM_ACTIVATION, record, number).pipe(
      map(({ status }) => {
        const hasFailed = isAccepted && status === ProcessStatus.FAILED;
        if (event && !hasFailed) this.analytics.logEvent(event);
        if (hasFailed) throw new RefusedError(ProcessStatus.FAILED);
        if (!isAccepted) throw new RefusedError(result, wording);
        return { id };
      }),
    );
  }

  private logFailure(failure: unknown): void {
    this.analytics.logEvent(EokEvent.PPM_ACTIVATION_API_ERROR, { status_code: readFailure(failure).status });
  }

  private tell(end: OrderEnd, result: ServicePackageResult | null): void {
    const isAnswered = end.state === 'refused' && !this.refusals.isUnsent(end.failure);
    if (!isAnswered && !result) return void this.words.explain(OrderKind.PACKAGE, end).subscribe();
    const type = isPassed(result) ? ToasterType.SUCCESS : ToasterType.ERROR;
    const known = isPassed(result)
      ? this.wording.getWording(LinkKey.E_OK_PPM_ACTIVATION_PASSED)
      : this.words.describe(OrderKind.PACKAGE, end);
    // a failure that was explained already has no text here
    if (known) {
      this.toaster.init({ type, content: known.link, duration: TOASTER_DURATION, isAnimated: true });
    }
  }
}

function markOf(number: string | null): string {
  return `${number}.${StorageKey.IS_PPM_TIMER}`;
}

function toResult(end: OrderEnd): ServicePackageResult | null {
  if (end.state === 'accepted') return { state: PpmActivationResult.PASSED };
  const reason = end.state === 'refused' && end.failure instanceof RefusedError ? end.failure.message : '';
  return RESULTS[reason] || reason === ProcessStatus.FAILED ? { state: reason } : null;
}

export function isPassed(result: ServicePackageResult | null): boolean {
  return result?.state === PpmActivationResult.PASSED;
}
