import { Service, inject, signal } from '@angular/core';
import { MigrationMemoryService, isAfterSubmitStep } from '../../core/account/migration-memory.service';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ChannelId } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MIGRATION_REFUSALS, MigrationFlowData, PrpToPopMigrationStep } from '../../core/tables/migration';
import { VerificationFlow } from '../../core/tables/product-order';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { DiiaLinkService } from '../../verification/services/diia-link.service';
import { MigrationReminderService } from './migration-reminder.service';
import { ProjectOfContractService } from './project-of-contract.service';

const { CREATE_ACCOUNT_NUMBER, EMAIL, ERROR, PERSON_VERIFICATION, SIGNATURE, SUCCESS } =
  PrpToPopMigrationStep;

/**
 * The step that the owner's number has reached on its way to a contract. It is stored, to go on with it days
 * later.
 */
@Service()
export class MigrationFlowService {
  private readonly analytics = inject(AnalyticsService);
  private readonly contract = inject(ProjectOfContractService);
  private readonly links = inject(DiiaLinkService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly reminders = inject(MigrationReminderService);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly wording = inject(WordingService);

  private readonly current = signal<PrpToPopMigrationStep | null>(null);
  private readonly known = signal<MigrationFlowData>({});
  private readonly reason = signal<string>(LinkKey.PRP_TO_POP_ERROR_DEFAULT);

  /** Null until a contract is begun. */
  readonly step = this.current.asReadonly();
  readonly data = this.known.asReadonly();
  /** The key of the text that says why the contract cannot be made. */
  readonly errorKey = this.reason.asReadonly();

  /** The owner of the number, as answers can come after somebody else has signed in. */
  private owner: string | null = null;

  constructor() {
    this.session.selectedAccount$.subscribe(() => {
      if (!this.isOwners) this.take({}, null);
    });
  }

  get isAfterSubmitStep(): boolean {
    return isAfterSubmitStep(this.step());
  }

  /** Stores the plan that was chosen for the contract. */
  choose({ planId, planName, planCost }: MigrationFlowData): void {
    this.take({ planId, planName, planCost }, null);
  }

  /** Begins a new contract, without any data of an earlier one. */
  begin(): void {
    this.clear();
    this.setStep(PERSON_VERIFICATION);
  }

  /** Goes on with a stored contract at this step. */
  restore(data: MigrationFlowData, step: PrpToPopMigrationStep): void {
    this.take(data, null);
    this.setStep(step);
    // the reminder from the first visit was shown already, so a new one is set
    if (step === EMAIL || step === SIGNATURE) this.reminders.schedule(step);
  }

  setStep(step: PrpToPopMigrationStep, changes: MigrationFlowData = {}): void {
    if (!this.isOwners) return;
    // an order that was handed over can be opened again, even after an error
    const isOver = step === SUCCESS || (step === ERROR && !this.isAfterSubmitStep);
    this.known.update((data) => ({ ...data, ...changes }));
    this.current.set(step);
    if (isOver) this.clear();
    this.memory.saveStepInfo(step, this.known());
    if (step === PERSON_VERIFICATION || this.isAfterSubmitStep) this.reminders.schedule(step);
  }

  /**
   * Called when the contract is signed. From now on the order can only be completed, also after a restart.
   */
  markSigned(): void {
    if (!this.isOwners) return this.memory.keepOrder(this.known(), this.owner);
    this.memory.saveStepInfo(CREATE_ACCOUNT_NUMBER, this.known());
    // the data of the person are not needed any more
    this.contract.removeData(StorageKey.PROJECT_OF_CONTRACT);
  }

  fail(wordingKey: string): void {
    this.reason.set(wordingKey);
    if (wordingKey === LinkKey.PERSONAL_REQUEST_CONFIRM_OTP_ERROR) {
      this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_OTP_LIMIT);
    }
    if (wordingKey === LinkKey.OTP_WRONG_RETURN_LATER) {
      this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_OTP_LATER);
    }
    this.setStep(ERROR);
  }

  /** Called when the contract is paid for, and the new plan will come. */
  finish(): void {
    // cancelled first, as the next line forgets the order that the reminder belongs to
    this.reminders.cancel();
    this.memory.finish(this.known());
    this.setStep(SUCCESS);
  }

  /**
   * Called when a link says that the contract is paid for. If the operator does not confirm it, the app asks
   * for the payment again.
   */
  believe(data: MigrationFlowData): void {
    this.reminders.cancel();
    this.memory.finish(data);
    this.take(data, SUCCESS);
  }

  /** Called when the operator has carried out the order, however its account was paid. */
  finishElsewhere(): void {
    this.reminders.cancel();
    const { info, isAfterSubmitStepResumptionInfo } = this.memory;
    if (info && isAfterSubmitStepResumptionInfo) this.memory.finish(info.flowData);
    this.clear();
  }

  /** Called when the order has failed, so that there is nothing left to wait or pay for. */
  lose(wordingKey: string = LinkKey.PRP_TO_POP_MIGRATION_FAILED_INFO): void {
    this.forget();
    this.reason.set(wordingKey);
    this.current.set(ERROR);
  }

  /** Removes the contract and all messages about its order. */
  forget(): void {
    this.clear();
    this.memory.forgetOrder();
  }

  /** Removes the stored contract. An order that was handed over goes on at the operator's. */
  clear(): void {
    this.reminders.cancel();
    this.memory.clear();
    this.contract.removeData(StorageKey.PROJECT_OF_CONTRACT);
    this.links.withdraw(VerificationFlow.PRP_TO_POP_MIGRATION).subscribe({ error: () => undefined });
  }

  /** The key of the text for a refusal: the operator's own text if there is one, else the app's. */
  wordingOf(failure: unknown): string {
    const { errorKey } = readFailure(failure);
    if (this.wording.hasOperatorWords(errorKey)) return errorKey;
    // the app's texts for these keys are about other kinds of orders
    return (
      MIGRATION_REFUSALS.get(errorKey) ?? this.wording.choose([errorKey], LinkKey.PRP_TO_POP_ERROR_DEFAULT)
    );
  }

  /** Reports to the statistic. Never fails, and nobody waits for it. */
  tell(operationId: StatisticOperation, details: StatisticRecord = {}): void {
    const record = {
      operationId,
      status: StatisticOperation.SUCCESS,
      imei: Environment.version,
      pageId: ChannelId.CHANNEL_ID,
      serviceCode: this.known().planId,
      ...details,
    };
    this.statistic.set([record]).subscribe();
  }

  private take(data: MigrationFlowData, step: PrpToPopMigrationStep | null): void {
    this.owner = this.session.getParentSession();
    this.known.set(data);
    this.current.set(step);
  }

  private get isOwners(): boolean {
    return this.owner === this.session.getParentSession();
  }
}
