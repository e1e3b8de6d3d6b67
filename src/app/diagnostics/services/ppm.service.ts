import { Service, inject } from '@angular/core';
import {
  Observable,
  catchError,
  combineLatest,
  connect,
  defer,
  filter,
  map,
  merge,
  of,
  startWith,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { DuaService } from '../../bonuses/services/dua.service';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { EOkMemoryService } from '../../core/account/e-ok-memory.service';
import { EOkService } from '../../core/account/e-ok.service';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { Plan } from '../../core/account/plan';
import { getCacheDateTime } from '../../core/common/dates';
import { split } from '../../core/common/lists';
import { sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceMarker, ServiceState } from '../../core/tables/addon';
import { AddonServices } from '../../core/tables/addon-services';
import { EOK_CATEGORY_TARIFF, EOkAction, EOkIssue } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { RtmContactPoint, RtmContext } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { PlanService } from '../../plans/services/plan.service';
import { PpmAction, PpmInfo, PpmIssueId } from '../tables/ppm';
import { AdditionalPPMService } from './additional-ppm.service';
import { DashboardCardService } from './dashboard-card.service';
import { UNKNOWN_PACKAGE, toPpmInfo } from './package-state';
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

/** What is due for the package is told without the add-ons, if they take longer. */
const PATIENCE = 5000;

/** An offer of this template brings the package back in its own way. */
const PACKAGE_OFFER = 'PPM';

/** How the monthly package of a number stands; what is wrong with that of the active number joins its diagnostics. */
@Service()
export class PpmService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly balance = inject(BalanceService);
  private readonly card = inject(DashboardCardService);
  private readonly catalog = inject(CatalogService);
  private readonly counters = inject(CountersService);
  private readonly diagnostics = inject(EOkService);
  private readonly memory = inject(EOkMemoryService);
  private readonly migration = inject(MigrationMemoryService);
  private readonly offers = inject(DuaService);
  private readonly packages = inject(ServicePackageService);
  private readonly plans = inject(PlanService);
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
      return phone && !sameNumber(phone, number) ? this.ofOther(phone) : this.ofActive(number);
    });
  }

  /** The subscriber has topped up for the package: there is nothing more to pay, but maybe something to do. */
  changePPMDBData([issue]: readonly EOkIssue[]): void {
    if (!this.lastInfo) return;
    this.diagnostics.findAndCacheIssue(issue?.issueID);
    this.lastInfo = this.mapEOKReactivateCase(this.lastInfo);
    this.putPPMIssue(this.lastInfo);
  }

  /** The same package once the money for it is on its way. */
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
      ...(action === PpmAction.REACTIVATE && { actionButtonText: this.card.activationText }),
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
    const plan$ = this.plans.refreshPlan.pipe(
      startWith(true),
      switchMap(() => this.plans.getPlainPlan()),
    );
    return combineLatest([plan$, this.counters.getBalance(), this.getAddons()]).pipe(
      // figures of two numbers say nothing about either
      filter(() => this.session.getSession() === number),
      tap(([, , services]) => {
        this.lastServices = { number, services };
        if (services?.reconnection) this.reconnection.addon = services.reconnection;
      }),
      map(([plan, balance, services]) => this.evaluate(plan, balance, services)),
      tap((info) => {
        this.lastInfo = info;
        this.report(info, number);
      }),
    );
  }

  /** Anew whenever one of them was changed. */
  private getAddons(): Observable<AddonServices | null> {
    const load$ = this.addons.getServices().pipe(catchError(() => of(null)));
    const first$ = load$.pipe(
      connect((answer$) =>
        merge(
          answer$,
          timer(PATIENCE).pipe(
            map(() => null),
            takeUntil(answer$),
          ),
        ),
      ),
    );
    const later$ = this.addons.changed$.pipe(
      switchMap(() => load$),
      // what was known of them holds
      filter((services) => services !== null),
    );
    return merge(first$, later$);
  }

  private ofOther(phone: string): Observable<PpmInfo> {
    return combineLatest([
      this.plans.getCurrentPlan(phone),
      this.balance.getBalanceAmount(phone),
      this.addons.getServices(phone),
    ]).pipe(map(([plan, balance, services]) => this.evaluate(plan, balance?.mma, services)));
  }

  /** Nothing can be said without the plan and the money. */
  private evaluate(plan: Plan | null, balance: number | undefined, services: AddonServices | null): PpmInfo {
    if (!plan || balance === undefined) return UNKNOWN_PACKAGE;
    const year = services?.myServices.find(
      ({ category }) => category?.type === ServiceMarker.YEAR_OF_SERVICE,
    );
    const isYearActive = year?.qualificationItemResult === ServiceState.ACTIVE;
    return toPpmInfo(
      {
        plan,
        balance,
        yearOfServiceEnd: isYearActive ? year.productCharacteristics.dateTo : undefined,
        isYearUnknown: !services,
        reserve: readPrice(this.catalog.settings()[SettingKey.PPM_TOP_UP_COEFFICIENT]) ?? 0,
      },
      (id) => this.wording.getWording(id),
    );
  }

  private report(info: PpmInfo, number: string | null): void {
    if (info.isActive) {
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

  /** What was said of the package before no longer holds. */
  private withdraw(): void {
    for (const id of Object.values(PpmIssueId)) this.diagnostics.findAndCacheIssue(id, false);
    this.card.hidePackage();
  }
}
