/*
 * Holds the state of the dashboard in one signal and lets the template and the computed flags read
 * from it. The events service sends partial changes, which are merged over what is there, so each
 * part of the page can appear as soon as its own data has come. Pulling to refresh, reloading and
 * switching numbers do not load anything here; they are passed to that same service, and their
 * results come back through the same stream. Sorting works beside this on its own snapshot of the
 * zones. The back button closes the panel first and leaves the app only if there was nothing to
 * close.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { RefresherCustomEvent } from '@ionic/angular';
import { map, timer } from 'rxjs';
import { BalanceService } from '../../../core/account/balance.service';
import { EOkService } from '../../../core/account/e-ok.service';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { SplashService } from '../../../core/account/splash.service';
import { onBackButton } from '../../../core/common/back-button';
import { ContentTechScreenService } from '../../../core/middleware/content-tech-screen.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { EOkState } from '../../../core/tables/e-ok';
import { PushActionCode } from '../../../device/notifications/tables/push-action-code';
import { APP } from '../../../device/plugins/app';
import { VibrationService } from '../../../device/vibration.service';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { PageComponent } from '../../../shell/page/page.component';
import { BalanceComponent } from '../../components/balance/balance.component';
import { CountersSortingComponent } from '../../components/counters-sorting/counters-sorting.component';
import { CountersComponent } from '../../components/counters/counters.component';
import { DiagnosticsCardComponent } from '../../components/diagnostics-card/diagnostics-card.component';
import { EOkHeaderComponent } from '../../components/e-ok-header/e-ok-header.component';
import { EOkIndicationComponent } from '../../components/e-ok-indication/e-ok-indication.component';
import { HomeCardsComponent } from '../../components/home-cards/home-cards.component';
import { HomeFeedComponent } from '../../components/home-feed/home-feed.component';
import { HomeVoiceComponent } from '../../components/home-voice/home-voice.component';
import { NavigationPanelComponent } from '../../components/navigation-panel/navigation-panel.component';
import { CountersOrderService } from '../../services/counters-order.service';
import { HomeBlocks, LOADING_BLOCKS } from '../../services/home-blocks';
import { HomeEventsService } from '../../services/home-events.service';
import { HomeReloadsService, REFRESH_DURATION } from '../../services/home-reloads.service';
import { HomeStartService } from '../../services/home-start.service';
import { HomeTapsService } from '../../services/home-taps.service';

/** The dashboard: the money and the allowances of the active number, at a glance. */
@Component({
  selector: 'app-home',
  imports: [
    BalanceComponent,
    CountersComponent,
    CountersSortingComponent,
    DiagnosticsCardComponent,
    EOkHeaderComponent,
    EOkIndicationComponent,
    HomeCardsComponent,
    HomeFeedComponent,
    HomeVoiceComponent,
    NavigationPanelComponent,
    NgTemplateOutlet,
    PageComponent,
    RkCardComponent,
    RkIconComponent,
    RkMotionDirective,
    RkSkeletonComponent,
  ],
  providers: [HomeEventsService, HomeReloadsService, HomeStartService],
  templateUrl: './home.component.html',
  styleUrl: './home.component.scss',
  host: { '[class.issue]': 'isIssueBackground()' },
})
export class HomeComponent {
  private readonly app = inject(APP);
  private readonly destroyRef = inject(DestroyRef);
  private readonly events = inject(HomeEventsService);
  private readonly order = inject(CountersOrderService);
  private readonly session = inject(SessionService);
  private readonly start = inject(HomeStartService);
  private readonly vibration = inject(VibrationService);

  protected readonly taps = inject(HomeTapsService);
  protected readonly catalog = inject(CatalogConstants);
  protected readonly animations = AppAnimations;
  /**
   * The single source for the page's figures. It is replaced by a new object at each change and
   * not altered in place, otherwise the computed flags would not notice.
   */
  protected readonly blocks = signal<HomeBlocks>(withLastMoney(inject(BalanceService).lastSeen));
  protected readonly currentPushType = signal<PushActionCode | null>(null);
  /**
   * The emitted account serves only as a signal to ask the session again. The value is undefined
   * until the first one has come.
   */
  protected readonly number = toSignal(
    this.session.selectedAccount$.pipe(map(() => this.session.getSession())),
  );
  /**
   * The blocks are an object from the start, so reading them does not decide the result. It makes
   * the computed depend on them, and session.isPOP is read anew whenever they change.
   */
  protected readonly isPOP = computed(() => !!this.blocks() && this.session.isPOP);
  /**
   * With requireSync the state has to be there at the moment of subscribing; Angular throws if it
   * is not.
   */
  private readonly check = toSignal(inject(EOkService).getEOkState(), { requireSync: true });
  /** Only what was found changes the page's colours, not the check itself. */
  protected readonly isIssueBackground = computed(() => this.check().state === EOkState.ERROR);
  /** No figures could be loaded. Only the card of the allowances says so. */
  protected readonly isFailed = inject(ContentTechScreenService).areFiguresMissing;
  /** Hides the placeholders, which would look as if something were still loading beside the error. */
  protected readonly hasNoFigures = computed(() => this.isFailed() && this.blocks().mainBalance === null);
  /** The two small cards are there, or cannot come. */
  protected readonly areStepsKnown = computed(() => !!this.blocks().dynamicCards || this.blocks().hasNoPlan);
  /** The rest of the page is ready. It does not wait for the two small cards if they take longer. */
  protected readonly isFeedKnown = computed(() => this.areStepsKnown() || this.blocks().isQuickAccessReady);
  protected readonly isDecided = this.start.isDecided;
  protected readonly isEOkCompleted = signal(false);
  protected readonly isRefreshStarted = signal(false);
  /**
   * The zones while they are being sorted. A copy, as a load that ends meanwhile must not undo the sorting.
   */
  protected readonly sortedZones = signal<HomeBlocks['countersByZone']>(null);
  protected readonly isSplash = toSignal(inject(SplashService).getSplashAnimationState(), {
    requireSync: true,
  });

  protected readonly diagnosticsCard = viewChild(DiagnosticsCardComponent);
  /**
   * Undefined while the template does not show the panel, which goBack has to allow for.
   */
  protected readonly panel = viewChild(NavigationPanelComponent);

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
    this.start.start();
    // The merge is shallow. A change with only mainBalance leaves the other blocks alone, but a
    // key that is present replaces the old value whole, even with null. Nested values therefore
    // have to arrive complete.
    this.events
      .getBlocks()
      .pipe(takeUntilDestroyed())
      .subscribe((changes) => this.blocks.update((blocks) => ({ ...blocks, ...changes })));
    // Only the latest type is kept, and a null clears it.
    this.events
      .getPushActions()
      .pipe(takeUntilDestroyed())
      .subscribe((type) => this.currentPushType.set(type));
    onBackButton(() => this.goBack());
  }

  /**
   * The indicator goes away after a fixed time and does not wait for the figures, which arrive
   * through the blocks whenever they are ready.
   */
  protected refresh({ target }: RefresherCustomEvent): void {
    this.vibration.vibrate();
    this.events.handleRefresh();
    // This runs outside the injection context, so takeUntilDestroyed needs the DestroyRef handed
    // to it. If the page is destroyed first, the timer is dropped and the refresher is not touched
    // any more.
    timer(REFRESH_DURATION)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        void target.complete();
        this.isRefreshStarted.set(false);
      });
  }

  /**
   * Takes the same way as switchTo, but with null in place of an entry, as no other number was
   * chosen.
   */
  protected reload(): void {
    this.events.handleSessionChanging(null);
  }

  /**
   * The zones are read once, so the value that the sorting was opened with is also the one that is
   * kept. If the service answers with a falsy value, sortedZones stays as it was.
   */
  protected openSorting(): void {
    const { countersByZone } = this.blocks();
    if (this.taps.handleOpenCountersSorting(countersByZone)) this.sortedZones.set(countersByZone);
  }

  /**
   * Sorts the zones that are in the blocks now, not the snapshot, so figures that were loaded
   * during the sorting are kept. Zones that are still null are sorted as an empty list.
   */
  protected sortCounters(): void {
    this.blocks.update((blocks) => ({
      ...blocks,
      countersByZone: this.order.sort(blocks.countersByZone ?? []),
    }));
  }

  protected switchTo(entry: RelatedPartyEntry): void {
    // A shallow copy, so that the handler does not hold the very object that the panel's list
    // uses.
    this.events.handleSessionChanging({ ...entry });
  }

  /**
   * A missing panel counts as nothing to close, so the app exits then, too.
   */
  private goBack(): void {
    if (!this.panel()?.closeOnBack()) void this.app.exitApp();
  }
}

/** Most people come for their balance, so the last known one shows until the new one has come. */
function withLastMoney(seen: BalanceService['lastSeen']): HomeBlocks {
  // The two money fields come after the spread, or the loading values would overwrite them. With a
  // last amount of 120 the page starts with mainBalance 120 and all else loading; hasNoFigures
  // then stays false even if the load fails, as the balance is not null. With nothing seen, the
  // shared constant itself is returned, so it must not be changed in place.
  return seen ? { ...LOADING_BLOCKS, mainBalance: seen.amount, balanceAt: seen.at } : LOADING_BLOCKS;
}
