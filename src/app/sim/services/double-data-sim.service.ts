/*
 * Orders and ends a second SIM card through the order ledger, and turns the outcome into the icon,
 * title and text of a step. Both public ways build the same kind of order, whose `send` makes the
 * request when the ledger asks for it. `get` hands success or failure to the caller as a step,
 * while `switchOff` answers with a boolean and leaves the explaining to the ledger. An accepted
 * change is logged and announced on `accepted$` from within the order, so this happens on either
 * way.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, Subject, catchError, defer, map, throwError } from 'rxjs';
import { afterDone } from '../../core/common/after-done';
import { readFailure } from '../../core/common/failure-reader';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { isExplained, markExplained } from '../../core/middleware/explained-failures';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { Order, OrderEnd } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusedError } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { OperationServiceGroup } from '../../core/tables/addon';
import { PaymentSchema } from '../../core/tables/customer';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { ServiceOrderField } from '../../core/tables/service-order';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DoubleDataSimEvent } from '../../device/analytics/tables/sim-event';
import { DDS_REFUSALS, DdsOperation, DdsState } from '../tables/double-data-sim';
import { SimChangeError, SimChangeErrorView, SimSerialStep, SimStepParams } from '../tables/sim-change';

/**
 * The request carries only the end of the serial number: '893800123456789012' is sent as
 * '123456789012'.
 */
const ICCID_LENGTH = 12;

/** A second SIM card that uses the internet of the number in another device. */
@Service()
export class DoubleDataSimService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  /** Codes of the add-ons whose change was accepted. */
  readonly accepted$ = new Subject<string>();

  isDoubleDataSim(service: OperationServiceGroup | undefined): boolean {
    return service === OperationServiceGroup.DOUBLE_DATA_SIM;
  }

  /**
   * The serial step ignores `key` and `isSuccess`. For any other step `isSuccess` chooses the icon
   * alone, so a success without a key would still show the text of the server error.
   */
  getModalParams(step: SimSerialStep, key?: LinkKey, isSuccess = false): SimStepParams {
    if (step === SimSerialStep.SERIAL) {
      return this.toStep('sim_card_dds_hi_light', LinkKey.DOUBLE_DATA_SIM_SERIAL_STEP);
    }
    return this.toStep(isSuccess ? 'check_hi_light' : 'warning_hi_light', key ?? LinkKey.MW_SERVER_ERROR);
  }

  /** Answers with the success, or fails with a `SimChangeError`. Only an activation needs the serial number. */
  get(operation: DdsOperation, serial: string, addonCode: string): Observable<SimStepParams> {
    // Deferred, so the number and the translated name are read on subscription, and each new
    // subscription places a new order.
    return defer(() => this.ledger.place(this.toOrder(operation, serial, addonCode))).pipe(
      map((end) => {
        // Thrown inside `map`, this reaches the subscriber as an error. It is a plain object and
        // not an `Error`, so callers recognise it by its shape.
        if (end.state !== 'accepted') throw this.toError(end);
        // named one by one, as a lookup by a variable would bring all wordings into the first download
        const key =
          operation === DdsOperation.ACTIVATION
            ? LinkKey.DOUBLE_DATA_SIM_SUCCESS_ACTIVATION
            : LinkKey.DOUBLE_DATA_SIM_SUCCESS_DEACTIVATION;
        return this.getModalParams(SimSerialStep.RESULT, key, true);
      }),
    );
  }

  /** Orders the end of the second SIM card; true once it was accepted. Any other result is explained here. */
  switchOff(addonCode: string, closed$?: Observable<unknown>): Observable<boolean> {
    // The serial can stay empty because `send` leaves the card out of a deactivation.
    return defer(() => this.ledger.carryOut(this.toOrder(DdsOperation.DEACTIVATION, '', addonCode), closed$));
  }

  private toOrder(operation: DdsOperation, serial: string, addonCode: string): Order {
    const isActivation = operation === DdsOperation.ACTIVATION;
    // Read once per order, so that the ledger entry and the request name the same number.
    const number = this.callNumber.of() ?? '';
    return {
      kind: OrderKind.DOUBLE_SIM,
      number,
      subject: addonCode,
      item: isActivation ? ServiceOrderField.ADD : ServiceOrderField.REMOVE,
      name: this.translate.instant('orders.second-sim'),
      // A function, so nothing is sent until the ledger calls it. Refusals are translated before
      // the failure leaves here, which means the ledger already sees the wording key.
      send: () =>
        this.send(operation, serial, number).pipe(
          catchError((failure: unknown) => throwError(() => toRefusal(failure))),
          afterDone((answer) => {
            // A null answer is neither logged nor announced.
            if (!answer) return;
            const { ACTIVATION, DEACTIVATION } = DoubleDataSimEvent;
            this.analytics.logEvent(isActivation ? ACTIVATION : DEACTIVATION);
            // Sends the code of the add-on, so a listener can tell which one has changed.
            this.accepted$.next(addonCode);
          }),
        ),
    };
  }

  private send(
    operation: DdsOperation,
    serial: string,
    phone: string,
  ): Observable<{ readonly id?: string } | null> {
    const isActivation = operation === DdsOperation.ACTIVATION;
    // A serial of twelve characters or fewer goes out whole, as `slice` with a negative start does
    // not fail on short text.
    const card = { name: 'ICCID', value: serial.slice(-ICCID_LENGTH) };
    // Sent for both operations, unlike the card.
    const schema = { name: 'SCHEMA', value: this.session.isPOP ? PaymentSchema.POP : PaymentSchema.PRP };
    return this.transporter.of(HttpMethod.POST, {
      url: HTTP_PATHS.SERVICE_ACTIVATION,
      headers: { profile: operation, 'Channel.id': ChannelId.CHANNEL_ID },
      body: {
        relatedParty: [{ id: phoneWithCountryCode(phone), '@referredType': 'msisdn' }],
        serviceCharacteristic: isActivation ? [card, schema] : [schema],
        serviceSpecification: { id: operation },
        state: isActivation ? DdsState.ACTIVATION : DdsState.DEACTIVATION,
      },
      phone,
    });
  }

  /**
   * Turns every end other than an accepted one into the error that `get` throws.
   */
  private toError(end: OrderEnd): SimChangeError {
    // Has no `params`, so callers must check for them before they show a step.
    if (end.state === 'withdrawn') return { type: SimChangeErrorView.WITHDRAWN };
    // The words for the order come first; if there are none, the general server error is shown,
    // because `getModalParams` gets no key.
    const text = this.words.describe(OrderKind.DOUBLE_SIM, end);
    const params = text
      ? { icon: 'warning_hi_light', title: text.name, description: text.link }
      : this.getModalParams(SimSerialStep.RESULT);
    const result: SimChangeError = { type: SimChangeErrorView.MODAL, params };
    // The result is a new object, so the mark on the failure has to be set again here, or a later
    // handler would take the failure for one not yet explained.
    if (end.state === 'refused' && isExplained(end.failure)) markExplained(result);
    return result;
  }

  /**
   * The `name` of a wording becomes the title and its `link` the text below it.
   */
  private toStep(icon: string, key: LinkKey): SimStepParams {
    const { name: title, link: description } = this.wording.getWording(key);
    return { icon, title, description };
  }
}

/** Some refusals have words under another key than their own. */
function toRefusal(failure: unknown): unknown {
  const { error } = readFailure(failure).body;
  const key = DDS_REFUSALS.get(error);
  // A failure that was already explained passes unchanged even if its key is in the table, and so
  // does one with an unlisted key. Passing on the same object keeps its mark.
  return key && !isExplained(failure) ? new RefusedError(String(error), key) : failure;
}
