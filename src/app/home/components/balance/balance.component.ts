import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { formatDay } from '../../../core/common/dates';
import { formatInKyiv } from '../../../core/common/kyiv-time';
import { ContentTechScreenService } from '../../../core/middleware/content-tech-screen.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { HomeEvent } from '../../../device/analytics/tables/home-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { DrawerService } from '../../../kit/drawer/drawer.service';
import { CoinsIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { TechScreenType } from '../../../shell/content-tech-error/tech-screen-type';
import { InfoComponent } from '../../../shell/info/info.component';
import { injectCountedBalance } from '../../../shell/money/counted-balance';
import { CurrencyFormatterPipe } from '../../../shell/money/currency-formatter.pipe';
import { SliderDotsComponent } from '../../../shell/slider-dots/slider-dots.component';
import { SliderComponent } from '../../../shell/slider/slider.component';
import { BalanceSkeletonComponent } from './balance-skeleton.component';

interface BalanceSlide {
  /** Translation key. */
  readonly title: string;
  readonly value: number;
  /** The last day of the money, such as "19.04.26". */
  readonly end?: string;
}

const MAIN_BALANCE = 'balance.title';

/** The money on the active number: the main balance, and what else it can spend. */
@Component({
  selector: 'app-balance',
  imports: [
    BalanceSkeletonComponent,
    ContentTechErrorComponent,
    CurrencyFormatterPipe,
    NgTemplateOutlet,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkMotionDirective,
    SliderComponent,
    SliderDotsComponent,
    TranslatePipe,
  ],
  templateUrl: './balance.component.html',
  styleUrl: './balance.component.scss',
})
export class BalanceComponent {
  readonly mainBalance = input<number | null>(null);
  /** When the main balance was last known, in milliseconds. Null while it is up to date. */
  readonly seenAt = input<number | null>(null);
  /** The operator sent no balance. An error stands in its place, with a button to try again. */
  readonly isMissing = input(false);
  readonly additionalBalance = input<number | null>(null);
  readonly amaEndTime = input('');
  readonly limitBalance = input<number | null>(null);
  /** The credit of a postpaid number is used up. Only then a slide shows it. */
  readonly isLimitBalance = input(false);
  readonly isPOP = input(false);
  /** Title of the details: a translation key. */
  readonly infoTitle = input('');
  readonly infoDescription = input<string>();
  /** Makes "Top up" less prominent, because a card above asks for something more urgent. */
  readonly isQuiet = input(false);
  /** The top-up is loading. */
  readonly isTopUpOpening = input(false);
  readonly topUp = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly drawers = inject(DrawerService);
  private readonly translate = inject(TranslateService);

  protected readonly ids = AutotestId;
  protected readonly mainTitle = MAIN_BALANCE;
  protected readonly request = MwProfile.COUNTERS_DPI;
  protected readonly smallError = TechScreenType.SMALL;
  protected readonly fade = AppAnimations.confirmationSpinner;
  /** Only fades in: when the subscriber switches, the last number's figures must be gone at once. */
  protected readonly appear = AppAnimations.greetingAppearance;
  private readonly areFiguresMissing = inject(ContentTechScreenService).areFiguresMissing;
  protected readonly techError = computed(() => this.areFiguresMissing() || this.isMissing());

  private readonly countedBalance = injectCountedBalance(this.mainBalance);
  private readonly otherMoney = computed(() => {
    if (!this.isPOP()) return { title: 'ama.title', value: this.additionalBalance(), end: this.amaEnd() };
    return { title: 'limit.title', value: this.isLimitBalance() ? this.limitBalance() : null };
  });
  protected readonly balanceSlider = computed(() =>
    [{ title: MAIN_BALANCE, value: this.countedBalance() }, this.otherMoney()].filter(
      (slide): slide is BalanceSlide => Number.isFinite(slide.value),
    ),
  );
  /** The time of day for a balance from today, the date for an older one. */
  protected readonly seen = computed(() => {
    const at = this.seenAt();
    if (at === null) return null;
    const moment = new Date(at);
    const day = formatDay(moment);
    return day === formatDay(new Date()) ? moment.toTimeString().slice(0, 5) : day;
  });
  protected readonly selectedIndex = linkedSignal({
    source: () => [this.mainBalance(), this.otherMoney()],
    computation: () => 0,
  });

  constructor() {
    inject(IconRegistry).registerIcon([CoinsIcon]);
  }

  protected onSlideChanged(index: number): void {
    if (index === this.selectedIndex()) return;
    this.analytics.logEvent(this.selectedIndex() ? HomeEvent.EXTRA_ACCOUNT_SWIPE : HomeEvent.BALANCE_SWIPE);
    this.selectedIndex.set(index);
  }

  protected goToTopUp(): void {
    this.analytics.logEvent(HomeEvent.BALANCE_TOP_UP);
    this.topUp.emit();
  }

  protected onOpenModal(): void {
    this.analytics.logEvent(HomeEvent.EXTRA_ACCOUNT_DETAILS);
    const textOf = (key?: string): string => (key ? this.translate.instant(key) : '');
    this.drawers
      .init(InfoComponent, {
        isDismissible: true,
        bindings: {
          isFullHeight: true,
          icon: 'savings_hi_light',
          infoTitle: textOf(this.infoTitle()),
          infoDescription: textOf(this.infoDescription()),
          primaryButtonText: 'buttons.ok',
        },
      })
      .subscribe();
  }

  private amaEnd(): string {
    const end = formatInKyiv(this.amaEndTime());
    return end.slice(0, 6) + end.slice(-2);
  }
}
