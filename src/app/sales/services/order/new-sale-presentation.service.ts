import { Service, computed, inject, signal } from '@angular/core';
import { Observable, catchError, map, of, switchMap, tap, throwError } from 'rxjs';
import { PersonalAccountService } from '../../../core/account/personal-account.service';
import { afterDone } from '../../../core/common/after-done';
import { readFailure } from '../../../core/common/failure-reader';
import { OtpRecord } from '../../../core/session/mw-token';
import { CatalogService } from '../../../core/settings/catalog.service';
import { PaymentSchema } from '../../../core/tables/customer';
import { OrderErrorKey } from '../../../core/tables/order-error-key';
import { ConnectionInitializer, OrderCharacteristic, ProductOrder } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';
import { EventParams } from '../../../device/analytics/analytics.service';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { BankIdConfig, BankIdProcessType } from '../../../verification/tables/bank-id';
import { PersonDocumentView } from '../../../verification/tables/person';
import { NEW_SALE_VERIFICATION_WORDINGS } from '../../../verification/tables/verification-wordings';
import { AvailableNumber } from '../../tables/available-number';
import { NewSaleTraceStep } from '../../tables/new-sale-trace-step';
import { NewSaleInitializerService } from '../begin/new-sale-initializer.service';
import { ConnectionPlan } from '../choose/connections.service';
import { NumberSalePresentationService } from '../choose/number-sale-presentation.service';
import { NewSaleEndService } from '../finish/new-sale-end.service';
import { NewSalePaymentService } from '../pay/new-sale-payment.service';
import { NewSaleApiService, UnfinishedESimOrderError } from './new-sale-api.service';
import { NewSaleEventsService } from './new-sale-events.service';
import { NewSaleModalService } from './new-sale-modal.service';
import { NewSaleNotificationService } from './new-sale-notification.service';
import { NewSaleOrderService } from './new-sale-order.service';
import { NewSaleQuestionsService } from './new-sale-questions.service';
import { NewSaleStatisticService } from './new-sale-statistic.service';
import { NewSaleStoreService } from './new-sale-store.service';
import { NewSaleProgress, newSaleDetailOf, newSaleViewOf } from './new-sale-view';
import { orderValues } from './order-values';
import { personOf } from './person-of-order';

/** Refusals that end the sale, as this person or buyer cannot get the number at all. */
const FATAL_KEYS: readonly string[] = [
  OrderErrorKey.NOT_ALLOWED_AGE,
  OrderErrorKey.ILLEGAL_STATE,
  OrderErrorKey.ID_CARD_NOT_FOUND,
  OrderErrorKey.DOCUMENT_NOT_VALID,
  OrderErrorKey.BLOCKING_SERVICE_EXIST,
  OrderErrorKey.FINANCE_BLOCKING_SERVICE_EXIST,
  OrderErrorKey.NOT_ACCOUNT_OWNER,
];

/**
 * The sale of a new number, as its pages and steps see it: they read how far the order has come from `order` and
 * `values`, and take each step with one of the operations. Those run behind the cover spinner and tell of their failures
 * themselves; what follows from a step shows in the signals.
 */
@Service()
export class NewSalePresentationService {
  private readonly accounts = inject(PersonalAccountService);
  private readonly api = inject(NewSaleApiService);
  private readonly buyer = inject(NewSaleInitializerService);
  private readonly catalog = inject(CatalogService);
  private readonly end = inject(NewSaleEndService);
  private readonly events = inject(NewSaleEventsService);
  private readonly modals = inject(NewSaleModalService);
  private readonly numbers = inject(NumberSalePresentationService);
  private readonly orders = inject(NewSaleOrderService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly questions = inject(NewSaleQuestionsService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly statistic = inject(NewSaleStatisticService);
  private readonly store = inject(NewSaleStoreService);

  readonly order = this.store.order;
  readonly typedEmail = this.store.typedEmail;
  /** The values of the order, by name. */
  readonly values = this.store.values;
  /** The verified person; null until the middleware has added the data. */
  readonly person = computed<PersonDocumentView | null>(() => personOf(this.values()));
  /** The step of the sale, and the detail in it, with which the buyer goes on. */
  readonly view = computed(() => newSaleViewOf(this.progress()));
  readonly detail = computed(() => newSaleDetailOf(this.progress()));
  /** The translation key of the page's title. */
  readonly pageTitle = signal('');

  private readonly progress = computed<NewSaleProgress>(() => ({
    order: this.order(),
    values: this.values(),
    planSchema: this.planSchema,
    phoneNumber: this.store.phoneNumber,
    // who has paid, or may have, must have seen the price
    isPriceSeen: this.store.isPriceSeen || this.payment.isOpen(),
  }));

  get initializer(): ConnectionInitializer {
    return this.buyer.initializer;
  }

  get isParentTokenExist(): boolean {
    return this.buyer.isParentTokenExist;
  }

  get planSchema(): PaymentSchema | null {
    return this.store.planSchema;
  }

  /** The chosen number. */
  get phoneNumber(): string {
    return this.store.phoneNumber;
  }

  get isESimFlow(): boolean {
    return this.store.isESimFlow;
  }

  /** The price of the connection in hryvnias. */
  get total(): number {
    return this.store.total;
  }

  set total(hryvnias: number) {
    this.store.total = hryvnias;
  }

  get isBankIdVerificationAvailable(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.NEW_SALE_IS_BANK_ID_ENABLED);
  }

  get bankIdConfig(): BankIdConfig {
    const { initializer, store } = this;
    return { initializer, userId: store.externalId, processType: BankIdProcessType.NEW_SALE };
  }

  readonly personVerificationWordings = NEW_SALE_VERIFICATION_WORDINGS;

  /** Loads the order; null if there is none any more. */
  getOrder(): Observable<ProductOrder | null> {
    return this.orders.getOrder();
  }

  createOrderBySim(serial: string): Observable<ProductOrder> {
    return this.api.createOrderBySim(serial).pipe(this.statistic.traced(NewSaleTraceStep.CREATE_ORDER));
  }

  /** Creates the order. Null if this phone has an order that cannot be continued, which was explained. */
  createOrderByESim(code: string): Observable<ProductOrder | null> {
    return this.api.createOrderByESim(code).pipe(
      tap(() => {
        this.store.isESimFlow = true;
        this.logEvent(NewSaleEvent.CREATE_ORDER);
      }),
      this.statistic.traced(NewSaleTraceStep.CREATE_ORDER_ESIM),
      catchError((failure: unknown) =>
        failure instanceof UnfinishedESimOrderError
          ? this.questions.endExpired().pipe(map(() => null))
          : throwError(() => failure),
      ),
    );
  }

  /** Sends a code to the e-mail address. */
  generateOtp(email: string): Observable<OtpRecord> {
    return this.api.generateOtp(email);
  }

  /** Orders the number. If the operator refuses it, another one has to be chosen. */
  updateOrderByNumber(number: Pick<AvailableNumber, 'id'>): Observable<ProductOrder> {
    return this.api.updateOrderByNumber(number).pipe(
      this.statistic.traced(NewSaleTraceStep.UPDATE_ORDER_PHONE),
      catchError((failure: unknown) => {
        const isTaken = readFailure(failure).status === 400;
        const choice$ = isTaken ? this.numbers.refuse(number) : of(null);
        return choice$.pipe(switchMap(() => this.orders.leaveIfOver(failure)));
      }),
    );
  }

  /** Adds the person who has proved his identity with this request. */
  updateOrderByRequestId(requestId: string, isBankId = false): Observable<ProductOrder> {
    const { BANK_ID_REQUEST_ID, DIIA_REQUEST_ID } = OrderCharacteristic;
    const { UPDATE_ORDER_BANK_ID, UPDATE_ORDER_DIIA } = NewSaleTraceStep;
    return this.api.updateOrderByRequestId(requestId, isBankId ? BANK_ID_REQUEST_ID : DIIA_REQUEST_ID).pipe(
      this.statistic.traced(isBankId ? UPDATE_ORDER_BANK_ID : UPDATE_ORDER_DIIA),
      catchError((failure: unknown) => this.endImpossible(failure)),
    );
  }

  updateOrderByPlan(plan: ConnectionPlan): Observable<ProductOrder> {
    const { UPDATE_ORDER_PLAN, UPDATE_ORDER_NOT_OWNER } = NewSaleTraceStep;
    return this.api.updateOrderByPlan(plan).pipe(
      switchMap((order) => this.checkAccount(order)),
      this.statistic.traced(UPDATE_ORDER_PLAN, UPDATE_ORDER_NOT_OWNER),
      catchError((failure: unknown) => this.endImpossible(failure)),
    );
  }

  updateOrderByEmail(email: string): Observable<ProductOrder> {
    return this.api.updateOrderByEmail(email).pipe(
      this.statistic.traced(NewSaleTraceStep.UPDATE_ORDER_EMAIL),
      catchError((failure: unknown) => this.orders.leaveIfOver(failure)),
    );
  }

  /** Signs the contract with a picture, given as a data address. */
  uploadSign(dataUrl: string): Observable<ProductOrder> {
    return this.api.uploadSign(dataUrl).pipe(
      this.statistic.traced(NewSaleTraceStep.UPDATE_ORDER_SIGN),
      afterDone(() =>
        this.reminders.replaceNotification(this.store.externalId, SettingKey.NEW_SALE_PUSH_ACCOUNT_DELAY),
      ),
      catchError((failure: unknown) => this.orders.leaveIfOver(failure)),
    );
  }

  /** Asks whether to give up the sale. True once that is done, and the buyer is led away. */
  handleCloseModal(): Observable<true | null> {
    return this.questions.handleCloseModal();
  }

  /** Asks whether to choose another plan. After `ModalRole.SUBMIT` the old choice is removed. */
  handleChangePlanModal() {
    return this.questions.handleChangePlanModal();
  }

  logEvent(name: string, params?: EventParams): void {
    this.events.log(name, params);
  }

  /** Refuses the order if its account does not belong to the owner. */
  private checkAccount(order: ProductOrder): Observable<ProductOrder> {
    const isForAccount =
      this.initializer === ConnectionInitializer.NEW_SALE_PA && this.planSchema === PaymentSchema.POP;
    if (!isForAccount) return of(order);
    const account = orderValues(order)[OrderCharacteristic.ACCOUNT_NUMBER];
    return this.accounts.getKnownAccounts().pipe(
      map((accounts) => accounts.some(({ id }) => id === account)),
      // if the accounts cannot be loaded, the order goes on
      catchError(() => of(true)),
      switchMap((isOwn) => (isOwn ? of(order) : this.refuseAccount())),
    );
  }

  private refuseAccount(): Observable<never> {
    const failure = { status: 400, error: JSON.stringify({ error: OrderErrorKey.NOT_ACCOUNT_OWNER }) };
    this.logEvent(NewSaleEvent.OTHER_USER);
    return this.modals
      .handleWarningModal(failure)
      .pipe(tap({ error: () => this.logEvent(NewSaleEvent.OTHER_USER_OK) }));
  }

  private endImpossible(failure: unknown): Observable<never> {
    const isFatal = FATAL_KEYS.includes(readFailure(failure).errorKey);
    if (!isFatal) return this.orders.leaveIfOver(failure);
    return this.end.rejectAndLeave().pipe(switchMap(() => throwError(() => failure)));
  }
}
