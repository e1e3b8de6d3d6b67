/*
 * Joins the counters of the active number with the end dates known from its add-ons, and scrolls
 * to the category that was asked for. The allowances come from a state object that this component
 * provides itself, pass through CountersService, and are read by the template as `counters`. The
 * same allowances also start the delayed scroll, which finds its target in the rendered elements
 * and passes the offset to SharedService. Taps on a counter's info end in a drawer with texts from
 * WordingService.
 */
import { Component, ElementRef, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, switchMap, timer } from 'rxjs';
import { CountersService } from '../../../core/account/counters.service';
import { SharedService } from '../../../core/bus/shared.service';
import { WordingService } from '../../../core/settings/wording.service';
import { AddonItem } from '../../../core/tables/addon-item';
import { CounterCategory, CounterTitleKey, CounterZone } from '../../../core/tables/counters';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ProductsTabEvent } from '../../../device/analytics/tables/products-event';
import { RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerService } from '../../../kit/drawer/drawer.service';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { InfoComponent } from '../../../shell/info/info.component';
import { AllowancesState } from '../../services/allowances-state';
import { scrollOffsetOf } from '../../services/scroll-point';
import { AllowancesCategoryComponent } from './allowances-category.component';
import { AllowancesSkeletonComponent } from './allowances-skeleton.component';

/**
 * Pairs the category value that counters carry with the translation key of its title.
 */
const CATEGORIES = [
  { type: CounterCategory.INTERNET, title: CounterTitleKey.INTERNET },
  { type: CounterCategory.MINUTE, title: CounterTitleKey.CALLS },
  { type: CounterCategory.SMS, title: CounterTitleKey.SMS },
] as const;

/** Milliseconds after which all cards have come in, and a link can scroll to one. */
const SCROLL_DELAY = 1000;
/** Scrolling takes longer if the way is longer than this many pixels. */
const NEAR = 200;
const NEAR_DURATION = 1000;
const FAR_DURATION = 1500;

/** What is left of the package and the add-ons of the active number, zone by zone. */
@Component({
  selector: 'app-allowances-details',
  imports: [
    AllowancesCategoryComponent,
    AllowancesSkeletonComponent,
    ContentTechErrorComponent,
    RkBubbleComponent,
    RkButtonComponent,
    RkEmptyPageComponent,
    RkIconComponent,
    RkMotionDirective,
    TranslatePipe,
  ],
  providers: [AllowancesState],
  templateUrl: './allowances-details.component.html',
  styleUrl: './allowances-details.component.scss',
})
export class AllowancesDetailsComponent {
  /** The number's add-ons, which know best when their counters end. */
  readonly addons = input<readonly AddonItem[]>([]);

  private readonly countersService = inject(CountersService);
  private readonly drawers = inject(DrawerService);
  /**
   * The search for a category to scroll to starts here, so it finds only blocks inside this
   * component.
   */
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly navigation = inject(NavController);
  private readonly shared = inject(SharedService);
  private readonly wording = inject(WordingService);

  /**
   * Comes from the component's own `providers`, so it is created and destroyed with this instance
   * and not shared with another one.
   */
  protected readonly state = inject(AllowancesState);
  protected readonly request = MwProfile.COUNTERS_DPI;
  protected readonly roaming = CounterZone.ROAMING;
  protected readonly categories = CATEGORIES;
  protected readonly fade = AppAnimations.confirmationSpinner;
  protected readonly zoneNote = computed(() => this.wording.getWording(LinkKey.INFO_TIME_ZONE).link);
  /**
   * Depends on both the add-ons and the allowances, so it does not matter which arrives first: the
   * end dates are set again when either changes.
   */
  protected readonly counters = computed(() => {
    const counters = this.state.allowances()?.counters;
    // Without counters, the missing value is passed on as it is, and the service is not called.
    return counters && this.countersService.setActualEndDateTime(this.addons(), counters);
  });

  constructor() {
    // The constructor runs before the template is first drawn, so the icon is registered by the
    // time it is needed.
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
    inject(AnalyticsService).logEvent(ProductsTabEvent.USAGE_TAB);
    // Must stay in the constructor, as `toObservable` and `takeUntilDestroyed` need an injection
    // context here. Each new value restarts the wait: allowances at 0 and at 400 ms give one
    // scroll, at 1400 ms. `takeUntilDestroyed` comes last so that it also ends a timer that is
    // still running.
    toObservable(this.state.allowances)
      .pipe(
        filter(Boolean),
        switchMap(() => timer(SCROLL_DELAY)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.scrollToRequest());
  }

  protected openAddons(): void {
    void this.navigation.navigateForward(Routes.main.pages.addons.url);
  }

  /**
   * Looks up the text of each key and joins them into one string with markup between: two keys
   * give 'first<br>second', a single key gives its text alone.
   */
  protected showDirections(keys: readonly string[]): void {
    this.drawers
      .init(InfoComponent, {
        title: this.wording.getWording(LinkKey.COUNTER_INFO_MODAL).name,
        isDismissible: true,
        bindings: {
          infoDescription: keys.map((key) => this.wording.getWording(key).link).join('<br>'),
          tertiaryButtonText: 'buttons.ok',
        },
      })
      .subscribe();
  }

  /**
   * Relies on the id of a block being its category type. A category without counters still has its
   * host element but no children, so the child count skips it, and the first filled block wins.
   * Without a request the category is undefined, which equals no id, and nothing scrolls.
   */
  private scrollToRequest(): void {
    const category = this.state.request()?.categoryType;
    const block = [...this.host.querySelectorAll('app-allowances-category')].find(
      ({ id, childElementCount }) => id === category && childElementCount > 0,
    );
    // Covers the case that no block was found, and narrows the type from Element for the call
    // below.
    if (!(block instanceof HTMLElement)) return;
    const y = scrollOffsetOf(block);
    // The comparison is strict: an offset of 200 still takes the near duration, 201 the far one.
    this.shared.setScrollToPoint({ x: 0, y, duration: y > NEAR ? FAR_DURATION : NEAR_DURATION });
  }
}
