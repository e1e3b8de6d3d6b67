/*
 * Leads to the details page of a plan and supplies that page with its plan. Opening logs the tap,
 * leaves the plan in the navigation data under the page's address and then navigates. Finding
 * takes it from there by the same address; if nothing was left, it searches the offer, the current
 * plan, the available plans and at last the contracts.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, forkJoin, map, of, switchMap } from 'rxjs';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { Plan } from '../../core/account/plan';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { PlanKind, PlanSource } from '../../core/tables/plan';
import { Routes } from '../../core/tables/routes';
import { RtmResult } from '../../core/tables/rtm';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';
import { TariffsEvent } from '../../device/analytics/tables/plans-event';
import { DuaPresentationService } from './dua-presentation.service';
import { MigrationOfferService } from './migration-offer.service';
import { PlanService } from './plan.service';

const EVENTS: Readonly<Record<PlanKind, TariffsEvent>> = {
  [PlanKind.CURRENT]: TariffsEvent.COMPARE_PLANS_MY_PLAN,
  [PlanKind.RTM]: TariffsEvent.COMPARE_PLANS_RTM_PLAN,
  [PlanKind.AVAILABLE]: TariffsEvent.COMPARE_PLANS_AVAILABLE_PLAN,
};

/** The way to the details of a plan. */
@Service()
export class PlanOpeningService {
  private readonly analytics = inject(AnalyticsService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly migration = inject(MigrationOfferService);
  private readonly navigation = inject(NavController);
  private readonly navigationData = inject(NavigationDataService);
  private readonly offer = inject(DuaPresentationService);
  private readonly plans = inject(PlanService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  open(plan: Plan, kind: PlanKind): void {
    const { id: code, name: title } = plan;
    const isOffer = kind === PlanKind.RTM;
    // An available plan is logged with the default source and skips the block below; a plan
    // offered to this number alone also reports the step to its details as an offer result.
    this.analytics.logEvent(EVENTS[kind], { code, type: isOffer ? PlanSource.RTM : PlanSource.DEFAULT });
    this.analytics.logEntityDetailsEvent({ title, code, type: EntityDetailsType.TARIFFS });
    if (isOffer) {
      this.offer.logRtmOfferEvent(OfferEvent.DETAILS);
      this.offer.report(RtmResult.GO_TO_DETAIL);
    }
    const url = planDetailsUrl(code);
    // Has to come before the navigation, as the page looks for the plan under this very address.
    this.navigationData.set(url, plan);
    void this.navigation.navigateForward(url);
  }

  /** Whoever comes from the operator's web site is told that the plan of the link is not for this number. */
  explainMissingPlan(): void {
    if (!this.storage.get(StorageKey.IS_WEBSITE_REDIRECTION)) return;
    const { name, link } = this.wording.getWording(LinkKey.RATE_NOT_FOUND);
    // The mark goes only when the confirmation delivers a value; until then a further call
    // explains the missing plan again.
    this.confirmation
      .getConfirmationComponent(name, link, 'buttons.another-tariffs')
      .subscribe(() => this.storage.remove(StorageKey.IS_WEBSITE_REDIRECTION));
  }

  /** The plan that was just tapped or, after a reload of the page, the one that the address names. */
  find(id: string): Observable<Plan | null> {
    const handedOver = this.navigationData.take<Plan>(planDetailsUrl(id));
    if (handedOver) return of(handedOver);
    // Waits until all three have completed. A failed offer counts as no offer, but a failure of
    // the current or available plans fails the whole search.
    return forkJoin([
      this.plans.getRTMAvailablePlan().pipe(catchError(() => of(null))),
      this.plans.getCurrentPlan(),
      this.plans.getAvailablePlans(),
    ]).pipe(
      switchMap(([offer, current, available]) => {
        // The first match wins, so a plan that is both offered and available is found as the
        // offer. Contracts cost another request and are asked for only if nothing matches here.
        const found = [offer?.plan, current, ...available].find((plan) => plan?.id === id);
        return found ? of(found) : this.findContract(id, current?.id);
      }),
    );
  }

  /**
   * Ends the search: null tells the caller that no source knows the id.
   */
  private findContract(id: string, currentPlan: string | undefined): Observable<Plan | null> {
    return this.migration
      .getOffer(currentPlan)
      .pipe(map(({ plans }) => plans.find((plan) => plan.id === id) ?? null));
  }
}

/**
 * Used both for handing a plan over and for finding it, so the two keys agree. An id such as A/1
 * becomes A%2F1 and stays one segment of the path.
 */
function planDetailsUrl(id = ''): string {
  return `${Routes.main.pages.plans.url}/${encodeURIComponent(id)}`;
}
