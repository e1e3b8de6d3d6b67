import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { AddonNavigationService } from '../../addons/services/addon-navigation.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceCode } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { PaymentSchema } from '../../core/tables/customer';
import { LinkKey } from '../../core/tables/link-key';
import { PlanSource } from '../../core/tables/plan';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';
import { TariffsEvent } from '../../device/analytics/tables/plans-event';
import { MigrationResumptionService } from '../../migration/services/migration-resumption.service';
import { PlanService } from '../../plans/services/plan.service';

/** Opens the pages that the tariff tab leads to. While the plan is being changed it explains that instead. */
@Service()
export class TariffWaysService {
  private readonly addons = inject(AddonNavigationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly questions = inject(QuestionDrawerService);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);
  private readonly migration = inject(MigrationResumptionService);
  private readonly plans = inject(PlanService);

  openPlans(planCode: string | undefined, isCompared: boolean): void {
    if (this.isClosed(planCode)) return this.explainChange(planCode);
    const event = isCompared ? TariffsEvent.COMPARE_PLAN : TariffsEvent.CHANGE_PLAN;
    this.analytics.logEvent(event, { tariff_code: planCode });
    void this.navigation.navigateForward(Routes.main.pages.plans.url);
  }

  openAddon(addon: AddonItem, planCode: string | undefined, isPackageOffer: boolean): void {
    const { id: code, name } = addon;
    const isOffer = isPackageOffer && code === ServiceCode.PRP_PPM;
    const type = isOffer ? 'RECOMMENDATION' : 'STANDART';
    this.analytics.logEvent(TariffsEvent.TARIFF_IMPROVE, { addons_name: name, type, code });
    if (!this.isClosed(planCode)) return this.addons.open(addon);
    this.analytics.logEntityDetailsEvent({ title: name, code, type: EntityDetailsType.ADDONS });
    this.explainChange(planCode);
  }

  private isClosed(planCode: string | undefined): boolean {
    return this.plans.isPlanChanging() || !!this.migration.getNotificationText(planCode);
  }

  private explainChange(code: string | undefined): void {
    const { name: title, link: description } = this.wording.getWording(LinkKey.CHANGE_TP_MESSAGE);
    const step = { icon: 'warning_hi_light', title, description, primaryBtn: 'buttons.ok' };
    this.questions.ask({ confirmationProperties: [step], isDismissible: true }).subscribe(() =>
      this.analytics.logEvent(TariffsEvent.TARIFF_PROCESS, {
        code,
        type: PlanSource.DEFAULT,
        tariff_class: this.session.isPOP ? PaymentSchema.POP : PaymentSchema.PRP,
      }),
    );
  }
}
