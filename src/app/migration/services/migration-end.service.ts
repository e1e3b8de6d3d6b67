import { Service, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { Observable, filter, map, of } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { ModalRole } from '../../core/tables/modal-role';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { MigrationFlowService } from './migration-flow.service';

const { CREATE_ACCOUNT_NUMBER, ERROR, REFILL, SUCCESS } = PrpToPopMigrationStep;
/** Steps that can be left without a question: nothing is begun, or all is over. */
const ENDS: readonly (PrpToPopMigrationStep | null)[] = [null, ERROR, SUCCESS];
/** Errors after which the list of plans is no help, as the person cannot have a contract. */
const FINAL_ERRORS: readonly string[] = [
  LinkKey.PRP_TO_POP_FINANCIAL_BARRING,
  LinkKey.PRP_TO_POP_MIGRATION_ALLOWED_AGE_ERROR,
];

/**
 * The ways to leave the page of a contract. An order that was handed over goes on, and can be opened again.
 */
@Service()
export class MigrationEndService {
  private readonly analytics = inject(AnalyticsService);
  private readonly flow = inject(MigrationFlowService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly navigation = inject(NavController);
  private readonly questions = inject(QuestionDrawerService);
  private readonly wording = inject(WordingService);
  private readonly step$ = toObservable(this.flow.step);

  /** Leaves the page, and asks first if something would be lost. */
  handleClose(): void {
    this.isSure().subscribe((isSure) => {
      if (!isSure) return;
      // kept if the last visit's data were not shown yet, or if the operator works on the order
      const isKept = ENDS.includes(this.flow.step()) || this.memory.isAfterSubmitStepResumptionInfo;
      this.leave();
      if (!isKept) this.flow.clear();
    });
  }

  leave(): void {
    const isOver = this.flow.step() === ERROR && FINAL_ERRORS.includes(this.flow.errorKey());
    const { plans, products } = Routes.main.pages;
    void this.navigation.navigateRoot((isOver ? products : plans).url, { animationDirection: 'back' });
  }

  private isSure(): Observable<boolean> {
    if (ENDS.includes(this.flow.step())) return of(true);
    switch (this.flow.step()) {
      case REFILL:
        return this.askAboutPayment();
      case CREATE_ACCOUNT_NUMBER:
        return this.ask(
          LinkKey.PERSON_CONFIRM_CANCEL_CREATE_ACCOUNT_MIGRATION,
          'buttons.come-back-later',
          'buttons.continue-connection',
        );
      default:
        return this.ask(LinkKey.PERSON_CONFIRM_CANCEL_MIGRATION, 'buttons.yes', 'buttons.no');
    }
  }

  private ask(key: LinkKey, primaryBtn: string, secondaryBtn: string): Observable<boolean> {
    return this.show(key, primaryBtn, secondaryBtn).pipe(
      map((event) => {
        const isSure = event === ModalRole.SUBMIT;
        const { MODAL_INTERRUPT_NO, MODAL_INTERRUPT_OK } = PlanMigrationEvent;
        this.analytics.logEvent(isSure ? MODAL_INTERRUPT_OK : MODAL_INTERRUPT_NO);
        return isSure;
      }),
    );
  }

  private askAboutPayment(): Observable<boolean> {
    this.analytics.logEvent(PlanMigrationEvent.MODAL_TARIFF_TOP_UP);
    const key = LinkKey.PERSON_CONFIRM_CANCEL_REFILL_MIGRATION;
    return this.show(key, 'buttons.continue', 'buttons.top-up-later').pipe(
      map((event) => {
        this.analytics.logEvent(paymentEvents.get(event) ?? PlanMigrationEvent.MODAL_TARIFF_TOP_UP_OK);
        return event === ModalRole.CANCEL;
      }),
    );
  }

  private show(key: LinkKey, primaryBtn: string, secondaryBtn: string): Observable<unknown> {
    const { name: title, link: description } = this.wording.getWording(key);
    const card = { icon: 'warning_hi_light', title, description, primaryBtn, secondaryBtn };
    const asked = this.flow.step();
    // the question closes if the order goes on to another step behind it
    const outdated$ = this.step$.pipe(filter((step) => step !== asked));
    return this.questions
      .ask({ confirmationProperties: [card], isDismissible: true, outdated$ })
      .pipe(map((result) => result?.event));
  }
}

const paymentEvents: ReadonlyMap<unknown, PlanMigrationEvent> = new Map([
  [DrawerDismissEvent.CLOSE_DISMISS, PlanMigrationEvent.MODAL_TARIFF_TOP_UP_X],
  [DrawerDismissEvent.BACKDROP_DISMISS, PlanMigrationEvent.MODAL_TARIFF_TOP_UP_BACKDROP],
  [ModalRole.SUBMIT, PlanMigrationEvent.MODAL_TARIFF_TOP_UP_LATER],
] as [unknown, PlanMigrationEvent][]);
