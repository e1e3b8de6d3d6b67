/*
 * Takes an order from its creation to its submission: `createOrder`, `setEmail`, `sign`, `getOtp`
 * and `confirm` build on each other in this order. The flow holds the order's data and the current
 * step, while the path of the signature and the id of the code stay here until `confirm` sends
 * them. Calls made through `carryOut` turn a failure into a message and `false`; `submit` used on
 * its own passes its error to the caller. After an unclear failure the order is fetched to learn
 * whether the request took effect.
 */
import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, defer, finalize, map, of, switchMap, tap, throwError } from 'rxjs';
import { OtpService } from '../../core/account/otp.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { readFailure } from '../../core/common/failure-reader';
import { characteristicToObject } from '../../core/common/lists';
import { readPrice } from '../../core/common/readers';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { RefusalService } from '../../core/orders/refusal.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { ContactMediumType, OtpPurpose, SignatureKind } from '../../core/tables/one-time-password';
import { OrderErrorKey } from '../../core/tables/order-error-key';
import { OrderCharacteristic, OrderState, OrderValues, ProductOrder } from '../../core/tables/product-order';
import { SettingKey } from '../../core/tables/setting-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { BRIDGE } from '../../device/plugins/bridge';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { OtpLimiterService } from '../../verification/services/otp-limiter.service';
import { SharedDocument } from '../../verification/services/verification-host';
import { migrationBarrier } from './migration-barrier';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationOrderService } from './migration-order.service';
import { ProjectOfContractService } from './project-of-contract.service';

const { CREATE_ACCOUNT_NUMBER, EMAIL, REFILL, SIGNATURE, SIGNATURE_OTP } = PrpToPopMigrationStep;
const { PRP_TO_POP_MIGRATION_SIGNATURE: KIND } = SignatureKind;
/**
 * With these statuses `explain` fails the flow, unless the code was wrong; after other failures
 * the step stays open for another try.
 */
const REFUSALS = [400, 403, 500];

/** Leads from the verified person to the signed contract. Every step explains its own failures. */
@Service()
export class MigrationContractService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly draft = inject(ProjectOfContractService);
  private readonly errors = inject(ErrorToasterService);
  private readonly flow = inject(MigrationFlowService);
  private readonly limiter = inject(OtpLimiterService);
  private readonly orders = inject(MigrationOrderService);
  private readonly otp = inject(OtpService);
  private readonly platform = inject(BRIDGE).platform;
  private readonly refusals = inject(RefusalService);
  private readonly spinner = inject(SpinnerService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  /**
   * Empty until `sign` has uploaded a picture; `confirm` sends it along.
   */
  private signPath = '';
  /**
   * A newly sent code replaces the id, so `confirm` pairs what was typed with the latest code.
   */
  private otpId = '';

  /** Begins the order, if the person may have a contract. */
  createOrder({ requestId, source }: SharedDocument): Observable<unknown> {
    const { planId = '', planName } = this.flow.data();
    return this.carryOut(
      this.orders.createMigrationOrder(planId, requestId, source).pipe(
        tap((order) => {
          const values = characteristicToObject(order.characteristic) as OrderValues;
          // The birthday and the debt flag come with the created order, so the person can be
          // checked only after the call.
          const barrier = migrationBarrier(values, this.allowedAge);
          // A barrier is not an error of the stream: the flow fails, yet the order is still
          // emitted, not `false`. The return keeps the flow from moving on to EMAIL.
          if (barrier) return this.refuse(barrier);
          this.draft.updateData(StorageKey.PROJECT_OF_CONTRACT, this.draft.mapData(values, planName));
          this.flow.setStep(EMAIL, {
            orderId: order.id,
            accountNumber: values[OrderCharacteristic.ACCOUNT_NUMBER],
            financialBarring: values[OrderCharacteristic.FINANCIAL_BARRING],
          });
        }),
      ),
    );
  }

  setEmail(email: string): void {
    this.draft.updateData(StorageKey.PROJECT_OF_CONTRACT, { emailTo: email });
    // `confirm` reads the address back from the flow's data, so it has to be stored with the step.
    this.flow.setStep(SIGNATURE, { email });
    this.flow.tell(StatisticOperation.PRP_TO_POP_EMAIL_PROVIDING, { uuid: email });
    this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SEND_EMAIL);
  }

  /** `picture` is a data address. */
  sign(picture: string): Observable<unknown> {
    const { orderId = '' } = this.flow.data();
    // The spinner and the handling of failures start only on subscription, once the draft has been
    // reported as readable.
    const signed$ = this.carryOut(
      this.orders.uploadSign(orderId, picture).pipe(
        tap((path) => {
          this.signPath = path;
          this.flow.setStep(SIGNATURE_OTP);
          this.flow.tell(StatisticOperation.PRP_TO_POP_AGREEMENT_SIGNED);
        }),
      ),
      () => LinkKey.SIGNATURE_INT_ERROR,
    );
    // If the draft is not readable, the result completes without a value, so a subscriber gets
    // neither a path nor `false`.
    return this.draft.whenReadable().pipe(switchMap((isReadable) => (isReadable ? signed$ : EMPTY)));
  }

  /** Sends a code to the owner, which confirms the signature. */
  getOtp(): Observable<unknown> {
    // Any platform other than iOS, the web included, uses the Android purpose.
    const typeKey = this.platform === 'ios' ? OtpPurpose.SIGNATURE_IOS : OtpPurpose.SIGNATURE_ANDROID;
    const request = { receiverTypeKey: ContactMediumType.PHONE_NUMBER, typeKey };
    return this.carryOut(
      this.orders.counted(this.otp.generateOtp(request, true)).pipe(
        map((record) => {
          // Without an id the code could not be confirmed later, so such an answer takes the same
          // way as a failed call.
          if (!record?.id) throw new Error('No code was sent');
          this.otpId = String(record.id);
        }),
      ),
    );
  }

  /** Confirms the signature with the code, and hands the order over. False if the code was wrong. */
  confirm(otpValue: string): Observable<boolean> {
    const { orderId = '', email = '' } = this.flow.data();
    const { otpId, signPath } = this;
    // The order of the operators matters: the event is logged only for a direct answer, not for a
    // signature found by the lookup. A failure of `submit` comes after the inner catchError, so it
    // is not mistaken for a failed signature.
    return this.carryOut(
      this.orders.updateMigrationOrder({ orderId, signPath, email, otpId, otpValue }).pipe(
        tap(() => this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_OTP_DONE)),
        // the signature may be confirmed although the answer was lost
        catchError((failure: unknown) => this.lookForSignature(orderId, failure)),
        switchMap(() => {
          // Marked ahead of the submission, so the mark is set even if handing the order over
          // fails.
          this.flow.markSigned();
          return this.submit(orderId);
        }),
        map(() => true),
      ),
    );
  }

  /** Hands the order over. If that was done before, it counts as success. */
  submit(orderId: string): Observable<unknown> {
    // Whatever lookForSubmission emits counts as success; only an error that it throws keeps the
    // step from changing.
    return this.orders.submitOrder(orderId).pipe(
      catchError((failure: unknown) => this.lookForSubmission(orderId, failure)),
      tap(() => {
        // An order that already has an account number skips the wait for the operator to open one.
        this.flow.setStep(this.flow.data().accountNumber ? REFILL : CREATE_ACCOUNT_NUMBER);
        this.flow.tell(StatisticOperation.PRP_TO_POP_APPLICATION_SENT);
      }),
    );
  }

  /**
   * A signature path in the fetched order proves that the confirmation arrived. In every other
   * case the first failure is thrown again, even if the lookup fails too, so the message is about
   * the signing.
   */
  private lookForSignature(orderId: string, failure: unknown): Observable<ProductOrder> {
    if (this.refusals.isRefusal(failure) && !isOutdated(failure)) return throwError(() => failure);
    return this.orders.getOrder(orderId).pipe(
      catchError(() => throwError(() => failure)),
      map((order) => {
        const values = characteristicToObject(order.characteristic);
        if (!values[OrderCharacteristic.MY_TL_PRP_TO_POP_SIGN_PATH]) throw failure;
        return order;
      }),
    );
  }

  private lookForSubmission(orderId: string, failure: unknown): Observable<ProductOrder> {
    // A refusal is final only if the order has not moved on: status 400 with ILLEGAL_STATE still
    // leads to the lookup, as the order may have been handed over before.
    const isFinal = this.refusals.isRefusal(failure) && isRefused(failure) && !isOutdated(failure);
    if (isFinal) return throwError(() => failure);
    return this.orders.getOrder(orderId).pipe(
      // the order is signed, and the next screen finds out whether it has arrived, or sends it again
      catchError(() => of<ProductOrder>({ state: OrderState.PENDING })),
      switchMap((order) =>
        order.state === OrderState.ACKNOWLEDGED ? this.submitAgain(orderId, order) : of(order),
      ),
    );
  }

  /**
   * Tries once more and no further. The order was just seen as acknowledged, so here even
   * ILLEGAL_STATE with status 400 is thrown and not taken for success. A failure with a status
   * outside REFUSALS still lets the flow go on.
   */
  private submitAgain(orderId: string, order: ProductOrder): Observable<ProductOrder> {
    return this.orders
      .submitOrder(orderId)
      .pipe(catchError((failure: unknown) => (isRefused(failure) ? throwError(() => failure) : of(order))));
  }

  private refuse(barrier: LinkKey): void {
    if (barrier === LinkKey.PRP_TO_POP_FINANCIAL_BARRING) {
      this.analytics.logEvent(PlanMigrationEvent.TARIFFS_COMPARE_FINANCIAL_BARRING);
    }
    this.flow.fail(barrier);
  }

  /** Covers the screen during a call. Emits false if it fails, once that was explained. */
  private carryOut<T>(call: Observable<T>, wordingOf = (failure: unknown) => this.flow.wordingOf(failure)) {
    // Deferred, so the old message disappears and the spinner appears on subscription, not when
    // the call is put together. `finalize` hides the spinner after success, failure and
    // unsubscribing alike.
    return defer(() => {
      // a message about an earlier failure is out of date
      this.toaster.destroy();
      this.spinner.spinner = true;
      return call;
    }).pipe(
      catchError((failure: unknown) => {
        this.explain(failure, wordingOf);
        // Replaces the error, so subscribers need no error handler but must tell `false` from a
        // result.
        return of(false as const);
      }),
      finalize(() => (this.spinner.spinner = false)),
    );
  }

  private explain(failure: unknown, wordingOf: (failure: unknown) => string): void {
    const { errorKey } = readFailure(failure);
    // Must come before the check of the status: a wrong code can arrive with status 400, which
    // would otherwise fail the whole flow.
    if (errorKey === OrderErrorKey.ORDER_OTP_CHECK_FAILURE) return this.explainCode();
    if (errorKey === OrderErrorKey.PREPAY_BALANCE_NOT_FOUND) {
      // This only reports to the statistics; the failure still goes on to one of the messages
      // below.
      this.flow.tell(StatisticOperation.PRP_TO_POP_ACCOUNT_NUMBER_ERROR, {
        status: StatisticOperation.ERROR,
        uuid: 'Account Number',
      });
    }
    if (isRefused(failure)) return this.flow.fail(wordingOf(failure));
    // the same step can be tried again
    this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }

  private explainCode(): void {
    this.errors.show(this.wording.getWording(LinkKey.CHECKING_OTP_ERROR).link);
    this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_WRONG_OTP);
    // The step stays as it is; the limiter is told of each wrong code for this kind of signature.
    this.limiter.handleAttempt(KIND);
  }

  /**
   * Read anew for each order. Undefined makes `migrationBarrier` skip the age check.
   */
  private get allowedAge(): number | undefined {
    return readPrice(this.catalog.settings()[SettingKey.PRP_TO_POP_MIGRATION_ALLOWED_AGE]);
  }
}

function isRefused(failure: unknown): boolean {
  // Goes by the status alone, so an outdated order with status 400 is included; lookForSubmission
  // excludes it separately.
  return REFUSALS.includes(readFailure(failure).status);
}

/** The order has gone on meanwhile, so what was asked for may be done already. */
function isOutdated(failure: unknown): boolean {
  return readFailure(failure).errorKey === OrderErrorKey.ILLEGAL_STATE;
}
