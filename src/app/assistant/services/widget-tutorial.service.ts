/*
 * Shows a bubble that offers the widget tutorial and turns each way of closing it into a stored
 * flag, a logged action and either the tutorial page or a toast. The flag is written here but not
 * read, so a second call of initVoice makes the offer again.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, tap } from 'rxjs';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { WidgetOnboardingEvent } from '../../device/analytics/tables/home-event';
import { NuboAnimationState } from '../../kit/nubo/nubo-animation-state';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { RkVoiceCardComponent } from '../../kit/voice/rk-voice-card.component';
import { RkVoiceService } from '../../kit/voice/rk-voice.service';
import { VoiceType } from '../tables/voice';
import { NuboService } from './nubo.service';

/** Offers to explain how the widgets get onto the phone's home screen, once. */
@Service()
export class WidgetTutorialService {
  private readonly analytics = inject(AnalyticsService);
  private readonly bubbles = inject(RkVoiceService);
  private readonly navigation = inject(NavController);
  private readonly nubo = inject(NuboService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  initVoice(host: HTMLElement): Observable<unknown> {
    const { name: title, link: description } = this.wording.getWording(LinkKey.WIDGET_TUTORIAL_TEXT);
    const primaryButtonText = this.wording.getTranslation('buttons.details');
    const secondaryButtonText = this.wording.getTranslation('buttons.not-now');
    const content = { icon: 'chat_hi_dark', title, description, primaryButtonText, secondaryButtonText };
    return this.bubbles.init(RkVoiceCardComponent, host, content).pipe(
      tap((result) => {
        // Written for any outcome, also when another bubble replaced this one, so an unanswered
        // offer counts as made.
        this.storage.set(StorageKey.WIDGET_TUTORIAL_IS_SHOWED, true);
        // A replaced bubble has no result and is logged as closed. A tapped button is reported by
        // its text, hence the comparison with the translated label below.
        const action = result?.event || WidgetOnboardingEvent.WIDGET_ONBOARDING_CLOSE;
        this.analytics.logEvent(SupportEvent.NUBO_ACTION, { initializer: VoiceType.WIDGET_TUTORIAL, action });
        if (action === primaryButtonText) {
          // Not awaited, so the stream can end before the page is open.
          void this.navigation.navigateForward(Routes.main.pages.widgetsOnboarding.url);
        } else this.sayWhereItIs();
        this.nubo.animationOptions$.next({ state: NuboAnimationState.FROWNING_PART_2, isPaused: false });
      }),
    );
  }

  /**
   * Runs for a refusal, a tap beside the bubble and a replacement alike, and logs its own event
   * besides the action logged before it.
   */
  private sayWhereItIs(): void {
    const content = this.wording.getTranslation('widgets.widgets-decline-text');
    this.toaster.init({ type: ToasterType.INFO, content, isAnimated: true });
    this.analytics.logEvent(WidgetOnboardingEvent.WIDGET_TOASTER_LATER);
  }
}
