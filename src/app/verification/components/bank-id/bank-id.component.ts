/*
 * Connects the BankID screens with the service that holds their current step. The handlers of the
 * buttons log an event and then either move the service on or leave. There are two ways out: the
 * output returns to the choice of method, and the host ends the whole verification. The service is
 * provided by the component itself, so each instance starts with steps of its own.
 */
import { Component, OnInit, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../../core/settings/wording.service';
import { PersonVerifyEvent } from '../../../device/analytics/tables/verification-event';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { AnswersComponent } from '../../../shell/answers/answers.component';
import { InfoItemComponent } from '../../../shell/info-item/info-item.component';
import { focusHeadings } from '../../../shell/page/heading-focus';
import { StatusComponent } from '../../../shell/status/status.component';
import { BankIdPresentationService } from '../../services/bank-id-presentation.service';
import { PersonVerificationHost } from '../../services/verification-host';
import { BankIdStep } from '../../tables/bank-id';
import { PersonCardComponent } from '../person-card.component';

/** Verifies a person by BankID, which is a sign-in to the person's own bank. */
@Component({
  selector: 'app-bank-id',
  imports: [
    AnswersComponent,
    InfoItemComponent,
    PersonCardComponent,
    RkCardComponent,
    StatusComponent,
    TranslatePipe,
  ],
  providers: [BankIdPresentationService],
  templateUrl: './bank-id.component.html',
  styleUrl: './bank-id.component.scss',
})
export class BankIdComponent implements OnInit {
  readonly host = input.required<PersonVerificationHost>();

  /** Leads back to the choice between Diia and BankID. */
  readonly triggerVerificationMethodSelection = output();

  private readonly wording = inject(WordingService);

  protected readonly bank = inject(BankIdPresentationService);
  protected readonly steps = BankIdStep;
  /**
   * These are keys of wordings, not texts; text() resolves them.
   */
  protected readonly keys = computed(() => this.host().wordings.bankId);
  /** The picture and the texts of the current step. */
  protected readonly status = computed(() => {
    const { confirmWaiting, personWrongData } = this.keys();
    switch (this.bank.step()) {
      case BankIdStep.DATA_WAITING:
        // Takes just the name and sets an empty link, while the other two cases pass on the whole
        // wording.
        return { icon: 'clock_hi_light', name: this.text(confirmWaiting).name, link: '' };
      case BankIdStep.WRONG_DATA:
        return { icon: 'logout_hi_light', ...this.text(personWrongData) };
      default:
        // Also reached by steps that are no errors, so the result means something only where the
        // template shows a status.
        return { icon: 'warning_hi_light', ...this.text(this.bank.errorKey()) };
    }
  });

  constructor() {
    // Receives the signal itself and not its present value, so that later steps can be followed.
    focusHeadings(this.bank.step);
  }

  /**
   * The required host cannot be read in the constructor, as Angular sets inputs only after it. The
   * callback lets the service lead back to the choice of method as well.
   */
  ngOnInit(): void {
    this.bank.start(this.host(), () => this.triggerVerificationMethodSelection.emit());
  }

  protected text(key: string) {
    return this.wording.getWording(key);
  }

  /**
   * Shares its event with disagree(); only the action, 'next' or 'cancel', tells the two answers
   * apart.
   */
  protected agree(): void {
    this.bank.logEvent(PersonVerifyEvent.VERIFY_PERSON_CONSENT_ACTION, { action: 'next' });
    this.bank.handleAgreeListAction();
  }

  protected disagree(): void {
    this.bank.logEvent(PersonVerifyEvent.VERIFY_PERSON_CONSENT_ACTION, { action: 'cancel' });
    this.triggerVerificationMethodSelection.emit();
  }

  protected renewStatus(): void {
    this.bank.logEvent(PersonVerifyEvent.VERIFY_PERSON_RENEW_STATUS);
    // Ends the waiting with the key of the text to show, here the one for errorCodeState.
    this.bank.stopWaiting(this.keys().errorCodeState);
  }

  protected confirm(): void {
    this.bank.logEvent(PersonVerifyEvent.ALMOST_DONE_CONFIRM);
    this.bank.confirm();
  }

  /**
   * Nothing is given up yet: from WRONG_DATA the person can return with backToResult() or leave
   * with giveUp().
   */
  protected doubt(): void {
    this.bank.logEvent(PersonVerifyEvent.ALMOST_DONE_INCORRECT);
    this.bank.setStep(BankIdStep.WRONG_DATA);
  }

  protected giveUp(): void {
    this.bank.logEvent(PersonVerifyEvent.DATA_INCORRECT_INTERRUPT);
    // Says 'wanted' because nobody has been asked here whether they are sure.
    this.host().leave('wanted');
  }

  /**
   * Returns to the result that doubt() left, without asking the bank again from here.
   */
  protected backToResult(): void {
    this.bank.logEvent(PersonVerifyEvent.DATA_INCORRECT_BACK);
    this.bank.setStep(BankIdStep.DATA_RESULT);
  }
}
