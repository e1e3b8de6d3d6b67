/*
 * Decides what happens when someone wants to move to a contract, and stops at the first condition
 * that applies. An order already submitted is resumed, a barrier on signature attempts is
 * explained, and a balance of exactly zero leads to the offer of a top-up. Otherwise the plan goes
 * into the shared flow and the page of requirements opens. The first two checks run as soon as
 * `start` is called, while the decision on the balance needs a subscriber.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, map, switchMap, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { RefillService } from '../../core/account/refill.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { MigrationFlowData } from '../../core/tables/migration';
import { ModalRole } from '../../core/tables/modal-role';
import { SignatureKind } from '../../core/tables/one-time-password';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { OtpLimiterService } from '../../verification/services/otp-limiter.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationResumptionService } from './migration-resumption.service';

const SMALLEST_TOP_UP = 1;

/** Starts the move to a contract, or says why it is not possible now. */
@Service()
export class MigrationStartService {
  private readonly analytics = inject(AnalyticsService);
  private readonly balances = inject(BalanceService);
  private readonly flow = inject(MigrationFlowService);
  private readonly limiter = inject(OtpLimiterService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly navigation = inject(NavController);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refill = inject(RefillService);
  private readonly resumption = inject(MigrationResumptionService);
  private readonly wording = inject(WordingService);

  /** Opens the page that says what a contract needs. */
  start(plan: MigrationFlowData): Observable<unknown> {
    // the operator works on an order already, and a second one would replace it in the app
    if (this.memory.isAfterSubmitStepResumptionInfo) return this.resumption.resumeStep();
    // Checked before the balance is asked for, so a blocked person gets the explanation whatever
    // the balance is.
    if (this.limiter.isAttemptBarrier(SignatureKind.PRP_TO_POP_MIGRATION_SIGNATURE))
      return this.explainBarrier();
    return this.balances.getMoney().pipe(
      switchMap((balance) => {
        // a debt does not prevent a contract, but an empty balance does
        if (balance?.mma === 0) return this.offerTopUp();
        // With a missing balance `balance?.mma` is undefined, not 0, so it passes the check above
        // and ends here as an error of the stream. An `mma` of -5 passes both checks and goes on.
        if (!balance) throw new Error('The balance is not known');
        this.flow.choose(plan);
        // `of` emits the promise itself, so the stream completes without waiting for the
        // navigation to end.
        return of(this.navigation.navigateForward(Routes.connections.pages.whatUNeed.pages.migration.url));
      }),
    );
  }

  /**
   * The first event is logged at the call, the second one only when the modal emits its result.
   */
  private explainBarrier(): Observable<unknown> {
    this.analytics.logEvent(PlanMigrationEvent.MODAL_TARIFFS_MIGRATION_TIMEOUT);
    return this.limiter
      .initAttemptBarrierModal()
      .pipe(map(() => this.analytics.logEvent(PlanMigrationEvent.MODAL_TARIFFS_MIGRATION_TIMEOUT_OK)));
  }

  private offerTopUp(): Observable<unknown> {
    this.analytics.logEvent(PlanMigrationEvent.MODAL_TARIFFS_COMPARE_MIGRATION_ZERO);
    // The `link` of this wording holds the text of the description, not an address.
    const { name: title, link: description } = this.wording.getWording(
      LinkKey.PRP_TO_POP_MIGRATION_MAIN_BALANCE_IS_NULL,
    );
    const step = {
      icon: 'warning_hi_light',
      title,
      description,
      primaryBtn: 'buttons.top-up',
      secondaryBtn: 'buttons.e-sim-close-continue-pending',
    };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(
      map((result) => {
        // The drawer can be dismissed, so the result may be missing; that counts as "later", like
        // a press on the second button.
        const isWanted = result?.event === ModalRole.SUBMIT;
        const { MODAL_TARIFFS_MIGRATION_ZERO_LATER, MODAL_TARIFFS_MIGRATION_ZERO_OK } = PlanMigrationEvent;
        this.analytics.logEvent(
          isWanted ? MODAL_TARIFFS_MIGRATION_ZERO_OK : MODAL_TARIFFS_MIGRATION_ZERO_LATER,
        );
        // this drawer has to close before the next one opens
        if (isWanted) setTimeout(() => this.refill.setTopUpState({ cost: SMALLEST_TOP_UP }));
      }),
    );
  }
}
