import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  delay,
  filter,
  finalize,
  merge,
  of,
  startWith,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { BalanceService } from '../../../core/account/balance.service';
import { EOkService } from '../../../core/account/e-ok.service';
import { RefillService } from '../../../core/account/refill.service';
import { SharedService } from '../../../core/bus/shared.service';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { injectOnView, whileOnView } from '../../../core/common/on-view';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { OperationServiceGroup, QualificationItemType } from '../../../core/tables/addon';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddonsEvent } from '../../../device/analytics/tables/addons-event';
import { EntityDetailsType } from '../../../device/analytics/tables/common-event';
import { BrowserService } from '../../../device/browser.service';
import { RedirectionService } from '../../../device/links/redirection.service';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RoamingIcon, ServicesIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { AddonPageComponent } from '../../../shell/addon-details/addon-page.component';
import { DoubleDataSimService } from '../../../sim/services/double-data-sim.service';
import { isESimAddon } from '../../../sim/tables/sim-product-code';
import { AddonDetailsService } from '../../services/addon-details.service';
import { findMissingInclusion, toNotice } from '../../services/addon-notice';
import { AddonOrderService } from '../../services/addon-order.service';
import { AddonReadiness, AddonReadinessService, READY } from '../../services/addon-readiness.service';
import { AddonUltraService } from '../../services/addon-ultra.service';
import { AddonsActivationService, UNDER_WAY_TIME } from '../../services/addons-activation.service';
import { AddonsPresentationService } from '../../services/addons-presentation.service';
import { ServiceAdditionsService } from '../../services/service-additions.service';
import { AddonChange, ServiceAdditions } from '../../tables/addon-change';
import { AddonItem } from '../../tables/addon-item';

const { addons: catalogue } = Routes.main.pages;
/** The drawer tells of a second SIM card for so long before the page under it goes. */
const READING_TIME = 3000;
const NOT_FOUND = 'goFromPushNoAvailableService';

/** One add-on, and everything that can be done with it. */
@Component({
  selector: 'app-addon-details',
  imports: [
    AddonPageComponent,
    RkButtonComponent,
    RkNotifyCardComponent,
    RkStickyWrapperComponent,
    RkToasterComponent,
    TranslatePipe,
  ],
  providers: [AddonDetailsService],
  templateUrl: './addon-details.component.html',
  styleUrl: './addon-details.component.scss',
})
export class AddonDetailsComponent {
  private readonly addons = inject(AddonsPresentationService);
  private readonly activation = inject(AddonsActivationService);
  private readonly additionsOf = inject(ServiceAdditionsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly balances = inject(BalanceService);
  private readonly browser = inject(BrowserService);
  private readonly diagnostics = inject(EOkService);
  private readonly errors = inject(ErrorToasterService);
  private readonly isOnView = injectOnView();
  private readonly navigation = inject(NavController);
  private readonly orders = inject(AddonOrderService);
  private readonly readinessOf = inject(AddonReadinessService);
  private readonly redirection = inject(RedirectionService);
  private readonly refill = inject(RefillService);
  private readonly shared = inject(SharedService);
  private readonly ultra = inject(AddonUltraService);
  private readonly wording = inject(WordingService);

  protected readonly details = inject(AddonDetailsService);
  protected readonly profile = MwProfile.SERVICES;
  protected readonly additions = signal<ServiceAdditions | null>(null);
  protected readonly readiness = signal<AddonReadiness>(READY);
  private readonly balance = signal(NaN);
  private readonly balanceChanges = new Subject<void>();
  protected readonly isWaiting = signal(false);

  private readonly inclusion = computed(() => {
    const addon = this.details.addon();
    return addon ? findMissingInclusion(addon, this.details.services()) : undefined;
  });
  protected readonly notice = computed(() => {
    const addon = this.details.addon();
    const missing = this.wording.getWording(LinkKey.INCLUSION_TOASTER);
    const coming = this.wording.getWording(LinkKey.INCLUSION_ACTIVATION);
    return addon && toNotice(addon, this.balance(), this.inclusion(), { missing, coming });
  });
  protected readonly noticeButton = computed(() => {
    const addon = this.details.addon();
    if (!addon || !this.notice()) return '';
    // what is under way must not be ordered again
    if (this.inclusion()) return this.inclusion()?.isComing ? '' : 'buttons.more';
    return this.addons.getButtonWarningText(addon, this.notice()?.mirrorState, true);
  });
  protected readonly notification = computed(
    () => this.readiness().notification || this.additions()?.notification || '',
  );
  /** An eSIM that is ordered already can always be gone on with. */
  private readonly isESimBegun = computed(() => {
    const addon = this.details.addon();
    return !!addon?.continue && isESimAddon(addon.id);
  });
  protected readonly isBlocked = computed(
    () =>
      this.isWaiting() ||
      (!this.isESimBegun() &&
        (!!this.notification() ||
          !!this.inclusion() ||
          !!this.details.addon()?.process ||
          this.activation.isOrdered(this.details.addon()?.id) ||
          !!this.readiness().isPending)),
  );
  protected readonly isOperation = computed(
    () => this.details.addon()?.['@type'] === QualificationItemType.OPERATION_PRODUCT_OFFERING,
  );
  protected readonly submitText = computed(() => {
    if (this.isESimBegun()) return 'buttons.e-sim-continue-install';
    // where a button of its own opens the link, this one orders
    const linkText = this.isOperation() ? this.details.addon()?.hrefText : '';
    return this.readiness().countdown || linkText || this.additions()?.submitButtonText || '';
  });

  private code: string;
  /** The add-on that waits for the one on screen. */
  private returnCode: string | null = null;

  constructor() {
    inject(IconRegistry).registerIcon([RoamingIcon, ServicesIcon]);
    const handedOver = inject(NavigationDataService).take<AddonItem>(catalogue.pages.details.url);
    this.code = handedOver?.id ?? inject(ActivatedRoute).snapshot.queryParamMap.get('code') ?? '';
    if (handedOver) this.details.show(handedOver);

    toObservable(this.details.addon)
      .pipe(
        filter((addon) => addon !== null),
        switchMap((addon) => this.prepare(addon)),
        takeUntilDestroyed(),
      )
      .subscribe();
    toObservable(this.inclusion)
      .pipe(
        switchMap((inclusion) => (inclusion?.isComing ? timer(UNDER_WAY_TIME) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.load());
    inject(DoubleDataSimService)
      .accepted$.pipe(
        filter((code) => code === this.details.addon()?.id),
        delay(READING_TIME),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.leave());
    merge(
      this.addons.changed$,
      this.shared.addonPush$.pipe(switchMap(() => this.addons.deleteAddonsFromDB())),
    )
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
    this.shared
      .getRedirectUrlData()
      .pipe(
        whileOnView(),
        filter((redirect) => redirect?.name === DeepLinkPath.SERVICE_DESCRIPTION),
      )
      .subscribe((redirect) => {
        this.shared.setRedirectUrlData(null);
        this.open(redirect?.value ?? '', true);
      });
  }

  ionViewWillEnter(): void {
    if (this.code) this.load();
    else void this.navigation.navigateRoot(catalogue.url);
  }

  protected load(isFromLink = false): void {
    const { code } = this;
    this.details.read(code).subscribe((addon) => {
      if (addon && isFromLink) {
        this.analytics.logEntityDetailsEvent({ title: addon.name, code, type: EntityDetailsType.ADDONS });
      }
      // what is ordered here may leave the list by that; the page goes once the drawer has told the outcome
      const isWanted = code === this.code && this.isOnView() && !this.isWaiting();
      if (!addon && isWanted) this.redirection.entityNotFound(NOT_FOUND);
    });
  }

  protected submit(): void {
    const addon = this.details.addon();
    const additions = this.additions();
    if (!addon || !additions || this.isBlocked()) return;
    this.follow(
      this.orders.submit(addon, additions, this.readiness().packageStep).pipe(
        tap(() => {
          const isTransfer = additions.specificService === OperationServiceGroup.MONEY_TRANSFER;
          if (isTransfer) this.balanceChanges.next();
        }),
      ),
    );
  }

  protected logDescription(title: string): void {
    this.analytics.logEvent(AddonsEvent.ADDONS_DETAILS, { title });
  }

  protected learnMore(): void {
    this.browser.openBrowser(this.details.addon()?.href ?? '').subscribe();
  }

  protected acceptNotice(): void {
    const addon = this.details.addon();
    if (!addon) return;
    switch (this.noticeButton()) {
      case 'buttons.top-up':
        return this.topUp(addon);
      case 'buttons.activate':
        return this.change({ addon, isUltraActivation: true });
      case 'buttons.reactivate-service':
        return this.change({ addon, isReactivation: true });
      case 'buttons.more':
        this.openInclusion(addon);
    }
  }

  /** Everything that depends on the number and the hour. */
  private prepare(addon: AddonItem): Observable<unknown> {
    this.additions.set(this.additionsOf.getServiceAdditions(addon, NaN));
    this.readiness.set(READY);
    if (!addon.isNavigationFromEOk) {
      this.diagnostics.findAndCacheIssue(addon.productCharacteristics.serviceCounter || addon.id);
    }
    const balance$ = this.balanceChanges.pipe(
      startWith(undefined),
      switchMap(() => this.balances.getBalanceInfo(addon).pipe(catchError(() => EMPTY))),
      tap((balance) => {
        this.balance.set(balance);
        this.additions.set(this.additionsOf.getServiceAdditions(addon, balance));
        this.refill.setTopUpState({ cost: addon.price.recurrent.value - balance, isOpenTopUp: false });
      }),
    );
    const readiness$ = this.readinessOf.watch(addon).pipe(
      tap((readiness) => {
        this.readiness.set(readiness);
        if (readiness.isOver) this.refresh();
      }),
    );
    return merge(balance$, readiness$);
  }

  private open(code: string, isFromLink = false): void {
    this.code = code;
    this.load(isFromLink);
  }

  private refresh(): void {
    this.addons.deleteAddonsFromDB().subscribe(() => this.load());
  }

  private change(change: AddonChange): void {
    this.follow(this.orders.change(change, this.additions() ?? {}));
  }

  /** Once the order is accepted and the drawer gone, there is nothing more to do here. */
  private follow(order: Observable<boolean>): void {
    if (this.isWaiting()) return;
    this.isWaiting.set(true);
    order.pipe(finalize(() => this.isWaiting.set(false))).subscribe({
      next: (isOrdered) => isOrdered && this.leave(),
      error: (failure) => this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
    });
  }

  private leave(): void {
    if (!this.isOnView()) return;
    if (!this.returnCode) return void this.navigation.pop();
    this.open(this.returnCode);
    this.returnCode = null;
  }

  private openInclusion({ id }: AddonItem): void {
    const inclusion = this.inclusion();
    if (!inclusion) return;
    this.analytics.logEvent(AddonsEvent.INCLUSION_DETAILS, { addons_name: inclusion.name });
    this.returnCode = id;
    this.open(inclusion.id);
  }

  /** A suspended add-on comes back by itself once it is paid for. */
  private topUp({ id, ultra }: AddonItem): void {
    this.refill.setTopUpState({ cost: this.notice()?.cost });
    if (!ultra) return;
    const isOther$ = this.refill.getTopUpState();
    this.shared
      .getPaymentStatus()
      .pipe(
        take(1),
        takeUntil(isOther$),
        switchMap((isPaid) => (isPaid ? this.ultra.updateDB(id) : of(null))),
      )
      .subscribe((row) => row && this.load());
  }
}
