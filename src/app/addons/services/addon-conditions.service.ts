import { Service, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  exhaustMap,
  filter,
  merge,
  skip,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { EOkService } from '../../core/account/e-ok.service';
import { RefillService } from '../../core/account/refill.service';
import { timeSince } from '../../core/common/dates';
import { whileOnView } from '../../core/common/on-view';
import { SharedLoad } from '../../core/common/shared-load';
import { SECOND_MS } from '../../core/common/times';
import { UNDER_WAY_TIME, isAccepted } from '../../core/orders/accepted-work';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { WordingService } from '../../core/settings/wording.service';
import { QualificationItemType, ServiceCode } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { refreshText } from '../../diagnostics/services/dashboard-card.service';
import { secondsLeft } from '../../shell/code-entry/countdown';
import { isESimAddon } from '../../sim/tables/sim-product-code';
import { ServiceAdditions } from '../tables/addon-change';
import { AddonDetailsService } from './addon-details.service';
import { findMissingInclusion, toNotice } from './addon-notice';
import { AddonReadiness, AddonReadinessService, READY, needsPackage } from './addon-readiness.service';
import { AddonsActivationService } from './addons-activation.service';
import { AddonsPresentationService } from './addons-presentation.service';
import { ServiceAdditionsService } from './service-additions.service';

/**
 * Whether the add-on on the page can be had now, by its number, its money and the hour, and what the page says to that.
 * Each page provides its own, beside its `AddonDetailsService`.
 */
@Service({ autoProvided: false })
export class AddonConditionsService {
  private readonly activation = inject(AddonsActivationService);
  private readonly addons = inject(AddonsPresentationService);
  private readonly additionsOf = inject(ServiceAdditionsService);
  private readonly balances = inject(BalanceService);
  private readonly constants = inject(CatalogConstants);
  private readonly details = inject(AddonDetailsService);
  private readonly diagnostics = inject(EOkService);
  private readonly readinessOf = inject(AddonReadinessService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  readonly additions = signal<ServiceAdditions | null>(null);
  readonly readiness = signal<AddonReadiness>(READY);
  private readonly balance = signal(NaN);
  private readonly balanceChanges = new Subject<void>();
  /** Emits when the balance has changed, whichever part of the app has noticed it. */
  private readonly newMoney$ = this.balances
    .watchBalanceChanged()
    .pipe(skip(1), filter(Boolean), whileOnView());
  private readonly balanceLoads = new SharedLoad<number>();
  private readonly over = new Subject<void>();
  private readonly refreshedAt = signal(0);

  /** The add-on that has to be ordered before this one. */
  readonly inclusion = computed(() => {
    const addon = this.details.addon();
    return addon ? findMissingInclusion(addon, this.details.services()) : undefined;
  });
  readonly notice = computed(() => {
    const addon = this.details.addon();
    const missing = this.wording.getWording(LinkKey.INCLUSION_TOASTER);
    const coming = this.wording.getWording(LinkKey.INCLUSION_ACTIVATION);
    return addon && toNotice(addon, this.balance(), this.inclusion(), { missing, coming });
  });
  /** When that add-on was ordered or last looked for, in milliseconds; 0 if it was not ordered. */
  private readonly lookedAt = computed(() => {
    const inclusion = this.inclusion();
    if (!inclusion?.isComing) return 0;
    const order = this.openOrders.find(OrderKind.ADDON, this.session.getSession(), inclusion.id);
    return Math.max(order?.startedAt ?? 0, this.refreshedAt());
  });
  /** Milliseconds until the add-on may be looked for again. */
  private readonly rest = toSignal(
    toObservable(this.lookedAt).pipe(switchMap((at) => secondsLeft(UNDER_WAY_TIME - timeSince(at)))),
    { initialValue: UNDER_WAY_TIME },
  );
  readonly isNoticeWaiting = computed(() => !!this.inclusion()?.isComing && this.rest() > 0);
  /** The text of the notice's button: a translation key or a countdown. Empty if there is nothing to do. */
  readonly noticeButton = computed(() => {
    const addon = this.details.addon();
    if (!addon || !this.notice()) return '';
    // what is under way must not be ordered again
    if (this.inclusion()?.isComing) return refreshText(this.translate, this.rest() / SECOND_MS);
    if (this.inclusion()) return 'buttons.more';
    return this.addons.getButtonWarningText(addon, this.notice()?.mirrorState, true);
  });
  /**
   * An order of another plan. It brings a new package, so the package, and add-ons that need one, have to
   * wait.
   */
  private readonly newPlan = computed(() => {
    const addon = this.details.addon();
    const isMeant = addon?.id === ServiceCode.PRP_PPM || (addon && needsPackage(addon));
    return isMeant ? this.openOrders.find(OrderKind.PLAN, this.session.getSession()) : undefined;
  });
  private readonly planNotification = computed(() => {
    const order = this.newPlan();
    if (!order) return '';
    return isAccepted(order)
      ? (this.constants.changePlanNotification() ?? '')
      : this.translate.instant('orders.earlier.title');
  });
  readonly notification = computed(
    () => this.planNotification() || this.readiness().notification || this.additions()?.notification || '',
  );
  /** An eSIM was ordered already, which can always be continued. */
  private readonly isESimBegun = computed(() => {
    const addon = this.details.addon();
    return !!addon?.continue && isESimAddon(addon.id);
  });
  readonly isBlocked = computed(
    () =>
      !this.isESimBegun() &&
      (!!this.newPlan() ||
        !!this.notification() ||
        !!this.inclusion() ||
        !!this.details.addon()?.process ||
        this.activation.isOrdered(this.details.addon()?.id) ||
        !!this.readiness().isPending),
  );
  /** The add-on opens a link, and cannot be ordered. */
  readonly isOperation = computed(
    () => this.details.addon()?.['@type'] === QualificationItemType.OPERATION_PRODUCT_OFFERING,
  );
  readonly submitText = computed(() => {
    if (this.isESimBegun()) return 'buttons.e-sim-continue-install';
    // only if the link has no button of its own
    const linkText = this.isOperation() ? this.details.addon()?.hrefText : '';
    return this.readiness().countdown || linkText || this.additions()?.submitButtonText || '';
  });

  /** The code of the add-on, if the page says why it cannot be ordered now. */
  private readonly restricted = computed(() => (this.notification() ? this.details.addon()?.id : undefined));

  /** Emits when the add-ons have to be loaded again. */
  readonly outdated$ = merge(
    toObservable(this.inclusion).pipe(
      switchMap((inclusion) => (inclusion?.isComing ? timer(UNDER_WAY_TIME) : EMPTY)),
    ),
    this.over.pipe(switchMap(() => this.addons.deleteAddonsFromDB())),
  );

  constructor() {
    toObservable(this.restricted)
      .pipe(takeUntilDestroyed())
      .subscribe((id) => id && this.additionsOf.logRestriction(id));
    toObservable(this.details.addon)
      .pipe(
        filter((addon) => addon !== null),
        switchMap((addon) => this.watch(addon)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** Asks again for the add-on that is on its way. */
  lookAgain(): void {
    this.refreshedAt.set(Date.now());
    this.over.next();
  }

  /** Loads the balance again, after something was paid for on this page. */
  checkMoney(): void {
    this.balanceChanges.next();
  }

  private watch(addon: AddonItem): Observable<unknown> {
    this.additions.set(this.additionsOf.getServiceAdditions(addon, NaN));
    this.readiness.set(READY);
    if (!addon.isNavigationFromEOk) {
      this.diagnostics.findAndCacheIssue(addon.productCharacteristics.serviceCounter || addon.id);
    }
    const load$ = this.balanceLoads
      .get(addon.id, () => this.balances.getBalanceInfo(addon))
      .pipe(catchError(() => EMPTY));
    const balance$ = merge(
      this.balanceChanges.pipe(
        startWith(undefined),
        switchMap(() => load$),
      ),
      // only if money was missing: this page may have caused the news itself by loading the balance
      this.newMoney$.pipe(
        filter(() => !!this.notice()?.cost || !!this.notification()),
        exhaustMap(() => load$),
      ),
    ).pipe(
      tap((balance) => {
        this.balance.set(balance);
        this.additions.set(this.additionsOf.getServiceAdditions(addon, balance));
        this.refill.setTopUpState({ cost: addon.price.recurrent.value - balance, isOpenTopUp: false });
      }),
    );
    const readiness$ = this.readinessOf.watch(addon).pipe(
      tap((readiness) => {
        this.readiness.set(readiness);
        if (readiness.isOver) this.over.next();
      }),
    );
    return merge(balance$, readiness$);
  }
}
