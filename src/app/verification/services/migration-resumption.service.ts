import { Service, Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, defer, map, of, switchMap, tap, timeout } from 'rxjs';
import { split } from '../../core/common/lists';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { OrderState, VerificationFlow } from '../../sales/tables/product-order';
import { PrpToPopMigrationStep } from '../tables/migration';
import { DiiaRequestsService } from './diia-requests.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationMemoryService } from './migration-memory.service';
import { MigrationOrderService } from './migration-order.service';

const { CREATE_ACCOUNT_NUMBER, PERSON_VERIFICATION, REFILL } = PrpToPopMigrationStep;
const FAILED: readonly string[] = [OrderState.REJECTED, OrderState.CANCELED, OrderState.FAILED];
const NOT_RUNNING: readonly string[] = [...FAILED, OrderState.ACKNOWLEDGED, OrderState.COMPLETED];

/** Nobody who has tapped waits longer for the order. */
const PATIENCE = 5000;

/** A card that asks the owner to go on. */
export interface MigrationCard {
  readonly title: string;
  readonly content: string;
  /** Translation key. */
  readonly buttonText: string;
}

/** Brings the owner back to a contract that was left on the way, and tells when nothing came of it. */
@Service()
export class MigrationResumptionService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly diia = inject(DiiaRequestsService);
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly navigation = inject(NavController);
  private readonly orders = inject(MigrationOrderService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);
  private readonly account = toSignal(this.session.selectedAccount$);

  /** Null when there is nothing to go on with, or the time for it is over. */
  readonly card = computed<MigrationCard | null>(() => {
    this.memory.revision();
    this.account();
    if (!this.session.isParentSession || !this.memory.isNotifyCardValid) return null;
    const { info, isAfterSubmitStepResumptionInfo } = this.memory;
    if (!isAfterSubmitStepResumptionInfo) return null;
    const isPaymentDue = info?.step === REFILL;
    const { name: title, link: content } = this.wording.getWording(
      isPaymentDue ? LinkKey.PRP_TO_POP_NEED_TOP_UP_INFO : LinkKey.PRP_TO_POP_NEED_CONTINUE_INFO,
    );
    return { title, content, buttonText: isPaymentDue ? 'buttons.top-up-account' : 'buttons.continue' };
  });

  constructor() {
    effect(() => {
      if (!this.card()) return;
      const { TARIFFS_COMPARE_MIGRATION_END, TARIFFS_COMPARE_MIGRATION_TOP_UP } = PlanMigrationEvent;
      const isPaymentDue = this.memory.info?.step === REFILL;
      this.analytics.logEvent(
        isPaymentDue ? TARIFFS_COMPARE_MIGRATION_TOP_UP : TARIFFS_COMPARE_MIGRATION_END,
      );
    });
  }

  /** What is told beside the plans while the new one is on its way; empty for nothing. */
  getNotificationText(currentPlan: string | undefined): string {
    const key = this.memory.getNotificationKey(currentPlan);
    return key ? this.wording.getWording(key).link : '';
  }

  /** The same for as long as a page is open, also when it comes to light again. */
  followNotification(currentPlan: Signal<{ readonly id?: string } | null>): Signal<string> {
    const text = signal('');
    effect(() => {
      this.memory.revision();
      const plan = currentPlan();
      untracked(() => text.set(plan?.id ? this.getNotificationText(plan.id) : ''));
    });
    return text.asReadonly();
  }

  handleAcceptNotifyCard(): void {
    const isPaymentDue = this.memory.info?.step === REFILL;
    const { TARIFFS_COMPARE_MIGRATION_END_OK, TARIFFS_COMPARE_MIGRATION_TOP_UP_OK } = PlanMigrationEvent;
    this.analytics.logEvent(
      isPaymentDue ? TARIFFS_COMPARE_MIGRATION_TOP_UP_OK : TARIFFS_COMPARE_MIGRATION_END_OK,
    );
    this.resumeStep().subscribe();
  }

  /** Goes on where the order stands: what was submitted before the app was closed is not submitted again. */
  resumeStep(): Observable<unknown> {
    const { info } = this.memory;
    if (!info) return of(null);
    const { flowData, step } = info;
    const isKnown = this.memory.isAfterSubmitStepResumptionInfo;
    return (isKnown ? of('') : this.getOrderState(flowData.orderId)).pipe(
      map((state) => {
        const isSubmitted = isKnown || this.isRunning(state);
        this.flow.restore(
          flowData,
          isSubmitted ? this.stepAfterSubmission(step, flowData.accountNumber) : this.stepBefore(step),
        );
        void this.navigation.navigateForward(Routes.connections.pages.prpToPopMigration.url);
      }),
    );
  }

  /** The same, after nobody went on with it in time. */
  checkOrder(): Observable<boolean> {
    return defer(() => {
      if (this.memory.hasNotifyCard && !this.memory.isNotifyCardValid) this.flow.clear();
      return this.checkOrderFailedFlow();
    });
  }

  /** Tells of an order that has failed, and forgets it. True when it has. */
  checkOrderFailedFlow(): Observable<boolean> {
    return defer(() => {
      const id = this.memory.submittedOrderId;
      if (!id || !this.session.isParentSession) return of(false);
      return this.getOrderState(id).pipe(
        switchMap((state) => {
          if (!this.isFailed(state)) return of(false);
          this.flow.clear();
          this.memory.forgetOrder();
          return this.tellOfFailure();
        }),
      );
    });
  }

  /** True when the owner wants to top up the present account; the way to the new one is opened here. */
  chooseTopUp(): Observable<boolean> {
    return this.isInProgressTopUpWarning().pipe(
      switchMap((isWarned) => (isWarned ? this.initTopUpWarningModal() : of(ModalRole.CANCEL))),
      tap((choice) => choice === ModalRole.SUBMIT && this.resumeStep().subscribe()),
      map((choice) => choice === ModalRole.CANCEL),
    );
  }

  /** The operator works on the order, and the account of the contract waits to be paid. */
  private isInProgressTopUpWarning(): Observable<boolean> {
    const { info } = this.memory;
    if (!this.session.isParentSession || !this.memory.isAfterSubmitStepResumptionInfo) return of(false);
    return this.getOrderState(info?.flowData.orderId).pipe(map((state) => this.isRunning(state)));
  }

  private initTopUpWarningModal(): Observable<unknown> {
    const { name: title, link: description } = this.wording.getWording(
      LinkKey.PRP_TO_POP_MIGRATION_IN_PROGRESS_TOP_UP_MODAL,
    );
    const step = {
      icon: 'info_hi_light',
      title,
      description,
      primaryBtn: 'buttons.top-up-new-contract-account',
      secondaryBtn: 'buttons.top-up-current-account',
    };
    return this.questions
      .ask({ confirmationProperties: [step], isDismissible: true })
      .pipe(map((result) => result?.event));
  }

  private stepAfterSubmission(step: PrpToPopMigrationStep, accountNumber?: string): PrpToPopMigrationStep {
    return step === REFILL || accountNumber ? REFILL : CREATE_ACCOUNT_NUMBER;
  }

  /** A person is verified for as long as the request to Diia lives; later it begins with that. */
  private stepBefore(step: PrpToPopMigrationStep): PrpToPopMigrationStep {
    return this.diia.idOf(VerificationFlow.PRP_TO_POP_MIGRATION) ? step : PERSON_VERIFICATION;
  }

  private getOrderState(id: string | undefined): Observable<string> {
    if (!id) return of('');
    return this.orders.getOrder(id).pipe(
      timeout(PATIENCE),
      map(({ state = '' }) => state),
      catchError(() => of('')),
    );
  }

  private isFailed(state: string): boolean {
    const listed = this.states(SettingKey.PRP_TO_POP_MIGRATION_ORDER_STATE_FINAL);
    return (listed.length ? listed : FAILED).includes(state);
  }

  private isRunning(state: string): boolean {
    const listed = this.states(SettingKey.PRP_TO_POP_MIGRATION_ORDER_STATE_PROGRESS);
    return listed.length ? listed.includes(state) : !!state && !NOT_RUNNING.includes(state);
  }

  private states(key: SettingKey): string[] {
    return split(String(this.catalog.settings()[key] ?? ''));
  }

  private tellOfFailure(): Observable<boolean> {
    const { name: title, link: description } = this.wording.getWording(
      LinkKey.PRP_TO_POP_MIGRATION_FAILED_INFO,
    );
    const step = { icon: 'warning_hi_light', title, description, secondaryBtn: 'buttons.ok' };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(map(() => true));
  }
}
