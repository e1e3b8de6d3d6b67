import { DestroyRef, Service, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  AsyncSubject,
  Observable,
  Subject,
  catchError,
  filter,
  finalize,
  map,
  of,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EsimEvent } from '../../device/analytics/tables/sim-event';
import { BRIDGE } from '../../device/plugins/bridge';
import { isFromBrowser } from '../../device/plugins/esim';
import { secondsLeft } from '../../shell/code-entry/countdown';
import { RESEND_TIME } from '../../shell/code-entry/password-field.component';
import { ESimStatusOptions } from '../../shell/confirmation-esim/e-sim-status-options';
import { ESimErrorKey, ESimOrderStatus, ESimStep, OperationResultKind } from '../tables/e-sim';
import { ESimStatusService } from './e-sim-status.service';
import { phoneNeeded } from './installation-screen';
import { PresentationViewESimService, isWrongCode } from './presentation-view-e-sim.service';

const INSTALL_LIMIT = 120_000;
/** Milliseconds for which buttons ignore taps after a change: a second tap must not hit the next button. */
const SECOND_TAP = 300;
const Kind = OperationResultKind;

/**
 * One visit to the page that changes a number to an eSIM: which screen it has come to. The order is given up only when
 * the operator says that it has failed, or when the subscriber has read how the change ended.
 */
@Service({ autoProvided: false })
export class ESimChangeService {
  private readonly analytics = inject(AnalyticsService);
  private readonly constants = inject(CatalogConstants);
  private readonly destroyRef = inject(DestroyRef);
  private readonly errors = inject(ErrorToasterService);
  private readonly flow = inject(PresentationViewESimService);
  private readonly isIos = inject(BRIDGE).platform === 'ios';
  private readonly screens = inject(ESimStatusService);
  private readonly wording = inject(WordingService);

  /** The screen with a result. Null while the address and the code are asked for. */
  readonly screen = signal<ESimStatusOptions | null>(null);
  readonly kind = signal<OperationResultKind | null>(null);
  readonly isBusy = signal(false);
  /** The screen waits for news of the order. */
  readonly isAwaitingNews = signal(false);
  /** Milliseconds until another code, or news of the order, can be asked for. */
  readonly remaining = signal(0);

  /** The nine digits that move to the eSIM. */
  readonly number = inject(SessionService).getSession() ?? '';

  /** The code with which the phone installs the eSIM, once the order is done. */
  activationCode = '';
  /** The eSIM was ready on an earlier visit, and may have been installed with the voucher since. */
  mayBeInstalled = false;

  private readonly countdown = new Subject<number>();
  /** The id of the last code. It can arrive after the SMS, so the order waits for it. */
  private codeId: Observable<string> = of('');
  private isCompleting = false;
  private waits = 0;

  constructor() {
    this.countdown
      .pipe(switchMap(secondsLeft), takeUntilDestroyed())
      .subscribe((left) => this.remaining.set(left));
  }

  /** Called when the page opens, with the order that is still open, or null. */
  open(order: ESimOrderStatus | null): void {
    this.mayBeInstalled = order?.status === ESimStep.STATUS_COMPLETE;
    if (order) this.showOrder(order, RESEND_TIME, EsimEvent.E_SIM_ERROR_GET_PRODUCT_BY_ID_E_SIM);
    else if (!this.flow.reserveId) this.flow.removeReserveCompleteId();
  }

  /** Sends a code by SMS; answers whether there is one to wait for. */
  requestCode(): Observable<boolean> {
    this.countdown.next(RESEND_TIME);
    const last = this.codeId;
    const next = new AsyncSubject<string>();
    this.codeId = next;
    this.flow
      .generateOtp(this.number)
      .pipe(
        map(({ id }) => String(id)),
        catchError((failure: unknown) => {
          this.explain(failure);
          return last;
        }),
      )
      .subscribe(next);
    return next.pipe(
      map(Boolean),
      // if no code was sent, another one can be asked for at once
      tap((isSent) => isSent || this.countdown.next(0)),
    );
  }

  /** Orders the eSIM; answers false when the code was wrong. */
  reserve(code: string, email: string): Observable<boolean> {
    return this.wait(
      this.codeId.pipe(
        filter(Boolean),
        switchMap((id) => this.flow.reserveESim(this.number, id, code, email)),
        map(() => {
          this.count(StatisticOperation.E_SIM_OTP_CONFIRM);
          this.show(Kind.OPERATION_PENDING, true);
          return true;
        }),
        catchError((failure: unknown) => {
          this.count(StatisticOperation.E_SIM_RESERVE_DONE, 'ERROR');
          if (isWrongCode(failure)) return of(false);
          this.fail(
            isIncomplete(failure)
              ? EsimEvent.E_SIM_ERROR_COMPLETE_E_SIM
              : EsimEvent.E_SIM_ERROR_RESERVE_E_SIM,
            failure,
          );
          return of(true);
        }),
      ),
    );
  }

  /** Asks how far the order is. */
  update(): void {
    if (this.isBusy()) return;
    this.analytics.logEvent(EsimEvent.E_SIM_RESERVATION_RENEW);
    this.wait(this.flow.getProductID(this.flow.reserveId ?? '')).subscribe({
      next: (order) =>
        this.showOrder(order, this.constants.eSimRefreshTime(), EsimEvent.E_SIM_ERROR_RESERVE_E_SIM),
      error: (failure: unknown) => {
        if (readFailure(failure).errorKey !== ESimErrorKey.ORDER_NOT_FOUND) return this.explain(failure);
        this.flow.removeReserveCompleteId();
        this.show(Kind.OPERATION_ERROR);
      },
    });
  }

  install(): void {
    this.analytics.logEvent(EsimEvent.E_SIM_ALMOST_DONE_INSTALL);
    if (this.isIos) this.count(StatisticOperation.E_SIM_INStALL_LPA_DONE_IOS);
    this.show(Kind.OPERATION_PENDING_ACTIVATE_E_SIM);
    const limit = timer(INSTALL_LIMIT)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.failInstallation(ESimStep.E_SIM_INSTALL_TIMEOUT));
    // not stopped by the limit, as an installation that ends later still counts
    this.flow.installESim(this.activationCode).subscribe({
      next: (answer) => {
        const isBrowser = isFromBrowser(answer);
        if (!answer.success && !isBrowser) return;
        limit.unsubscribe();
        if (isBrowser) return this.askForPhone(answer.error);
        this.show(Kind.OPERATION_SUCCESS);
        this.count(StatisticOperation.E_SIM_INStALL_LPA_DONE, '', Environment.eSimStatisticCode);
      },
      error: (failure: { code?: string } | string) => {
        limit.unsubscribe();
        this.failInstallation((typeof failure === 'object' && failure?.code) || '');
      },
    });
  }

  /** `failure` is the event for the analytics if the order has failed. */
  private showOrder(order: ESimOrderStatus, newsDelay: number, failure: EsimEvent): void {
    switch (order.status) {
      case ESimStep.STATUS_COMPLETE:
        this.activationCode = order.lpaLink;
        return this.show(Kind.OPERATION_CONFIRM);
      case ESimStep.STATUS_FAILED:
        this.flow.removeReserveCompleteId();
        this.flow.textError = '';
        return this.fail(failure, { message: order.status });
      case ESimStep.STATUS_IN_PROGRESS:
        this.show(Kind.OPERATION_PENDING, true);
        this.countdown.next(newsDelay);
        return this.complete(order);
      default:
        this.show(Kind.OPERATION_PENDING);
    }
  }

  /** Completes the order, as the app may have been closed before it could do so. */
  private complete(order: ESimOrderStatus): void {
    if (this.isCompleting) return;
    this.isCompleting = true;
    this.flow
      .completeWhenDue(order)
      .pipe(finalize(() => (this.isCompleting = false)))
      .subscribe({
        error: (failure: unknown) => {
          // the order may be completed although the answer was lost
          if (this.kind() !== Kind.OPERATION_PENDING) return;
          this.flow.textError = '';
          this.fail(EsimEvent.E_SIM_ERROR_COMPLETE_E_SIM, failure);
        },
      });
  }

  private fail(event: EsimEvent, failure: unknown): void {
    const { message } = (failure ?? {}) as { message?: string };
    this.analytics.logEvent(event, { error_code: message || readFailure(failure).errorKey });
    this.show(Kind.OPERATION_ERROR);
  }

  private askForPhone(code = ''): void {
    this.failInstallation(code);
    this.screen.update((screen) => screen && { ...screen, ...phoneNeeded(this.wording) });
  }

  private failInstallation(code: string): void {
    this.show(Kind.OPERATION_ERROR_ACTIVATE_ESIM);
    this.analytics.logEvent(EsimEvent.E_SIM_INSTALL_ERROR, { error_code: code });
    this.count(StatisticOperation.E_SIM_INStALL_LPA_REJECT, '', code);
  }

  private show(kind: OperationResultKind, isAwaitingNews = false): void {
    const screen = this.screens.getStatusOptions(kind);
    const isAsked = kind === Kind.OPERATION_CONFIRM && this.mayBeInstalled;
    this.screen.set(isAsked ? { ...screen, textButtonDecline: 'buttons.e-sim-installed' } : screen);
    this.kind.set(kind);
    this.isAwaitingNews.set(isAwaitingNews);
  }

  private wait<T>(work: Observable<T>): Observable<T> {
    this.isBusy.set(true);
    const wait = ++this.waits;
    // not if the next request has begun by then
    const end = () => wait === this.waits && this.isBusy.set(false);
    return work.pipe(finalize(() => setTimeout(end, SECOND_TAP)));
  }

  private count(operation: StatisticOperation, status?: string, serviceCode?: string): void {
    this.flow.setStatistic(operation, status, serviceCode).subscribe();
  }

  private explain(failure: unknown): void {
    this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }
}

/** The eSIM is reserved, but the order could not be completed. */
function isIncomplete(failure: unknown): boolean {
  return (failure as { message?: string } | null)?.message === ESimErrorKey.COMPLETE_ERROR;
}
