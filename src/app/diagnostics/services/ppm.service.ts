import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, filter, map, of, take, tap } from 'rxjs';
import { DuaService } from '../../bonuses/services/dua.service';
import { EOkMemoryService } from '../../core/account/e-ok-memory.service';
import { EOkService } from '../../core/account/e-ok.service';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { getCacheDateTime } from '../../core/common/kyiv-time';
import { split } from '../../core/common/lists';
import { getFormatPhone, sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceMarker, ServiceState } from '../../core/tables/addon';
import { AddonServices } from '../../core/tables/addon-services';
import { EOK_CATEGORY_TARIFF, EOkAction, EOkIssue } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { RtmContactPoint, RtmContext } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { PpmAction, PpmInfo, PpmIssueId } from '../tables/ppm';
import { AdditionalPPMService } from './additional-ppm.service';
import { DashboardCardService } from './dashboard-card.service';
import { PackageParts, PackagePartsService } from './package-parts.service';
import { COMING_PACKAGE, UNKNOWN_PACKAGE, toPpmInfo } from './package-state';
import { ServicePackageService } from './service-package.service';

/** What the button of the issue does, and how long an issue that was dealt with stays away. */
const FIXES: Readonly<Record<PpmAction, Pick<EOkIssue, 'action' | 'actionButtonText'>>> = {
  [PpmAction.REACTIVATE]: { action: EOkAction.PPM_ACTIVATION, actionButtonText: 'buttons.activate' },
  [PpmAction.TOP_UP]: { action: EOkAction.TOP_UP, actionButtonText: 'buttons.top-up' },
  [PpmAction.OK]: { action: EOkAction.OK, actionButtonText: 'buttons.understand' },
};
const SILENCE: Readonly<Record<PpmAction, Parameters<typeof getCacheDateTime>[0]>> = {
  [PpmAction.REACTIVATE]: { minutes: 5 },
  [PpmAction.TOP_UP]: {},
  [PpmAction.OK]: { days: 1 },
};

const EVENTS: Readonly<Partial<Record<PpmIssueId, EokEvent>>> = {
  [PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY]: EokEvent.TOP_UP_TODAY_VOICE,
  [PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS]: EokEvent.TOP_UP_2_DAYS_VOICE,
  [PpmIssueId.PPM_ACTIVATION_AVAILABLE]: EokEvent.PPM_INACTIVE,
  [PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION]: EokEvent.PPM_INACTIVE,
  [PpmIssueId.MANUAL_ACTIVATION_IS_NOT_AVAILABLE]: EokEvent.PPM_INACTIVE,
};

/** The template of offers that bring the package back themselves. */
const PACKAGE_OFFER = 'PPM';

/** How the monthly package of a number stands; what is wrong with that of the active number joins its diagnostics. */
@Service()
export class PpmService {
  private readonly analytics = inject(AnalyticsService);
  private readonly card = inject(DashboardCardService);
  private readonly catalog = inject(CatalogService);
  private readonly diagnostics = inject(EOkService);
  private readonly memory = inject(EOkMemoryService);
  private readonly migration = inject(MigrationMemoryService);
  private readonly offers = inject(DuaService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly packages = inject(ServicePackageService);
  private readonly parts = inject(PackagePartsService);
  private readonly reconnection = inject(AdditionalPPMService);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);

  private lastInfo: PpmInfo | null = null;
  private lastServices: { readonly number: string | null; readonly services: AddonServices | null } | null =
    null;

  /** The add-ons of the active number, as last seen; null also when they cannot be had. */
  get services(): AddonServices | null {
    const { number, services = null } = this.lastServices ?? {};
    return number === this.session.getSession() ? services : null;
  }

  /**
   * The package of the active number, anew whenever its plan or balance changes; take the first value where one is
   * enough. That of another number comes once.
   */
  get(phone?: string): Observable<PpmInfo> {
    return defer(() => {
      const number = this.session.getSession();
      if (!phone || sameNumber(phone, number)) return this.ofActive(number);
      return this.parts.ask(phone).pipe(map((parts) => this.evaluate(parts, getFormatPhone(phone))));
    });
  }

  /**
   * Called when the subscriber has topped up for the package: he owes nothing more, but may still have to
   * order it.
   */
  changePPMDBData([issue]: readonly EOkIssue[]): void {
    if (!this.lastInfo) return;
    this.diagnostics.findAndCacheIssue(issue?.issueID);
    this.lastInfo = this.mapEOKReactivateCase(this.lastInfo);
    this.putPPMIssue(this.lastInfo);
  }

  /** The package as shown while the money for it is on its way. */
  mapEOKReactivateCase(info: PpmInfo): PpmInfo {
    if (info.isFewDaysBeforeExpiration) return { ...info, action: PpmAction.OK, message: '' };
    const byItself = split(String(this.catalog.settings()[SettingKey.MANUALLY_IMPOSSIBLE_PPM_PLANS] ?? ''));
    const isByItself = byItself.includes(this.session.getTariffPlan() ?? '');
    const key = isByItself ? LinkKey.E_OK_PPM_ACTIVATION_IS_NOT_ALLOWED : LinkKey.E_OK_PPM_TOP_UP_IN_PROGRESS;
    const action = isByItself ? PpmAction.OK : PpmAction.REACTIVATE;
    return { ...info, action, message: this.wording.getWording(key).link };
  }

  /** Makes an issue of what is wrong with the package. */
  putPPMIssue({ id, action, title, message, cost, isActive }: PpmInfo): void {
    if (!id || isActive || (!title && !message)) return;
    this.withdraw();
    // a contract brings a package of its own
    const isOutdated = this.migration.isOrderSubmitted || this.packages.isActivationInProgress;
    if (isOutdated) return this.diagnostics.checkPresenceOfErrors();
    const issue: EOkIssue = {
      icon: 'error',
      title: title ?? '',
      description: message ?? '',
      ...(action && FIXES[action]),
      ...(action === PpmAction.REACTIVATE && {
        actionButtonText: this.card.activationText,
        price: this.packages.price,
      }),
      topUpAmount: cost ?? 0,
      validFor: action ? getCacheDateTime(SILENCE[action]) : '',
      issueID: id,
    };
    if (!this.memory.isSolved(issue)) this.card.showPackage(issue);
    this.diagnostics.putCategory({ ...EOK_CATEGORY_TARIFF, items: [issue] });
    const event = EVENTS[id];
    if (event) this.analytics.logEvent(event);
  }

  private ofActive(number: string | null): Observable<PpmInfo> {
    return this.parts.watch().pipe(
      // during a switch the parts may be those of two numbers
      filter(() => this.session.getSession() === number),
      tap(({ services }) => {
        this.lastServices = { number, services };
        if (services?.reconnection) this.reconnection.addon = services.reconnection;
      }),
      map((parts) => this.evaluate(parts, number)),
      tap((info) => {
        this.lastInfo = info;
        this.report(info, number);
      }),
    );
  }

  /** How the package stands. Without the plan and the balance, nothing can be said. */
  private evaluate({ plan, balance, services }: PackageParts, number: string | null): PpmInfo {
    if (!plan || balance === undefined) return UNKNOWN_PACKAGE;
    const year = services?.myServices.find(
      ({ category }) => category?.type === ServiceMarker.YEAR_OF_SERVICE,
    );
    const isYearActive = year?.qualificationItemResult === ServiceState.ACTIVE;
    const yearOfServiceEnd = isYearActive ? year.productCharacteristics.dateTo : undefined;
    return toPpmInfo(
      {
        plan,
        balance,
        yearOfServiceEnd,
        // a year of service that was just ordered has no end yet
        isYearUnknown: !services || (isYearActive && !yearOfServiceEnd),
        isPlanChanging: !!this.openOrders.find(OrderKind.PLAN, number),
        reserve: readPrice(this.catalog.settings()[SettingKey.PPM_TOP_UP_COEFFICIENT]) ?? 0,
      },
      (id) => this.wording.getWording(id),
    );
  }

  private report(info: PpmInfo, number: string | null): void {
    if (info.isActive || info === COMING_PACKAGE) {
      this.withdraw();
      return this.diagnostics.checkPresenceOfErrors();
    }
    if (info.id !== PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS) return this.putPPMIssue(info);
    this.hasPackageOffer()
      .pipe(filter((hasOffer) => !hasOffer && this.session.getSession() === number && this.lastInfo === info))
      .subscribe(() => this.putPPMIssue(info));
  }

  private hasPackageOffer(): Observable<boolean> {
    return this.offers.getOffers(RtmContext.START, RtmContactPoint.OFFER).pipe(
      take(1),
      map((offers) =>
        (offers?.promotionQualificationItem ?? []).some(
          (offer) => offer?.promotion.characteristic['templateId'] === PACKAGE_OFFER,
        ),
      ),
      catchError(() => of(false)),
    );
  }

  /** Removes all issues of the package, because they may be out of date. */
  private withdraw(): void {
    for (const id of Object.values(PpmIssueId)) this.diagnostics.findAndCacheIssue(id, false);
    this.card.hidePackage();
  }
}
