import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { CounterCategory, CounterUnit, CounterZoneGroup } from '../../../core/tables/counters';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { HomeEvent } from '../../../device/analytics/tables/home-event';
import { DataIcon, InternationalIcon, RoamingIcon } from '../../../kit/icons/app-icons';
import { CallIcon, HomeIcon, SmsIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { UnlimitedIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { AnimationState } from '../../../kit/motion/animation-state';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkProgressBarComponent } from '../../../kit/progress-bar/rk-progress-bar.component';
import { counterColor } from '../../../shell/counters/counter-colors';
import { GbToMbPipe } from '../../../shell/counters/gb-to-mb.pipe';
import { IsCounterMaximumPipe } from '../../../shell/counters/is-counter-maximum.pipe';
import { NotUnlimitedPipe } from '../../../shell/counters/not-unlimited.pipe';
import { UnitsFormatterPipe } from '../../../shell/counters/units-formatter.pipe';
import { HomePresentationService } from '../../services/home-presentation.service';
import { CounterAutotestIdPipe } from './counter-autotest-id.pipe';
import { IsBonusesCounterPipe } from './is-bonuses-counter.pipe';
import { lastDay } from './last-day';

const ALLOWANCES_TAB = 'products.tabs.allowances';

/** A figure with more characters than this, its unit included, is written smaller. */
const SHORT = 6;
const LONG = 7;

/** What is left of each allowance in one zone. A tap opens the details. */
@Component({
  selector: 'app-counters-details',
  imports: [
    CounterAutotestIdPipe,
    GbToMbPipe,
    IsBonusesCounterPipe,
    IsCounterMaximumPipe,
    NgTemplateOutlet,
    NotUnlimitedPipe,
    RkIconComponent,
    RkMotionDirective,
    RkProgressBarComponent,
    TranslatePipe,
    UnitsFormatterPipe,
  ],
  templateUrl: './counters-details.component.html',
  styleUrl: './counters-details.component.scss',
})
export class CountersDetailsComponent {
  readonly zoneCounters = input<CounterZoneGroup>();
  readonly index = input<number>();
  /** The index of the slide in view. All others are faded out. */
  readonly activeIndex = input<number>();
  /** The card is shown to be sorted, so taps do not open the details. */
  readonly isSortingAvailable = input(false, { transform: booleanAttribute });

  private readonly analytics = inject(AnalyticsService);
  private readonly presentation = inject(HomePresentationService);
  private readonly shared = inject(SharedService);

  protected readonly ids = AutotestId;
  protected readonly data = CounterCategory.INTERNET;
  protected readonly gigabytes = CounterUnit.GB;
  protected readonly colorOf = counterColor;
  protected readonly fade = AppAnimations.fadeInOutByState;
  protected readonly timing = { enterDuration: 200, enterDelay: 0, leaveDuration: 100, leaveDelay: 0 };
  protected readonly state = computed(() =>
    this.activeIndex() === this.index() ? AnimationState.IN : AnimationState.OUT,
  );

  /** The last day of each counter, in the order of the counters. */
  protected readonly ends = computed(() =>
    (this.zoneCounters()?.counters ?? []).map(({ items: [first] }) => lastDay(first)),
  );
  /** The last day, if it is the same for all counters: then it is written only once. */
  protected readonly commonEnd = computed(() => {
    const [first, ...others] = this.ends();
    return others.every((end) => end === first) ? first : '';
  });

  constructor() {
    inject(IconRegistry).registerIcon([
      CallIcon,
      DataIcon,
      HomeIcon,
      InternationalIcon,
      RoamingIcon,
      SmsIcon,
      UnlimitedIcon,
    ]);
  }

  /** Long figures are written smaller, so that three fit side by side. */
  protected sizeOf(left: number | string, unit: string): string {
    const { length } = left + unit;
    if (length > LONG) return 'longer';
    return length > SHORT ? 'long' : '';
  }

  protected routeTo(zone: string, categoryType: string): void {
    if (this.isSortingAvailable()) return;
    this.analytics.logEvent(HomeEvent.ALLOWANCES + categoryType);
    this.shared.setProductsTabData({ tab: ALLOWANCES_TAB, zone, categoryType });
    void this.presentation.handleNavigateForward(Routes.main.pages.products.url);
  }
}
