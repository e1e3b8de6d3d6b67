/*
 * Asks, through the shared voice question, whether to go on with a registration that waits for
 * Diia. Both answers are logged first; accepting then leads to the registration page, declining
 * finishes the registration. Nothing happens until the caller subscribes to or otherwise uses what
 * `init` returns from the question service.
 */
import { Service, inject } from '@angular/core';
import { Observable, of } from 'rxjs';
import { LinkKey } from '../../core/tables/link-key';
import { DiiaEvent } from '../../device/analytics/tables/verification-event';
import { NumberRegistrationService } from '../../verification/services/number-registration.service';
import { RegistrationDrawersService } from '../../verification/services/registration-drawers.service';
import { VoiceType } from '../tables/voice';
import { VoiceQuestionService } from './voice-question.service';

/** Reminds the owner of a registration that still waits for a document from Diia. */
@Service()
export class DiiaVoiceService {
  private readonly drawers = inject(RegistrationDrawersService);
  private readonly questions = inject(VoiceQuestionService);
  private readonly registration = inject(NumberRegistrationService);

  init(host: HTMLElement): Observable<unknown> {
    return this.questions.ask(host, {
      type: VoiceType.DIIA,
      icon: 'admin_hi_light',
      wording: LinkKey.NUBO_PERSON_CONFIRM,
      accept: 'buttons.continue',
      decline: 'buttons.cancel',
      onAccept: () => {
        this.drawers.logEvent(DiiaEvent.NUBO_DIIA_CONTINUE);
        this.registration.goToPersonRegistrationPage();
        // `onAccept` has to hand back an observable. There is no result to wait for here, so it
        // emits at once and completes.
        return of(undefined);
      },
      onDecline: () => {
        this.drawers.logEvent(DiiaEvent.NUBO_DIIA_CANCEL);
        this.registration.finishPersonRegistration(true);
      },
    });
  }
}
