/*
 * Puts a phone number and an amount into a one-step question, shows it in a drawer, and turns the
 * way the drawer ends into true or false. No money moves here, so the caller has to wait for the
 * answer and go on only when it is true.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map } from 'rxjs';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ModalRole } from '../../core/tables/modal-role';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';

/** Asks before money goes to a number from a link, as anybody can write one. */
@Service()
export class StrangeReceiverService {
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly questions = inject(QuestionDrawerService);
  private readonly translate = inject(TranslateService);

  confirm(number: string, amount: string): Observable<boolean> {
    // the number must not break across two lines
    const phone = this.formatPhone.inText(number);
    const step = {
      icon: 'info_hi_light',
      title: this.translate.instant('refill.stranger.title', { phone, amount }) as string,
      description: 'refill.stranger.text',
      primaryBtn: this.translate.instant('refill.stranger.pay', { amount }) as string,
      secondaryBtn: 'buttons.cancel',
    };
    // Only SUBMIT counts as a yes. A drawer that ends without a result gives false too, so closing
    // it never confirms.
    return this.questions
      .ask({ confirmationProperties: [step], isDismissible: true })
      .pipe(map((result) => result?.event === ModalRole.SUBMIT));
  }
}
