import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ContentTechScreenService } from '../../../core/middleware/content-tech-screen.service';
import { CounterZoneGroup } from '../../../core/tables/counters';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { HomeEvent } from '../../../device/analytics/tables/home-event';
import { VibrationService } from '../../../device/vibration.service';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { RkLongPressDirective } from '../../../shell/long-press/rk-long-press.directive';
import { SliderDotsComponent } from '../../../shell/slider-dots/slider-dots.component';
import { SliderComponent } from '../../../shell/slider/slider.component';
import { CountersDetailsComponent } from '../counters-details/counters-details.component';
import { CountersSkeletonComponent } from './counters-skeleton.component';

/** The allowances of the active number: one slide for each zone. Held down, they can be sorted. */
@Component({
  selector: 'app-counters',
  imports: [
    ContentTechErrorComponent,
    CountersDetailsComponent,
    CountersSkeletonComponent,
    RkCardComponent,
    RkLongPressDirective,
    RkMotionDirective,
    SliderComponent,
    SliderDotsComponent,
    TranslatePipe,
  ],
  templateUrl: './counters.component.html',
  styleUrl: './counters.component.scss',
})
export class CountersComponent {
  /** The zones in the order to show; null while they load. */
  readonly countersByZone = input<readonly CounterZoneGroup[] | null>(null);
  readonly triggerLongPress = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly vibration = inject(VibrationService);

  protected readonly request = MwProfile.COUNTERS_DPI;
  protected readonly fade = AppAnimations.confirmationSpinner;
  /** Only fades in: when the subscriber switches, the last number's figures must be gone at once. */
  protected readonly appear = AppAnimations.greetingAppearance;
  protected readonly techError = inject(ContentTechScreenService).areFiguresMissing;
  /** Back to the first slide for another number, but not when the same counters are loaded again. */
  protected readonly selectedIndex = linkedSignal<boolean, number>({
    source: () => !!this.countersByZone(),
    computation: () => 0,
  });

  protected onSlideWillChange(index: number): void {
    if (index === this.selectedIndex()) return;
    this.selectedIndex.set(index);
    const zone = this.countersByZone()?.[index]?.zone;
    if (zone) this.analytics.logEvent(HomeEvent.ALLOWANCES_SWIPE + zone);
  }

  protected openSorting(): void {
    this.vibration.vibrate();
    this.triggerLongPress.emit();
  }
}
