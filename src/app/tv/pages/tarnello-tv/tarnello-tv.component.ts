/*
 * Loads the TV page, keeps it in one signal, and derives from it what the number has, which tariff
 * is suspended and which picture is on top. Fresh data come in two ways: load asks for the whole
 * page at the start, after a return and when the presentation changes, while a change of
 * subscriptions only renews the page already held. Both end in show, which replaces the page, logs
 * it and asks again how much money a suspended tariff lacks. After that the open tariff is passed
 * once more through SharedService, from which the details page reads it. Orders and resumptions
 * are left to the flow service.
 */
import { Component, ElementRef, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, Subscription, catchError, filter, merge } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvPlan, TarnelloTvSubscriptionState } from '../../../addons/tables/tarnello-tv';
import { SharedService } from '../../../core/bus/shared.service';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { injectOnView, whileOnView } from '../../../core/common/on-view';
import { injectReturns } from '../../../core/common/returns';
import { WordingService } from '../../../core/settings/wording.service';
import { AddonItem } from '../../../core/tables/addon-item';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { SettingKey } from '../../../core/tables/setting-key';
import { TvEvent, TvEventValue } from '../../../device/analytics/tables/sim-event';
import { RedirectionService } from '../../../device/links/redirection.service';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkAccordionComponent } from '../../../kit/accordion/rk-accordion.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import {
  CoinsIcon,
  NumberOneIcon,
  NumberThreeIcon,
  NumberTwoIcon,
  WarningIcon,
} from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkSeparatorComponent } from '../../../kit/layout/rk-separator.component';
import { RkLottieComponent } from '../../../kit/lottie/rk-lottie.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonTemplateComponent } from '../../../shell/skeleton-template/skeleton-template.component';
import { SliderComponent } from '../../../shell/slider/slider.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { TvTariffComponent } from '../../components/tv-tariff/tv-tariff.component';
import { TarnelloTvFlowService } from '../../services/tarnello-tv-flow.service';
import { TarnelloTvLoggingService } from '../../services/tarnello-tv-logging.service';
import { TarnelloTvMoneyService } from '../../services/tarnello-tv-money.service';
import { TarnelloTvPage, TarnelloTvPageService } from '../../services/tarnello-tv-page.service';
import { TarnelloTvPresentationService } from '../../services/tarnello-tv-presentation.service';

const { tarnelloTv } = Routes.main.pages.addons.pages;
const DEFAULT_PICTURE = '/assets/images/others/add-on-default.webp';
const NOT_FOUND = 'goFromPushNoAvailableService';

/** Sells TV, and shows what the number has of it. */
@Component({
  selector: 'app-tarnello-tv',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    RkAccordionComponent,
    RkButtonComponent,
    RkCardComponent,
    RkDashboardCardComponent,
    RkIconComponent,
    RkLottieComponent,
    RkMotionDirective,
    RkNotifyCardComponent,
    RkSeparatorComponent,
    SkeletonTemplateComponent,
    SliderComponent,
    ToolbarComponent,
    TranslatePipe,
    TvTariffComponent,
  ],
  templateUrl: './tarnello-tv.component.html',
  styleUrl: './tarnello-tv.component.scss',
})
export class TarnelloTvComponent {
  private readonly flows = inject(TarnelloTvFlowService);
  /**
   * Tells whether this page is the one on screen. It can stay alive beneath the page of a tariff
   * and still load.
   */
  private readonly isOnView = injectOnView();
  private readonly logging = inject(TarnelloTvLoggingService);
  private readonly money = inject(TarnelloTvMoneyService);
  private readonly navigation = inject(NavController);
  private readonly pages = inject(TarnelloTvPageService);
  private readonly redirection = inject(RedirectionService);
  private readonly shared = inject(SharedService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);
  private readonly wording = inject(WordingService);

  protected readonly types = ToolbarType;
  protected readonly profile = MwProfile.TARNELLO_TV_SUBSCRIPTIONS;
  protected readonly fade = AppAnimations.tarnelloTvFadeIn;
  protected readonly isBusy = this.flows.isBusy;
  /** The tariff whose button was tapped last. */
  protected readonly wantedId = signal<TarnelloTvPlan['id'] | null>(null);

  /**
   * Null until the first load succeeds. A later failure leaves the last page in place.
   */
  protected readonly page = signal<TarnelloTvPage | null>(null);
  protected readonly isFailed = signal(false);
  /** The opening animation has ended. The page then shows, even if it is still loading. */
  protected readonly isIntroOver = signal(false);
  /**
   * Read once, when the page is created. It serves only as a first guess until the real list of
   * plans is there.
   */
  private readonly isKnownSubscriber = this.subscriptions.activeTarnelloTvSubscriptions.length > 0;
  /**
   * Once a page is loaded its list of active items decides; before that the guess from the known
   * subscriptions does.
   */
  protected readonly isNotUsedTarnelloTv = computed(() => {
    const page = this.page();
    return page ? !page.plans.activeItems.length : !this.isKnownSubscriber;
  });
  protected readonly defaultPicture = DEFAULT_PICTURE;
  /**
   * Can be overwritten from outside the computation, and goes back to the picture of the header
   * when a new page is set. The || also replaces an empty address, which toHeader gives when the
   * head has no icon.
   */
  protected readonly picture = linkedSignal(() => this.page()?.header.headerImgSrc || DEFAULT_PICTURE);
  protected readonly severalTariffsWarning = computed(
    () => this.wording.getWording(SettingKey.TARNELLO_TV_FEW_ACTIVE).link,
  );
  protected readonly notifyCardConfig = computed(() =>
    this.wording.getWording(LinkKey.TARNELLO_TV_SUSPENDED),
  );
  /**
   * The index of the slide that was logged last. It starts at 0, so the first slide is not logged
   * until the user comes back to it.
   */
  protected readonly slide = signal(0);
  /**
   * Hryvnias that are missing for the suspended tariff. 0 if they have come, but the tariff is still
   * suspended.
   */
  protected readonly suspendedTopUpValue = signal<number | null>(null);
  /**
   * If several tariffs are suspended, the first in the list is taken. It is undefined when there
   * is none or no page yet.
   */
  protected readonly suspendedTariff = computed(() =>
    this.page()?.plans.activeItems.find(({ state }) => state === TarnelloTvSubscriptionState.SUSPENDED),
  );

  /**
   * A required query throws when it is read before the view exists. The method show reads it only
   * if an earlier page was already there, so a first load that answers inside the constructor does
   * not touch it.
   */
  private readonly frame = viewChild.required(PageComponent);
  private readonly tariffs = viewChild<ElementRef<HTMLElement>>('tariffs');
  /**
   * Taken once when the page is created and kept, because each later load passes the same item
   * again.
   */
  private readonly addon = inject(NavigationDataService).take<AddonItem>(tarnelloTv.url);
  private loading?: Subscription;
  /** The tariff whose own page was opened last. */
  private openedId?: TarnelloTvPlan['id'];

  constructor() {
    inject(IconRegistry).registerIcon([
      CoinsIcon,
      NumberOneIcon,
      NumberTwoIcon,
      NumberThreeIcon,
      WarningIcon,
    ]);
    // Stands after the field initialisers, since load and show use the signals and services set up
    // there.
    this.load();
    const router = inject(Router);
    // also after a return from the page of a tariff, whose data come from this page
    merge(
      injectReturns(() => router.url.startsWith(tarnelloTv.url)),
      inject(TarnelloTvPresentationService).changed$,
    )
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
    // A change of subscriptions needs no new load: the page already held is renewed. Without a
    // page there is nothing to renew, and the load brings the first one.
    this.subscriptions.changes$.pipe(takeUntilDestroyed()).subscribe(() => {
      const page = this.page();
      if (!page) return;
      // The page must be set first, because renewDetails looks for the open tariff in the page
      // signal.
      this.show(this.pages.renew(page));
      this.renewDetails();
    });
    this.shared
      .getRedirectUrlData()
      .pipe(
        whileOnView(),
        filter((redirect) => redirect?.name === DeepLinkPath.SERVICE_DESCRIPTION),
      )
      .subscribe((redirect) => {
        // The link is cleared before it is logged, so that the same redirect is not handled again.
        // The filter above lets no null through.
        this.shared.setRedirectUrlData(null);
        this.logLink(redirect?.value ?? '');
      });
  }

  /**
   * Starts a load and drops the one still running, so that an older answer cannot overwrite a
   * newer one. An empty answer means that there is no such add-on, and the user is sent away, but
   * only while this page is on screen; otherwise the redirection would disturb the page above it.
   * A failure is shown only if no page was loaded before.
   */
  protected load(): void {
    this.isFailed.set(false);
    this.loading?.unsubscribe();
    this.loading = this.pages.load(this.addon).subscribe({
      next: (page) => {
        if (page) {
          this.show(page);
          this.renewDetails();
        } else if (this.isOnView()) this.redirection.entityNotFound(NOT_FOUND);
      },
      // what is on screen stays there
      error: () => this.isFailed.set(!this.page()),
    });
  }

  /**
   * The element is undefined while the list is not drawn. The tap is logged even then, and only
   * the scrolling is left out.
   */
  protected scrollToTariffs(): void {
    this.logging.logEvent(TvEvent.TARNELLO_TV_ANCHOR, { title: this.page()?.header.buttonText });
    this.tariffs()?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'start' });
  }

  /**
   * Repeated reports of the same slide are ignored. If the slider reports 0, 1, 1, 0, two events
   * are logged: one for 1 and one for the return to 0.
   */
  protected logSlide(index: number): void {
    if (index === this.slide()) return;
    this.slide.set(index);
    const title = this.page()?.header.sliderData[index]?.title;
    this.logging.logEvent(TvEvent.TARNELLO_TV_CAROUSEL, { title, order: String(index) });
  }

  /**
   * The tariff is handed over before the navigation starts, because the details page reads it
   * while it is being created and goes back if it finds null. The id is remembered so that
   * renewDetails can later send the same tariff in its new state.
   */
  protected handleTariffDetailsClick(tariff: TarnelloTvPlan): void {
    this.logging.logTariffAction(tariff, TvEventValue.TARIFF_DETAILS);
    this.openedId = tariff.id;
    this.shared.setTarnelloTvTariffTransfer(tariff);
    void this.navigation.navigateForward(tarnelloTv.pages.tvTariffDetails.url);
  }

  /**
   * While another flow is running, wantedId keeps pointing to the tariff that started it. The
   * check stands before the call so that it sees an earlier flow, not the one begun here.
   */
  protected handleTariffActivate(tariff: TarnelloTvPlan): void {
    this.logging.logTariffAction(tariff, TvEventValue.TARIFF_ACTIVATION);
    if (!this.isBusy()) this.wantedId.set(tariff.id);
    this.flows.getBalanceInfo(tariff).subscribe();
  }

  /**
   * Tries to switch the suspended tariff on again. If the flow answers false, the missing sum is
   * asked for anew, as the balance may no longer match what the card says.
   */
  protected onAcceptNotifyCard(): void {
    const tariff = this.suspendedTariff();
    if (!tariff) return;
    if (!this.isBusy()) this.wantedId.set(tariff.id);
    this.flows.resume(tariff).subscribe((isBack) => !isBack && this.checkMoney());
  }

  /**
   * The add-on is looked up only for the log, so a failed lookup ends quietly and does not reach
   * the user.
   */
  private logLink(code: string): void {
    this.pages
      .findAddon()
      .pipe(catchError(() => EMPTY))
      .subscribe((addon) => addon && this.logging.logOpeningByLink(addon, code));
  }

  /** Updates the page of the tariff that is open above this one. */
  private renewDetails(): void {
    // Without a page both lists are empty and nothing is sent. A tariff that was switched on or
    // off may have moved from one list to the other, so both are searched, the active ones first.
    const { activeItems = [], availableItems = [] } = this.page()?.plans ?? {};
    const tariff = [...activeItems, ...availableItems].find(({ id }) => id === this.openedId);
    if (tariff) this.shared.setTarnelloTvTariffTransfer(tariff);
  }

  private show(page: TarnelloTvPage): void {
    // The old page and the id of the old suspended tariff are read before page.set, because
    // suspendedTariff is computed from the page and changes with it.
    const last = this.page();
    const waiting = this.suspendedTariff()?.id;
    this.page.set(page);
    // a tariff that was just switched on stands at the top
    if (last && activeIds(last) !== activeIds(page)) this.frame().scrollToTop();
    this.logging.logSubscriptionEvent(page.plans);
    const tariff = this.suspendedTariff();
    // The sum belongs to one tariff. With another one, or none, it is forgotten; with the same one
    // it stays on the card until the new check answers.
    if (tariff?.id !== waiting) this.suspendedTopUpValue.set(null);
    // Logged only if the suspended tariff is the sole active item.
    if (tariff && page.plans.activeItems.length === 1) this.logging.logListCardNoMoney(tariff);
    this.checkMoney();
  }

  /**
   * Finds out whether a suspended tariff still lacks money. If not, the card offers to switch it on again.
   */
  private checkMoney(): void {
    // With no suspended tariff there is nothing to ask. A failed request changes nothing, so the
    // card keeps the last known sum.
    const tariff = this.suspendedTariff();
    if (!tariff) return;
    this.money
      .findMissingForPeriod(tariff)
      .pipe(catchError(() => EMPTY))
      .subscribe((missing) => {
        // Compares the objects, not the ids. An answer for a tariff object that the page no longer
        // holds is dropped; show has started a check of its own for the new one.
        if (tariff !== this.suspendedTariff()) return;
        // A missing sum is stored as it is. Without one, null stays null, since no lack was ever
        // seen, but an earlier sum becomes 0. So 50 followed by null gives 0, while null as the
        // first answer leaves null.
        this.suspendedTopUpValue.update((asked) => missing ?? (asked === null ? null : 0));
      });
  }
}

/**
 * Joins the ids in list order, so a mere change of order counts as a difference too: "4,9" is not
 * "9,4".
 */
function activeIds({ plans }: TarnelloTvPage): string {
  return plans.activeItems.map(({ id }) => id).join();
}
