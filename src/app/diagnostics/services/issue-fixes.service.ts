/*
 * Turns a tap on the button of an issue into the action that solves it. Lifting a block, ordering
 * the package or an add-on, and a top-up for the package go through one stream as a pair of the
 * issue and a function that starts the order. That stream runs one order at a time and publishes
 * its issue as `underWay`. Other top-ups, details and acknowledgements skip the stream and act at
 * once, even while an order runs. Issues are reported as solved to `EOkService`, and a lifted
 * block is recorded through `BlockService`.
 */
import { DestroyRef, Service, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { EMPTY, Observable, Subject, catchError, exhaustMap, filter, finalize, switchMap, tap } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { BlockOrderService } from '../../blocks/services/block-order.service';
import { BlockService } from '../../blocks/services/block.service';
import { BarringState } from '../../blocks/tables/blockers';
import { EOkService } from '../../core/account/e-ok.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { RefillService } from '../../core/account/refill.service';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { WordingService } from '../../core/settings/wording.service';
import { AddonItem } from '../../core/tables/addon-item';
import { BarringKey, EOkAction, EOkCategory, EOkDetailEvent, EOkIssue } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { ServiceOrderField } from '../../core/tables/service-order';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PpmIssueId } from '../tables/ppm';
import { PackageActionsService } from './package-actions.service';
import { PpmService } from './ppm.service';

const TOASTER_DURATION = 30_000;

/**
 * An issue with another id has no entry. The type does not show that the lookup can give
 * undefined, so `topUp` checks the event before logging it.
 */
const TOP_UP_EVENTS: Readonly<Record<string, EokEvent>> = {
  [PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION]: EokEvent.TOP_UP_PPM_INACTIVE_IN_E_OK,
  [PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY]: EokEvent.TOP_UP_TODAY_IN_E_OK,
  [PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS]: EokEvent.TOP_UP_2_DAYS_IN_E_OK,
};
const UNDERSTOOD_EVENTS: Readonly<Record<string, EokEvent>> = {
  [PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY]: EokEvent.TOP_UP_TODAY_CLEAR_IN_E_OK,
  [PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS]: EokEvent.TOP_UP_2_DAYS_CLEAR_IN_E_OK,
};
/**
 * Typed by the enum itself, so a new `EOkDetailEvent` does not compile until it has an event here.
 * That is why `openDetails` needs no check after the lookup.
 */
const DETAILS_EVENTS: Readonly<Record<EOkDetailEvent, EokEvent>> = {
  [EOkDetailEvent.ULTRA]: EokEvent.ULTRA_DETAILS,
  [EOkDetailEvent.BONUSES]: EokEvent.BONUSES_DETAILS,
  [EOkDetailEvent.ROAMING_DRAVO]: EokEvent.ROAMING_DRAVO_DETAILS,
  [EOkDetailEvent.ROAMING_WEEK_TALK]: EokEvent.ROAMING_WEEK_TALK_DETAILS,
};

/** Carries out what the button of an issue promises. It lives as long as the diagnostics page. */
@Service({ autoProvided: false })
export class IssueFixesService {
  private readonly actions = inject(PackageActionsService);
  private readonly addons = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly asked = inject(AskedNumberService);
  private readonly blockOrders = inject(BlockOrderService);
  private readonly blocks = inject(BlockService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly diagnostics = inject(EOkService);
  private readonly events = inject(EventStatusService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly navigation = inject(NavController);
  private readonly pageData = inject(NavigationDataService);
  private readonly ppm = inject(PpmService);
  private readonly refill = inject(RefillService);
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  /** The orders to carry out. Further taps are ignored while one is under way. */
  private readonly orders$ = new Subject<readonly [EOkIssue, () => Observable<unknown>]>();
  /**
   * Written only by the stream in the constructor; the page gets the read-only view.
   */
  private readonly current = signal<EOkIssue | null>(null);
  /** The issue whose order is under way. */
  readonly underWay = this.current.asReadonly();

  /**
   * Subscribes at construction, because a `Subject` does not replay: an order sent before that
   * would be lost.
   */
  constructor() {
    this.orders$
      .pipe(
        exhaustMap(([issue, order]) => {
          // Set before the order starts, so that one which ends synchronously is still cleared by
          // `finalize` afterwards.
          this.current.set(issue);
          // The function is called only for a tap that was accepted, so an ignored tap starts
          // nothing. A failed order ends here as if it had completed; if its error got through,
          // the stream would stop and later taps would do nothing.
          return order().pipe(
            catchError(() => EMPTY),
            finalize(() => this.current.set(null)),
          );
        }),
      )
      .subscribe();
    // the last order goes on when the page is left
    inject(DestroyRef).onDestroy(() => this.orders$.complete());
  }

  /**
   * An action without a case here does nothing.
   */
  fix(issue: EOkIssue): void {
    switch (issue.action) {
      case EOkAction.TOP_UP:
        return this.topUp(issue);
      case EOkAction.REMOVE_BARRING:
        return this.orders$.next([issue, () => this.liftBarring(issue)]);
      case EOkAction.REDIRECT:
        return void this.openDetails(issue);
      case EOkAction.OK:
        return this.acknowledge(issue);
      case EOkAction.PPM_ACTIVATION:
        // Logged before the stream decides, so an ignored tap counts too. Lifting a block and
        // adding a service log inside their functions, and so only when they start.
        this.analytics.logEvent(EokEvent.PPM_INACTIVE_ACTIVATE_IN_EOK);
        return this.orders$.next([
          issue,
          () => this.actions.servicePackageActivate(true, this.asked.current, issue.price),
        ]);
      case EOkAction.ADD_SERVICE:
        return this.orders$.next([issue, () => this.activateAddon(issue)]);
    }
  }

  /** Only an offered add-on can be turned down. */
  cancel(issue: EOkIssue): void {
    if (issue.action !== EOkAction.ADD_SERVICE) return;
    this.analytics.logEvent(EokEvent.CANCEL_GBA);
    this.diagnostics.solveIssue(issue);
  }

  private topUp(issue: EOkIssue): void {
    const { issueID = '', barringKey, topUpAmount } = issue;
    const event = TOP_UP_EVENTS[issueID];
    if (event) this.analytics.logEvent(event);
    // The grace block has an event of its own; other blocks share one and are told apart by
    // `block_code`. An issue with an id from the table above logs that event as well.
    if (barringKey === BarringKey.GRACE_CODE) this.analytics.logEvent(EokEvent.BLOCKED_GRACE_TOP_UP_IN_E_OK);
    else if (barringKey) {
      this.analytics.logEvent(EokEvent.BLOCKED_LOW_BALANCE_TOP_UP_IN_E_OK, { block_code: barringKey });
    }
    // A missing, unreadable or zero amount becomes null: '150' gives 150, while undefined gives
    // NaN and then null.
    const cost = Number(topUpAmount) || null;
    const isForPackage = this.actions.isNeedActivatePPM(issueID);
    // Written on every top-up, so that the value of an earlier tap does not linger.
    this.actions.isPPMTopUpToOneOrTwoDays = !isForPackage;
    if (isForPackage) this.orders$.next([issue, () => this.actions.eOkDashBoardPPMAction(cost)]);
    else this.refill.setTopUpState({ cost });
  }

  /**
   * A falsy result passes neither the toast nor the record. The toast comes first, so it is shown
   * even if the record then fails, and the order counts as under way until the record is finished.
   */
  private liftBarring(issue: EOkIssue): Observable<unknown> {
    this.analytics.logEvent(EokEvent.UNBLOCK_POST_GRACE_IN_E_OK);
    const { serviceCode = '' } = issue;
    // Read once, so that the order and the check for leaving the number speak of the same one even
    // if the account changes meanwhile.
    const number = this.asked.current;
    const done = LinkKey.E_OK_POST_GRACE_BLOCKING_REMOVE_SUCCESS;
    const order = this.blockOrders.toOrder(serviceCode, BarringState.LIFT, number);
    // stops when another number is in use: its own block must not be marked as lifted
    return this.ledger.carryOut(order, this.asked.whenLeft(number)).pipe(
      filter(Boolean),
      tap(() => this.tell(done)),
      switchMap(() => this.blocks.updateBlockingDBData(issue, done)),
    );
  }

  /**
   * Without a `url` nothing is logged or solved. The issue is solved only after the navigation has
   * ended on the target page.
   */
  private async openDetails(issue: EOkIssue): Promise<void> {
    const { url, counterCode, firebaseDetail } = issue;
    if (!url) return;
    // The add-on of the issue comes first, then the service whose counter matches. It stays
    // undefined if the services are not loaded or none matches.
    const addon =
      issue.addon ??
      this.ppm.services?.counterServices.find(
        ({ productCharacteristics }) => productCharacteristics.serviceCounter === counterCode,
      );
    this.analytics.logEvent(EokEvent.MORE_DETAILS);
    // Compared with undefined, since a plain truth test would also skip a value such as 0.
    if (firebaseDetail !== undefined) {
      const isUltra = firebaseDetail === EOkDetailEvent.ULTRA && isAddon(addon);
      const params: EventParams = isUltra ? { addons_name: addon.name } : {};
      this.analytics.logEvent(DETAILS_EVENTS[firebaseDetail], params);
    }
    this.pageData.set(url, addon);
    const code = isAddon(addon) ? { code: addon.id } : {};
    await this.navigation.navigateForward(url, { queryParams: { ...code, isEOkRedirect: true } });
    // The address now carries query parameters, so it is compared by its beginning:
    // '/a?isEOkRedirect=true' starts with '/a'. If the navigation was refused, the issue stays.
    if (this.router.url.startsWith(url)) this.diagnostics.solveIssue(issue);
  }

  private acknowledge(issue: EOkIssue): void {
    // Looked up before the issue is solved, as solving may change these lists. `includes` compares
    // by identity, so a copy of the issue would not be found.
    const isInternet = this.diagnostics.eOkDataValue.some(
      ({ categoryID, items }) => categoryID === EOkCategory.INTERNET && items.includes(issue),
    );
    this.diagnostics.solveIssue(issue);
    // The internet category goes before the id. Elsewhere, an issue without a listed id is solved
    // without an event.
    const event = isInternet ? EokEvent.SHAPING_OK : UNDERSTOOD_EVENTS[issue.issueID ?? ''];
    if (event) this.analytics.logEvent(event);
  }

  private activateAddon({ addon }: EOkIssue): Observable<unknown> {
    // `EMPTY` completes at once, which frees the stream for the next tap.
    if (!isAddon(addon)) return EMPTY;
    this.analytics.logEvent(EokEvent.CONFIRM_GBA);
    const change = { serviceCode: addon.id, state: ServiceOrderField.ADD } as const;
    return this.confirmation.handleAcceptance(
      addon,
      ConfirmationKind.ADD_ONS,
      null,
      (closed$: Observable<unknown> | undefined, product: AddonItem) => {
        // Set right before the order is sent. The name and the service code come from the add-on
        // of the issue, while `product` is the one that the confirmation hands back.
        this.events.analyticsParams = { addons_name: addon.name };
        return this.addons.changeService(change, product, { closed$ });
      },
      (shown: AddonItem) => this.addons.renew(shown),
    );
  }

  private tell(key: LinkKey): void {
    const content = this.wording.getWording(key).link;
    this.toaster.init({ type: ToasterType.SUCCESS, content, duration: TOASTER_DURATION, isAnimated: true });
  }
}

/** Diagnostics keep add-ons as `unknown`. */
function isAddon(value: unknown): value is AddonItem {
  // `typeof null` is 'object' too, and `in` would throw on null, so null is ruled out first. Only
  // the presence of this one property is checked.
  return typeof value === 'object' && value !== null && 'productCharacteristics' in value;
}
