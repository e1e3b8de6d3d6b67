import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Observable, catchError, finalize, merge, of, switchMap, tap } from 'rxjs';
import { ConfirmationService } from '../../../addons/services/confirmation.service';
import { Plan } from '../../../core/account/plan';
import { SharedService } from '../../../core/bus/shared.service';
import { injectOnView } from '../../../core/common/on-view';
import { injectRetries } from '../../../core/common/retries';
import { injectReturns } from '../../../core/common/returns';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { segment } from '../../../core/session/session-account';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { ConfirmationKind } from '../../../core/tables/modal-role';
import { MwProfile } from '../../../core/tables/mw-profile';
import { PlanSource } from '../../../core/tables/plan';
import { Routes } from '../../../core/tables/routes';
import { RtmResult } from '../../../core/tables/rtm';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { OfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { PlanMigrationEvent, TariffsEvent } from '../../../device/analytics/tables/plans-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { BonusIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { MigrationResumptionService } from '../../../migration/services/migration-resumption.service';
import { MigrationStartService } from '../../../migration/services/migration-start.service';
import { ContractAdvantagesService } from '../../../sales/services/sign/contract-advantages.service';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { PlanDescriptionComponent } from '../../../shell/plan-description/plan-description.component';
import {
  PlanDetailsCardComponent,
  PlanView,
} from '../../../shell/plan-details-card/plan-details-card.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { DuaPresentationService } from '../../services/dua-presentation.service';
import { isContract } from '../../services/migration-offer.service';
import { contractCosts, offeredPlanCosts, planCosts } from '../../services/plan-costs';
import { PlanOpeningService } from '../../services/plan-opening.service';
import { PlanService } from '../../services/plan.service';

/** One plan in full, and the way to it. */
@Component({
  selector: 'app-plan-details',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    PlanDescriptionComponent,
    PlanDetailsCardComponent,
    RkButtonComponent,
    RkIconButtonComponent,
    RkLabelComponent,
    RkNotifyCardComponent,
    RkStickyWrapperComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './plan-details.component.html',
  styleUrl: './plan-details.component.scss',
})
export class PlanDetailsComponent {
  private readonly advantages = inject(ContractAdvantagesService);
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogConstants);
  private readonly confirmation = inject(ConfirmationService);
  private readonly errors = inject(ErrorToasterService);
  private readonly isOnView = injectOnView();
  private readonly migration = inject(MigrationStartService);
  private readonly navigation = inject(NavController);
  private readonly offer = inject(DuaPresentationService);
  private readonly opening = inject(PlanOpeningService);
  private readonly plans = inject(PlanService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private readonly id = inject(ActivatedRoute).snapshot.params['id'] as string;

  protected readonly resumption = inject(MigrationResumptionService);
  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly request = MwProfile.SWAP_AVAILABLE_PLANS;
  private readonly changeNotification = this.catalog.changePlanNotification;
  protected readonly plan = signal<Plan | null>(null);
  protected readonly isFailed = signal(false);
  protected readonly view = signal<number>(PlanView.MONTHLY);
  private readonly isChanging = this.plans.isPlanChanging;
  protected readonly isUnclear = () => this.plans.isChangeUnclear();
  protected readonly isAsking = signal(false);
  /** Tells subscribers on the way to a contract that they cannot change the plan meanwhile. */
  private readonly migrationNotice = this.resumption.followNotification(
    computed(() => this.plan() && { id: this.session.getTariffPlan() ?? undefined }),
  );
  /**
   * The card of an unfinished move to a contract, which has to be finished before this plan can be ordered.
   */
  protected readonly awaited = computed(() => {
    if (this.isChanging() || this.migrationNotice()) return null;
    const card = this.resumption.card();
    return card && (card.isFirst || this.isContract()) ? card : null;
  });
  /** Why this plan has to wait. */
  protected readonly reason = computed(() => {
    const notice = this.migrationNotice() || (this.isChanging() && this.changeNotification());
    if (notice) return notice;
    const card = this.awaited();
    // with its title, as the text alone would seem to be about this plan
    return card ? `<b>${card.title}</b><br>${card.content}` : '';
  });
  /** The plan cannot be ordered now. This also holds if the operator has no text for the reason. */
  protected readonly mustWait = computed(() => this.isChanging() || !!this.reason());

  protected readonly isCurrent = computed(() => this.plan()?.id === this.session.getTariffPlan());
  protected readonly rtmPlan = computed(() => (this.plan()?.isRTM ? this.plans.rtmPlan : null));
  protected readonly isContract = computed(() => isContract(this.plan()));
  protected readonly costs = computed(() => {
    const [plan, rtmPlan] = [this.plan(), this.rtmPlan()];
    if (rtmPlan) return offeredPlanCosts(rtmPlan);
    if (plan && this.isContract()) return contractCosts(plan);
    const number = { isCurrent: this.isCurrent(), isPostpaid: this.session.isPOP };
    return planCosts(plan ?? {}, number, {
      cost: this.translate.instant('plans.recurring.cost'),
      usualCost: this.translate.instant('plans.discount.basic-cost'),
      reducedCost: this.translate.instant('plans.discount.discount-cost'),
      change: this.wording.getWording(LinkKey.COST_MESSAGE),
      postpaidInfo: this.wording.getWording(LinkKey.CHANGE_PLAN_POP_INFO).link,
    });
  });

  constructor() {
    inject(IconRegistry).registerIcon([BonusIcon]);
    const retries = injectRetries();
    // loads again after every return: an order may have been carried out although its answer was lost
    merge(of(true), retries, this.plans.refreshPlan, injectReturns())
      .pipe(
        switchMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe((plan) => this.plan.set(plan));
  }

  protected activate(): void {
    const plan = this.plan();
    if (!plan || this.isAsking()) return;
    this.isAsking.set(true);
    this.ask(plan)
      .pipe(finalize(() => this.isAsking.set(false)))
      .subscribe({
        // the question itself could not be loaded
        error: (failure: unknown) =>
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
      });
  }

  protected explainContract(): void {
    this.analytics.logEvent(PlanMigrationEvent.TARIFFS_DETAILS_INFO);
    this.advantages
      .show()
      .subscribe(() => this.analytics.logEvent(PlanMigrationEvent.TARIFFS_DETAILS_INFO_CLOSE));
  }

  /** Tells the operator that the subscriber has looked at an offer and left. */
  protected leave(): void {
    if (!this.plan()?.isRTM) return;
    this.offer.report(RtmResult.LEAVE_DETAIL);
    this.offer.logRtmOfferEvent(OfferEvent.CLOSE);
  }

  private load(): Observable<Plan | null> {
    return this.opening.find(this.id).pipe(
      tap((plan) => this.isFailed.set(!plan)),
      catchError(() => {
        // a plan that is on screen stays there
        this.isFailed.set(!this.plan());
        return of(this.plan());
      }),
    );
  }

  private ask(plan: Plan): Observable<unknown> {
    if (plan.isRTM) {
      this.offer.report(RtmResult.PRE_AGREE);
      return this.offer.handlePlanConfirmation(plan);
    }
    if (this.isContract()) return this.startMigration(plan);
    return this.confirmation.handleAcceptance(
      plan,
      ConfirmationKind.PLAN,
      null,
      (closed$: Observable<unknown> | undefined, product: Plan) => this.order(product, closed$),
      (shown: Plan) => this.plans.renew(shown),
    );
  }

  private startMigration({ id, name, recurrentCost }: Plan): Observable<unknown> {
    const contract = { code: id, type: PlanSource.MIGRATION, tariff_class: segment.POP };
    this.analytics.logEvent(TariffsEvent.TARIFF_ACTIVATION, contract);
    return this.migration.start({ planId: id, planName: name, planCost: recurrentCost });
  }

  private order(plan: Plan, closed$?: Observable<unknown>): Observable<boolean> {
    return this.plans.changePlan(plan, closed$).pipe(
      tap((isAccepted) => {
        // subscribers who have gone to another page must not be taken away from it
        if (!isAccepted || !this.isOnView()) return;
        this.shared.setProductsTabData({ tab: 'products.tabs.plan' });
        void this.navigation.navigateBack(Routes.main.pages.products.url);
      }),
    );
  }
}
