/*
 * Words the update invitation for the shared question bubble and starts the in-app update when the
 * owner accepts.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, of } from 'rxjs';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { UpdateService } from '../../device/update.service';
import { VoiceType } from '../tables/voice';
import { VoiceQuestionService } from './voice-question.service';

/** Invites to install the newest version of the app. */
@Service()
export class UpdateAppVoiceService {
  private readonly errors = inject(ErrorToasterService);
  private readonly questions = inject(VoiceQuestionService);
  private readonly update = inject(UpdateService);
  private readonly wording = inject(WordingService);

  init(host: HTMLElement): Observable<unknown> {
    // Set as soon as the invitation is opened, whatever the answer will be, and even if another
    // bubble replaces it.
    this.update.updateTime = new Date();
    return this.questions.ask(host, {
      type: VoiceType.UPDATE_APP,
      icon: 'upgrade_hi_light',
      wording: LinkKey.UPDATE_APP,
      accept: 'buttons.update',
      decline: 'buttons.cancel',
      onAccept: () =>
        this.update.handleInAppUpdate().pipe(
          catchError(() => {
            // The error becomes a toast and a normal value, so the question ends as after a
            // success and VoiceService can go on to the next request.
            this.errors.show(this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
            return of(null);
          }),
        ),
    });
  }
}
