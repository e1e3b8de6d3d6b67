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

/** Where the owner's number stands on its way to a contract. Each step is written down, to be found after days. */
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

  /** Null as long as nobody has begun. */
  readonly step = this.current.asReadonly();
  readonly data = this.known.asReadonly();
  /** The wording that tells why it does not go on. */
  readonly errorKey = this.reason.asReadonly();

  /** Whose number it is: answers may come when somebody else is signed in, or nobody. */
  private owner: string | null = null;

  constructor() {
    this.session.selectedAccount$.subscribe(() => {
      if (!this.isOwners) this.take({}, null);
    });
  }

  get isAfterSubmitStep(): boolean {
    return isAfterSubmitStep(this.step());
  }

  /** The plan that a contract is wanted with. */
  choose({ planId, planName, planCost }: MigrationFlowData): void {
    this.take({ planId, planName, planCost }, null);
  }

  /** Begins with nothing of an earlier attempt. */
  begin(): void {
    this.clear();
    this.setStep(PERSON_VERIFICATION);
  }

  /** Takes up what was left: the step is shown as if somebody had just got there. */
  restore(data: MigrationFlowData, step: PrpToPopMigrationStep): void {
    this.take(data, null);
    this.setStep(step);
    // the reminder of the first visit has come by now
    if (step === EMAIL || step === SIGNATURE) this.reminders.schedule(step);
  }

  setStep(step: PrpToPopMigrationStep, changes: MigrationFlowData = {}): void {
    if (!this.isOwners) return;
    // what the operator works on can be gone on with, whatever went wrong here
    const isOver = step === SUCCESS || (step === ERROR && !this.isAfterSubmitStep);
    this.known.update((data) => ({ ...data, ...changes }));
    this.current.set(step);
    if (isOver) this.clear();
    this.memory.saveStepInfo(step, this.known());
    if (step === PERSON_VERIFICATION || this.isAfterSubmitStep) this.reminders.schedule(step);
  }

  /** The contract is signed: from now on its order can only be seen to its end, also after a restart. */
  markSigned(): void {
    if (!this.isOwners) return this.memory.keepOrder(this.known(), this.owner);
    this.memory.saveStepInfo(CREATE_ACCOUNT_NUMBER, this.known());
    // nobody needs the person's papers any more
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

  /** The contract is paid for: the new plan is on its way. */
  finish(): void {
    // it belongs to an order that the memory forgets
    this.reminders.cancel();
    this.memory.finish(this.known());
    this.setStep(SUCCESS);
  }

  /** Somebody else says that it is paid for. Until the operator does, the way back to the payment is only put aside. */
  believe(data: MigrationFlowData): void {
    this.reminders.cancel();
    this.memory.finish(data);
    this.take(data, SUCCESS);
  }

  /** The operator has carried out the order, wherever its account was paid. */
  finishElsewhere(): void {
    this.reminders.cancel();
    const { info, isAfterSubmitStepResumptionInfo } = this.memory;
    if (info && isAfterSubmitStepResumptionInfo) this.memory.finish(info.flowData);
    this.clear();
  }

  /** The operator has ended the order: there is nothing left to wait or to pay for. */
  lose(wordingKey: string = LinkKey.PRP_TO_POP_MIGRATION_FAILED_INFO): void {
    this.forget();
    this.reason.set(wordingKey);
    this.current.set(ERROR);
  }

  /** Nothing is told of the order any more, either. */
  forget(): void {
    this.clear();
    this.memory.forgetOrder();
  }

  /** Nothing is left to go on with; what the operator works on goes its way. */
  clear(): void {
    this.reminders.cancel();
    this.memory.clear();
    this.contract.removeData(StorageKey.PROJECT_OF_CONTRACT);
    this.links.withdraw(VerificationFlow.PRP_TO_POP_MIGRATION).subscribe({ error: () => undefined });
  }

  /** The wording of a refusal: the operator's own for its key, else the one that fits. */
  wordingOf(failure: unknown): string {
    const { errorKey } = readFailure(failure);
    if (this.wording.hasOperatorWords(errorKey)) return errorKey;
    // ours for the key itself speak of other orders
    return (
      MIGRATION_REFUSALS.get(errorKey) ?? this.wording.choose([errorKey], LinkKey.PRP_TO_POP_ERROR_DEFAULT)
    );
  }

  /** Never fails, and nobody waits for it. */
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
