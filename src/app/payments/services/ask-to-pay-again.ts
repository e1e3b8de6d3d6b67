import { Observable, map } from 'rxjs';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ModalRole } from '../../core/tables/modal-role';

/**
 * Asks to look for the money of a payment without an answer, before another one begins. True if none has
 * gone.
 */
export function askToPayAgain(questions: QuestionDrawerService): Observable<boolean> {
  const question = {
    icon: 'question_hi_light',
    title: 'new-sale.pay-again.title',
    description: 'new-sale.pay-again.text',
    primaryBtn: 'buttons.pay-again',
    secondaryBtn: 'buttons.cancel',
  };
  return questions
    .ask({ confirmationProperties: [question] }, { isDismissible: true })
    .pipe(map((answer) => answer?.event === ModalRole.SUBMIT));
}
