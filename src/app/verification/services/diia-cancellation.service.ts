/*
 * Asks a yes-or-no question in a drawer, reports the answer to analytics and passes it on as a
 * boolean. It stops nothing itself; acting on a yes is left to the caller.
 */
import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { ModalRole } from '../../core/tables/modal-role';
import { VerificationFlow } from '../../core/tables/product-order';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { DiiaEvent } from '../../device/analytics/tables/verification-event';
import { DiiaTextsService } from './diia-texts.service';

/** Asks whether to stop a verification. */
@Service()
export class DiiaCancellationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly texts = inject(DiiaTextsService);
  private readonly wording = inject(WordingService);

  ask(flow: VerificationFlow, eventParams: EventParams): Observable<boolean> {
    // The texts depend on the flow, so each kind of verification can name its own consequences.
    const { name: title, link: description } = this.wording.getWording(this.texts.cancelKey(flow));
    const step = {
      icon: 'warning_hi_light',
      title,
      description,
      primaryBtn: 'buttons.yes',
      secondaryBtn: 'buttons.no',
    };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(
      map((result) => {
        // Only the yes button counts as agreement. The drawer can also be dismissed, perhaps
        // without a result, and that is answered and reported as a no.
        const isSure = result?.event === ModalRole.SUBMIT;
        this.analytics.logEvent(
          isSure ? DiiaEvent.DIIA_INTERRUPT_OK : DiiaEvent.DIIA_INTERRUPT_NO,
          eventParams,
        );
        return isSure;
      }),
    );
  }
}
