/*
 * Asks whether to continue an unfinished move to a contract. The step remembered from the move
 * decides the text, the icon, the buttons and the analytics events. Accepting checks the order and
 * then resumes the step; declining goes through `putAside`, which either forgets the move or keeps
 * it quietly in memory.
 */
import { Service, inject } from '@angular/core';
import { Observable, of, switchMap } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { MigrationFlowService } from '../../migration/services/migration-flow.service';
import { MigrationReminderService } from '../../migration/services/migration-reminder.service';
import { MigrationResumptionService } from '../../migration/services/migration-resumption.service';
import { VoiceType } from '../tables/voice';
import { VoiceQuestionService } from './voice-question.service';

const {
  NUBO_CREATE_ACCOUNT_END_NO,
  NUBO_CREATE_ACCOUNT_END_OK,
  NUBO_MODAL_CANCEL,
  NUBO_MODAL_CONTINUE,
  NUBO_REFILL_TOP_UP,
  NUBO_REFILL_TOP_UP_NO,
} = PlanMigrationEvent;

/**
 * The analytics events for the two answers at one step of the move.
 */
interface AnswerEvents {
  readonly accept: PlanMigrationEvent;
  readonly decline: PlanMigrationEvent;
}

const OTHER: AnswerEvents = { accept: NUBO_MODAL_CONTINUE, decline: NUBO_MODAL_CANCEL };
/**
 * Steps with events of their own; the rest fall back to `OTHER`. The key may be undefined because
 * the memory may hold no move, and that lookup falls back too.
 */
const events = new Map<PrpToPopMigrationStep | undefined, AnswerEvents>([
  [PrpToPopMigrationStep.REFILL, { accept: NUBO_REFILL_TOP_UP, decline: NUBO_REFILL_TOP_UP_NO }],
  [
    PrpToPopMigrationStep.CREATE_ACCOUNT_NUMBER,
    { accept: NUBO_CREATE_ACCOUNT_END_OK, decline: NUBO_CREATE_ACCOUNT_END_NO },
  ],
]);

/** Reminds the owner of a move to a contract that was begun but not finished. */
@Service()
export class MigrationVoiceService {
  private readonly analytics = inject(AnalyticsService);
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly questions = inject(VoiceQuestionService);
  private readonly reminders = inject(MigrationReminderService);
  private readonly resumption = inject(MigrationResumptionService);

  init(host: HTMLElement): Observable<unknown> {
    // Read once, so that the text, the buttons and the events belong to the same step even if the
    // memory changes while the question is open. At REFILL the subscriber sees the clock and "not
    // now"; at CREATE_ACCOUNT_NUMBER he sees the general text, although its events are special.
    const step = this.memory.info?.step;
    const isPaymentDue = step === PrpToPopMigrationStep.REFILL;
    const { accept, decline } = events.get(step) ?? OTHER;
    return this.questions.ask(host, {
      type: VoiceType.PRP_TO_POP_MIGRATION,
      icon: isPaymentDue ? 'clock_hi_light' : 'info_hi_light',
      wording: isPaymentDue ? LinkKey.PRP_TO_POP_NEED_TOP_UP_NUBO : LinkKey.PRP_TO_POP_MIGRATION_NUBO,
      accept: 'buttons.continue',
      decline: isPaymentDue ? 'buttons.not-now' : 'buttons.cancel',
      onAccept: () => {
        this.analytics.logEvent(accept);
        // The check emits whether it failed. True ends the answer here with nothing resumed; false
        // switches to the observable of the resumed step.
        return this.resumption
          .checkOrder()
          .pipe(switchMap((isFailed) => (isFailed ? of(undefined) : this.resumption.resumeStep())));
      },
      onDecline: () => {
        this.analytics.logEvent(decline);
        this.putAside();
      },
    });
  }

  /** Forgets the move, unless the operator is working on it: then it can be continued from the plans. */
  private putAside(): void {
    if (!this.memory.isAfterSubmitStepResumptionInfo) return this.flow.clear();
    // The move itself stays in memory. Its reminders stop, and `isReacted` records that the
    // subscriber has answered.
    this.reminders.cancel();
    this.memory.update({ isReacted: true });
  }
}
