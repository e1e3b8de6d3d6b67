/*
 * Leads through the steps of the widget tutorial and reports each move to analytics. selectedIndex
 * is the one state: the image follows from it, and log sends it along with every action, so the
 * order of setting and logging decides which step is reported. Going past the last step and
 * closing both store that the tutorial was shown, but only the former navigates from here.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { WidgetOnboardingEvent } from '../../../device/analytics/tables/home-event';
import { BRIDGE } from '../../../device/plugins/bridge';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { homePageTransition } from '../../../kit/transitions/home-page.transition';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { PageComponent } from '../../../shell/page/page.component';
import { SlidesSheetComponent } from '../../../shell/slides-sheet/slides-sheet.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { WIDGET_TUTORIAL_STEPS } from '../../tables/widget-tutorial';

const Event = WidgetOnboardingEvent;

/** Shows step by step how the app's widget gets onto the phone's home screen. */
@Component({
  selector: 'app-widgets-onboarding',
  imports: [PageComponent, RkMotionDirective, SlidesSheetComponent, ToolbarComponent],
  templateUrl: './widgets-onboarding.component.html',
  styleUrl: './widgets-onboarding.component.scss',
})
export class WidgetsOnboardingComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  protected readonly toolbarType = ToolbarType.LOGO_WITH_CLOSE;
  protected readonly entrance = EntranceAnimations;
  /**
   * Any platform other than 'ios' gets the Android steps.
   */
  protected readonly steps = WIDGET_TUTORIAL_STEPS[inject(BRIDGE).platform === 'ios' ? 'ios' : 'android'];
  /**
   * Same order and length as steps, so one index fits both. The wording is read once, when the
   * component is created.
   */
  protected readonly texts = this.steps.map(({ wording }) => ({
    name: '',
    link: this.wording.getWording(wording).link,
  }));
  protected readonly selectedIndex = signal(0);
  protected readonly image = computed(() => this.steps[this.selectedIndex()].image);

  constructor() {
    this.analytics.logEvent(Event.WIDGET_ONBOARDING_SHOW, { step: '0' });
    this.log(Event.WIDGET_ONBOARDING_INIT);
  }

  /**
   * With three steps, index 1 moves on to 2, and index 2 finishes.
   */
  protected nextStep(): void {
    const next = this.selectedIndex() + 1;
    if (next < this.steps.length) this.show(next);
    else this.finish();
  }

  /** Called for every change of the step: by the button, the dots or a swipe. */
  protected show(index: number): void {
    // Compared before the set below, which overwrites the old index.
    const isForward = index > this.selectedIndex();
    this.selectedIndex.set(index);
    // Logged after the set, so the event carries the step that was moved to: from 0 to 1 it
    // reports NEXT with step '1'.
    this.log(isForward ? Event.WIDGET_ONBOARDING_NEXT : Event.WIDGET_ONBOARDING_BACK);
  }

  /** Only reports the tap: the toolbar itself leads home. */
  protected onClose(): void {
    this.log(Event.WIDGET_ONBOARDING_CLOSE);
    this.storage.set(StorageKey.WIDGET_TUTORIAL_IS_SHOWED, true);
  }

  private finish(): void {
    this.log(Event.WIDGET_ONBOARDING_DONE);
    this.storage.set(StorageKey.WIDGET_TUTORIAL_IS_SHOWED, true);
    // Goes forward in the navigation stack but is animated as a way back.
    void this.navigation.navigateForward(Routes.main.pages.home.url, {
      animation: homePageTransition,
      animationDirection: 'back',
    });
  }

  private log(action: WidgetOnboardingEvent): void {
    const step = String(this.selectedIndex());
    this.analytics.logEvent(Event.WIDGET_ONBOARDING_ACTION, { step, action }, true);
  }
}
