import { Service, inject } from '@angular/core';
import { Observable, Subject, catchError, defer, map, of, take, tap, throwError } from 'rxjs';
import { AddonsApiService } from '../../addons/services/addons-api.service';
import { readFailure } from '../../core/common/failure-reader';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { isExplained, markExplained } from '../../core/middleware/explained-failures';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { OperationServiceGroup } from '../../core/tables/addon';
import { PaymentSchema } from '../../core/tables/customer';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { ServiceOrderField } from '../../core/tables/service-order';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DoubleDataSimEvent } from '../../device/analytics/tables/sim-event';
import { DDS_REFUSALS, DdsOperation, DdsState } from '../tables/double-data-sim';
import { SimChangeError, SimChangeErrorView, SimSerialStep, SimStepParams } from '../tables/sim-change';

const ICCID_LENGTH = 12;

/** A second SIM card that uses the internet of the number in another device. */
@Service()
export class DoubleDataSimService {
  private readonly addons = inject(AddonsApiService);
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly errors = inject(ErrorToasterService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  /** Codes of the add-ons whose change was accepted. */
  readonly accepted$ = new Subject<string>();

  private readonly orders = new SharedLoad<SimStepParams>();

  isDoubleDataSim(service: OperationServiceGroup | undefined): boolean {
    return service === OperationServiceGroup.DOUBLE_DATA_SIM;
  }

  getModalParams(step: SimSerialStep, key?: LinkKey, isSuccess = false): SimStepParams {
    if (step === SimSerialStep.SERIAL) {
      return this.toStep('sim_card_dds_hi_light', LinkKey.DOUBLE_DATA_SIM_SERIAL_STEP);
    }
    return this.toStep(isSuccess ? 'check_hi_light' : 'warning_hi_light', key ?? LinkKey.MW_SERVER_ERROR);
  }

  /**
   * Answers with the success, or fails with a `SimChangeError`. Only an activation needs the serial number. Who has
   * closed the drawer and orders the same again meanwhile waits for the first order.
   */
  get(operation: DdsOperation, serial: string, addonCode: string): Observable<SimStepParams> {
    return defer(() => {
      const order = [this.callNumber.of(), operation, serial].join(' ');
      return this.orders.get(order, () => this.change(operation, serial, addonCode));
    });
  }

  /** The order behind a question; true once it was accepted. A failure is told here. */
  switchOff(addonCode: string): Observable<boolean> {
    return this.get(DdsOperation.DEACTIVATION, '', addonCode).pipe(
      map(() => true),
      catchError((error: SimChangeError) => {
        this.errors.explain(error, 'params' in error ? error.params.description : undefined);
        return of(false);
      }),
    );
  }

  private change(operation: DdsOperation, serial: string, addonCode: string): Observable<SimStepParams> {
    const isActivation = operation === DdsOperation.ACTIVATION;
    const state = isActivation ? ServiceOrderField.ADD : ServiceOrderField.REMOVE;
    return this.addons.follow(this.order(operation, serial), { serviceCode: addonCode, state }).pipe(
      map(() => {
        // named one by one: taken apart, the whole table of wordings would join the first download
        const key = isActivation
          ? LinkKey.DOUBLE_DATA_SIM_SUCCESS_ACTIVATION
          : LinkKey.DOUBLE_DATA_SIM_SUCCESS_DEACTIVATION;
        return this.getModalParams(SimSerialStep.RESULT, key, true);
      }),
      tap(() => {
        const { ACTIVATION, DEACTIVATION } = DoubleDataSimEvent;
        this.analytics.logEvent(isActivation ? ACTIVATION : DEACTIVATION);
        this.accepted$.next(addonCode);
      }),
      catchError((failure: unknown) => throwError(() => this.toError(failure))),
    );
  }

  private order(operation: DdsOperation, serial: string): Observable<unknown> {
    return defer(() => {
      const isActivation = operation === DdsOperation.ACTIVATION;
      const card = { name: 'ICCID', value: serial.slice(-ICCID_LENGTH) };
      const schema = { name: 'SCHEMA', value: this.session.isPOP ? PaymentSchema.POP : PaymentSchema.PRP };
      return this.transporter.of<unknown>(HttpMethod.POST, {
        url: HTTP_PATHS.SERVICE_ACTIVATION,
        headers: { profile: operation, 'Channel.id': ChannelId.CHANNEL_ID },
        body: {
          relatedParty: [{ id: phoneWithCountryCode(this.callNumber.of()), '@referredType': 'msisdn' }],
          serviceCharacteristic: isActivation ? [card, schema] : [schema],
          serviceSpecification: { id: operation },
          state: isActivation ? DdsState.ACTIVATION : DdsState.DEACTIVATION,
        },
      });
    }).pipe(
      take(1),
      tap((answer) => {
        if (!answer) throw new Error('Nothing was sent');
      }),
    );
  }

  private toError(failure: unknown): SimChangeError {
    const { error } = readFailure(failure).body;
    const key = DDS_REFUSALS.get(error) ?? LinkKey.MW_SERVER_ERROR;
    const result: SimChangeError = {
      type: SimChangeErrorView.MODAL,
      params: this.getModalParams(SimSerialStep.RESULT, key),
    };
    if (isExplained(failure)) markExplained(result);
    return result;
  }

  private toStep(icon: string, key: LinkKey): SimStepParams {
    const { name: title, link: description } = this.wording.getWording(key);
    return { icon, title, description };
  }
}
