import { Service, Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import {
  Observable,
  concat,
  defer,
  exhaustMap,
  filter,
  from,
  ignoreElements,
  map,
  of,
  startWith,
  switchMap,
  tap,
} from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { whileShown } from '../../core/common/while-shown';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { ModalRole } from '../../core/tables/modal-role';
import { VerificationFlow } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { DiiaRequestsService } from '../../verification/services/diia-requests.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationPaymentsService } from './migration-payments.service';
import { MigrationProgress, MigrationProgressService } from './migration-progress.service';

const { CREATE_ACCOUNT_NUMBER, PERSON_VERIFICATION, REFILL } = PrpToPopMigrationStep;

/** A card that asks the owner to go on. */
export interface MigrationCard {
  readonly title: string;
  readonly content: string;
  /** Translation key. */
  readonly buttonText: string;
  /** Other plans cannot be ordered before this contract is finished. */
  readonly isFirst: boolean;
}

/** Leads the owner back to an unfinished contract, and tells if it has failed. */
@Service()
export class MigrationResumptionService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly diia = inject(DiiaRequestsService);
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly navigation = inject(NavController);
  private readonly payments = inject(MigrationPaymentsService);
  private readonly progress = inject(MigrationProgressService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly wording = inject(WordingService);
  private readonly account = toSignal(this.session.selectedAccount$);

  /** The card that leads back to an order, until its account is paid for or the order has ended. */
  readonly card = computed<MigrationCard | null>(() => {
    this.memory.revision();
    this.account();
    if (!this.session.isParentSession) return null;
    const { info, isAfterSubmitStepResumptionInfo } = this.memory;
    if (!isAfterSubmitStepResumptionInfo) return null;
    const isPaymentDue = info?.step === REFILL;
    const { name: title, link: content } = this.wording.getWording(
      isPaymentDue ? LinkKey.PRP_TO_POP_NEED_TOP_UP_INFO : LinkKey.PRP_TO_POP_NEED_CONTINUE_INFO,
    );
    const buttonText = isPaymentDue ? 'buttons.top-up-account' : 'buttons.continue';
    return { title, content, buttonText, isFirst: this.memory.isWaitedFor };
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

  /** The message about the new plan that shows beside the plans; empty if there is none. */
  getNotificationText(currentPlan: string | undefined): string {
    const key = this.memory.getNotificationKey(currentPlan);
    return key ? this.wording.getWording(key).link : '';
  }

  /** Like `getNotificationText`, kept up to date while a page is open. */
  followNotification(currentPlan: Signal<{ readonly id?: string } | null>): Signal<string> {
    const text = signal('');
    effect(() => {
      this.memory.revision();
      // until the plan has loaded, the last known one counts, so that nothing moves when it comes
      const id = currentPlan()?.id ?? this.session.getTariffPlan();
      untracked(() => text.set(id ? this.getNotificationText(id) : ''));
    });
    return text.asReadonly();
  }

  /** Other plans have to wait: the operator works on a contract, or its plan is on its way. */
  isPlanAwaited(currentPlan: string | undefined): boolean {
    const isWaitedFor = this.session.isParentSession && this.memory.isWaitedFor;
    return isWaitedFor || !!this.getNotificationText(currentPlan);
  }

  handleAcceptNotifyCard(): void {
    const isPaymentDue = this.memory.info?.step === REFILL;
    const { TARIFFS_COMPARE_MIGRATION_END_OK, TARIFFS_COMPARE_MIGRATION_TOP_UP_OK } = PlanMigrationEvent;
    this.analytics.logEvent(
      isPaymentDue ? TARIFFS_COMPARE_MIGRATION_TOP_UP_OK : TARIFFS_COMPARE_MIGRATION_END_OK,
    );
    this.resumeStep().subscribe();
  }

  /**
   * Opens the contract at its present step. An order that was handed over before a restart is not sent again.
   */
  resumeStep(): Observable<unknown> {
    const { info } = this.memory;
    // the contract has ended meanwhile, and the page of the plans tells how
    if (!info) return from(this.navigation.navigateForward(Routes.main.pages.plans.url));
    const { flowData, step } = info;
    const isKnown = this.memory.isAfterSubmitStepResumptionInfo;
    const progress$ = isKnown ? of(MigrationProgress.RUNNING) : this.progress.ask(flowData.orderId);
    // the steps depend on the operator's settings
    return this.catalog.whenLoaded().pipe(
      switchMap(() => progress$),
      map((progress) => {
        const isSubmitted = progress === MigrationProgress.RUNNING;
        this.flow.restore(
          flowData,
          isSubmitted ? this.stepAfterSubmission(step, flowData.accountNumber) : this.stepBefore(step),
        );
        void this.navigation.navigateForward(Routes.connections.pages.prpToPopMigration.url);
      }),
    );
  }

  /** Keeps the page up to date while it is shown, as the account may have been paid elsewhere. */
  followOrder(): void {
    whileShown(() =>
      this.shared.getAppState().pipe(
        filter(({ isActive }) => isActive),
        startWith(null),
        exhaustMap(() => this.checkOrder()),
      ),
    ).subscribe();
  }

  /** Forgets an order that has ended. True if it has failed, which the subscriber was told. */
  checkOrder(): Observable<boolean> {
    return defer(() => {
      this.memory.lookAgain();
      const id = this.memory.submittedOrderId;
      if (!id || !this.session.isParentSession) return of(false);
      return concat(this.payments.look().pipe(ignoreElements()), this.progress.ask(id)).pipe(
        switchMap((progress) => {
          if (progress === MigrationProgress.DONE) this.flow.finishElsewhere();
          if (progress !== MigrationProgress.FAILED) return of(false);
          this.flow.forget();
          return this.tellOfFailure();
        }),
      );
    });
  }

  /**
   * Asks which account to top up. True for the present one; for the contract's account its page opens here.
   */
  chooseTopUp(): Observable<boolean> {
    return this.isInProgressTopUpWarning().pipe(
      switchMap((isWarned) => (isWarned ? this.initTopUpWarningModal() : of(ModalRole.CANCEL))),
      tap((choice) => choice === ModalRole.SUBMIT && this.resumeStep().subscribe()),
      map((choice) => choice === ModalRole.CANCEL),
    );
  }

  /** Whether the operator works on the order, and the contract's account has to be paid. */
  private isInProgressTopUpWarning(): Observable<boolean> {
    const { info } = this.memory;
    if (!this.session.isParentSession || !this.memory.isAfterSubmitStepResumptionInfo) return of(false);
    return this.progress
      .ask(info?.flowData.orderId)
      .pipe(map((progress) => progress === MigrationProgress.RUNNING));
  }

  private initTopUpWarningModal(): Observable<unknown> {
    // the question is about to open, and has no spinner
    this.refill.isOpening.set(false);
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

  /** Without an open request to Diia, the person has to be verified again first. */
  private stepBefore(step: PrpToPopMigrationStep): PrpToPopMigrationStep {
    return this.diia.idOf(VerificationFlow.PRP_TO_POP_MIGRATION) ? step : PERSON_VERIFICATION;
  }

  private tellOfFailure(): Observable<boolean> {
    const { name: title, link: description } = this.wording.getWording(
      LinkKey.PRP_TO_POP_MIGRATION_FAILED_INFO,
    );
    const step = { icon: 'warning_hi_light', title, description, secondaryBtn: 'buttons.ok' };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(map(() => true));
  }
}
