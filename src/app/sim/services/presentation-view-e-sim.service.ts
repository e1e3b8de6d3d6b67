import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, tap, throwError } from 'rxjs';
import { ESimMemoryService } from '../../core/account/e-sim-memory.service';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { MINUTE_MS } from '../../core/common/times';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChannelId } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EsimEvent } from '../../device/analytics/tables/sim-event';
import {
  ID_LOCAL_NOTIFICATION_E_SIM,
  LocalNotificationService,
} from '../../device/notifications/local-notification.service';
import { EsimAnswer } from '../../device/plugins/esim';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { ESimErrorKey, ESimOrderStatus, ESimReservation, ESimStep } from '../tables/e-sim';
import { SimChangeProductCode } from '../tables/sim-product-code';
import { ApiESimService } from './api-e-sim.service';
import { ESimService } from './e-sim.service';

const REMINDER_DELAY = 10 * MINUTE_MS;

/** The change of a number from a plastic SIM to an eSIM, step by step; it can be left and gone on with later. */
@Service()
export class PresentationViewESimService {
  private readonly analytics = inject(AnalyticsService);
  private readonly api = inject(ApiESimService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly phone = inject(ESimService);
  private readonly session = inject(SessionService);
  private readonly spinner = inject(SpinnerService);
  private readonly statistic = inject(StatisticService);
  private readonly eSim = inject(ESimMemoryService);
  private readonly storage = inject(StorageService);
  private readonly errors = inject(ErrorToasterService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  /** Why the reservation has failed, in the operator's words; markup. */
  textError = '';

  /** The id of the order that was begun and has not ended. */
  get reserveId(): string | null {
    return this.eSim.get(StorageKey.E_SIM_RESERVE_ID);
  }

  generateOtp(number: string): Observable<{ id: string }> {
    return this.api.generateOTP(number).pipe(
      tap({
        error: (failure: unknown) => {
          if (!rawText(failure).includes(ESimErrorKey.OTP_LIMIT)) return;
          this.analytics.logEvent(EsimEvent.E_SIM_OTP_TOAST_LATER);
          this.errors.explain(failure, this.wording.getTranslation('otp.e-sim-error-limit'));
        },
      }),
    );
  }

  /**
   * Reserves an eSIM, or goes on with an order that is open already. `getProductID` tells how the order
   * stands. After a wrong code (`isWrongCode`) the subscriber can enter another one.
   */
  reserveESim(number: string, otpId: string, otp: string, email: string): Observable<void> {
    return this.api.reserveESim(number, otpId, otp, email).pipe(
      tap((reservation) => this.keep(reservation)),
      afterDone(() => this.setStatistic(StatisticOperation.E_SIM_RESERVE_DONE, 'SUCCESS')),
      switchMap(({ reserveID }) => this.getStatusReserveESim(reserveID)),
      catchError((failure: unknown) => this.takeOver(failure)),
      tap({ error: (failure: unknown) => this.setErrorText(failure) }),
    );
  }

  /** Completes the order if it waits for that. If its state cannot be loaded, it stays open. */
  getStatusReserveESim(orderId: string): Observable<void> {
    return this.api.getProductByID(orderId).pipe(
      catchError(() => of(null)),
      switchMap((order) => this.completeWhenDue(order)),
    );
  }

  /** Completes the order if that is still missing, such as when the app was closed too early. */
  completeWhenDue(order: ESimOrderStatus | null): Observable<void> {
    const isDue = order?.status === ESimStep.STATUS_IN_PROGRESS;
    if (!isDue || this.eSim.get(StorageKey.COMPETE_REQUEST_COMPLETED)) return of(undefined);
    return this.completeESim(this.getCompleteId() || order.completeOrderId).pipe(
      catchError((failure: unknown) => this.checkIfHeard(failure)),
    );
  }

  completeESim(itemId: string): Observable<void> {
    return this.api.completeESim(itemId).pipe(
      tap(() => this.eSim.set(StorageKey.COMPETE_REQUEST_COMPLETED, true)),
      afterDone(() => this.setStatistic(StatisticOperation.E_SIM_COMPLETE_REQUEST_DONE)),
      map(() => undefined),
    );
  }

  getProductID(orderId: string): Observable<ESimOrderStatus> {
    return this.api
      .getProductByID(orderId)
      .pipe(tap({ error: (failure: unknown) => this.setErrorText(failure) }));
  }

  /** Once the profile is on the phone the change has ended, whatever page is shown by then. */
  installESim(activationCode: string): Observable<EsimAnswer> {
    return this.phone
      .activateEsim(activationCode)
      .pipe(tap(({ success }) => success && this.removeReserveCompleteId()));
  }

  getCompleteId(): string | null {
    return this.eSim.get(StorageKey.E_SIM_COMPLETE_ID);
  }

  /** The change waits until the subscriber comes back to it; the assistant speaks of it from the next start on. */
  postpone(): void {
    this.eSim.set(StorageKey.E_SIM__NOT_END_FLOW, true);
    this.storage.set(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME, true);
  }

  setLocalNotification(): Observable<void> {
    return defer(() => {
      const { name, link } = this.wording.getWording(LinkKey.E_SIM_NUBO_COMPLETE);
      const at = new Date(Date.now() + REMINDER_DELAY);
      return this.notifications.generateLocalNotification(name, link, ID_LOCAL_NOTIFICATION_E_SIM, at);
    });
  }

  /**
   * The subscriber installs the eSIM later, or does not want to be asked again. The order is kept, as the old
   * SIM does not work any more, and so no other code could be received.
   */
  showToasterAfterCompleteCancel(isPage = false): void {
    this.analytics.logEvent(isPage ? EsimEvent.E_SIM_ALMOST_DONE_LATER : EsimEvent.E_SIM_NUBO_E_SIM_CANCEL);
    this.stopReminders();
    const { link: content } = this.wording.getWording(LinkKey.E_SIM_NUBO_COMPLETE_CANCEL);
    this.toaster.init({ type: ToasterType.INFO, content, isAnimated: true });
  }

  /** Ends the change for the app: the eSIM is on the phone, or the order has failed. */
  removeReserveCompleteId(): void {
    this.stopReminders();
    this.eSim.remove(StorageKey.E_SIM_RESERVE_ID);
    this.eSim.remove(StorageKey.E_SIM_COMPLETE_ID);
  }

  stopReminders(): void {
    this.eSim.set(StorageKey.E_SIM__NOT_END_FLOW, false);
    this.storage.remove(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME);
    this.notifications.cancelScheduledNotification(ID_LOCAL_NOTIFICATION_E_SIM).subscribe();
  }

  setStatistic(
    operationId: StatisticOperation,
    status = '',
    serviceCode: string = this.session.isPOP
      ? SimChangeProductCode.POP_E_SIM
      : SimChangeProductCode.PRP_E_SIM,
  ): Observable<boolean> {
    const device = this.storage.get<Record<string, string>>(StorageKey.DEVICE_INFO) ?? {};
    const record: StatisticRecord = {
      operationId,
      status,
      imei: Environment.version,
      pageId: ChannelId.CHANNEL_ID,
      serviceCode,
      uuid: [device['name'], device['model'], device['osVersion']].filter(Boolean).join(' '),
    };
    return this.statistic.set([record]);
  }

  /** Looks whether the order was completed, although the request seemed to fail. */
  private checkIfHeard(failure: unknown): Observable<void> {
    return this.api.getProductByID(this.reserveId ?? '').pipe(
      catchError(() => throwError(() => failure)),
      map(({ status }) => {
        if (status === ESimStep.STATUS_IN_PROGRESS) throw failure;
      }),
    );
  }

  private keep({ reserveID, completeID }: ESimReservation): void {
    this.eSim.set(StorageKey.E_SIM_RESERVE_ID, reserveID);
    this.eSim.set(StorageKey.E_SIM_COMPLETE_ID, completeID);
    // this mark belongs to an earlier order
    this.eSim.remove(StorageKey.COMPETE_REQUEST_COMPLETED);
    // stored now, as the app may be closed at any moment
    this.postpone();
  }

  /** Goes on with an order that is open already. At most it still has to be completed. */
  private takeOver(failure: unknown): Observable<void> {
    const { errorKey, body } = readFailure(failure);
    const orderId = (body['params'] as { orderId?: string | number } | undefined)?.orderId;
    if (errorKey !== ESimErrorKey.RESERVE_NOT_COMPLETED || !orderId) return throwError(() => failure);
    const reserveID = String(orderId);
    // stored first: the old SIM may stop working soon, and then no other code could be received
    this.keep({ reserveID, completeID: '' });
    return this.api.getProductByID(reserveID).pipe(
      tap(({ completeOrderId }) => this.eSim.set(StorageKey.E_SIM_COMPLETE_ID, completeOrderId)),
      switchMap((order) => this.completeWhenDue(order)),
    );
  }

  private setErrorText(failure: unknown): void {
    if (isWrongCode(failure)) {
      this.spinner.spinner = false;
      this.analytics.logEvent(EsimEvent.E_SIM_OTP_TOAST_ERROR);
      return this.errors.explain(failure, this.wording.getTranslation('otp.e-sim-error-incorrectly'));
    }
    const { errorKey } = readFailure(failure);
    this.textError = (errorKey && this.wording.findText(errorKey)) || '';
  }
}

/** The SMS code was mistyped, or it has run out. */
export function isWrongCode(failure: unknown): boolean {
  const text = rawText(failure);
  return text.includes('OTP') || text.includes(ESimErrorKey.ERROR_VALIDATION);
}

function rawText(failure: unknown): string {
  const { error } = (failure ?? {}) as { error?: unknown };
  return typeof error === 'string' ? error : JSON.stringify(error ?? '');
}
