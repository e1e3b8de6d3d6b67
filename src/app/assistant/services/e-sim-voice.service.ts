/*
 * Asks whether to go on with a postponed eSIM change, and keeps a stored flag that holds the
 * reminder back. The flag is set before the question appears and stays after a decline. It is
 * removed if the subscriber had no real chance to answer, or if the eSIM page did not open.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, from, tap } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EsimEvent } from '../../device/analytics/tables/sim-event';
import { PresentationViewESimService } from '../../sim/services/presentation-view-e-sim.service';
import { VoiceType } from '../tables/voice';
import { VoiceQuestionService } from './voice-question.service';

/** Reminds of a change to an eSIM that was put off. */
@Service()
export class ESimVoiceService {
  private readonly analytics = inject(AnalyticsService);
  private readonly change = inject(PresentationViewESimService);
  private readonly navigation = inject(NavController);
  private readonly questions = inject(VoiceQuestionService);
  private readonly storage = inject(StorageService);

  init(host: HTMLElement): Observable<unknown> {
    // the reminder shows once in each run of the app
    this.storage.set(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME, true);
    return this.questions.ask(host, {
      type: VoiceType.E_SIM,
      icon: 'esim_swap_hi_dark',
      wording: LinkKey.E_SIM_NUBO_COMPLETE,
      accept: 'buttons.e-sim-close-continue',
      decline: 'buttons.cancel',
      onAccept: () => {
        this.analytics.logEvent(EsimEvent.E_SIM_NUBO_E_SIM_CONTINUE);
        // The navigation promise resolves to whether the page opened. On false the subscriber is
        // still where he was, so the flag is taken away and the reminder can return.
        return from(this.navigation.navigateForward(Routes.main.pages.addons.pages.esim.url)).pipe(
          tap((isOpen) => isOpen || this.remindAgain()),
        );
      },
      // Leaves the flag in place: a refusal is an answer.
      onDecline: () => this.change.showToasterAfterCompleteCancel(),
      onPushedAway: () => this.remindAgain(),
    });
  }

  /** Lets the reminder show again with the next home page: the subscriber could not answer it. */
  private remindAgain(): void {
    // Despite the name of the key, its presence holds the reminder back, so it is removed here and
    // not set to true.
    this.storage.remove(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME);
  }
}
