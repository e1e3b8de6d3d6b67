/*
 * Runs the Diia screens, whose current step lives in a service provided for each instance. The
 * template's two main answers end in submit() and decline(), and what they do depends on that
 * step. Every exit goes through the host, the output or the navigation, and unfinished steps ask
 * for a confirmation first. A sale is the exception, as its host puts that question itself.
 */
import { Component, OnInit, inject, input, output } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { goBack } from '../../../core/common/go-back';
import { SessionService } from '../../../core/session/session.service';
import { DiiaEvent, PersonVerifyEvent } from '../../../device/analytics/tables/verification-event';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { AnswersComponent } from '../../../shell/answers/answers.component';
import { OtpStepComponent } from '../../../shell/code-entry/otp-step.component';
import { InfoItemComponent } from '../../../shell/info-item/info-item.component';
import { focusHeadings } from '../../../shell/page/heading-focus';
import { StatusComponent } from '../../../shell/status/status.component';
import { DiiaCancellationService } from '../../services/diia-cancellation.service';
import { DiiaPresentationService } from '../../services/diia-presentation.service';
import { VerificationHost, isSale } from '../../services/verification-host';
import { DiiaAddon, DiiaStep } from '../../tables/diia';
import { PersonCardComponent } from '../person-card.component';

/** The way through the state app Diia, for whatever flow wants to know who somebody is. */
@Component({
  selector: 'app-diia',
  imports: [
    AnswersComponent,
    FormatPhonePipe,
    InfoItemComponent,
    OtpStepComponent,
    PersonCardComponent,
    RkSpinnerComponent,
    StatusComponent,
    TranslatePipe,
  ],
  providers: [DiiaPresentationService],
  templateUrl: './diia.component.html',
  styleUrl: './diia.component.scss',
})
export class DiiaComponent implements OnInit {
  readonly host = input.required<VerificationHost>();
  /** The subscriber has just chosen Diia over BankID. */
  readonly isChosen = input(false);

  /** Leads back to the choice between Diia and BankID. */
  readonly triggerVerificationMethodSelection = output();

  private readonly cancellation = inject(DiiaCancellationService);
  private readonly navigation = inject(NavController);

  /**
   * Public, as is resetRegistration(), so a surrounding page can read the step and use the same
   * way out.
   */
  readonly diia = inject(DiiaPresentationService);
  protected readonly steps = DiiaStep;
  protected readonly owner = inject(SessionService).getParentSession();

  constructor() {
    focusHeadings(this.diia.step);
  }

  /**
   * Inputs are set by now, which they are not in the constructor. The way back to the choice of
   * method is handed over only if there was such a choice; otherwise the service gets undefined,
   * and the opening is logged here.
   */
  ngOnInit(): void {
    const chooseAgain = () => this.triggerVerificationMethodSelection.emit();
    this.diia.start(this.host(), this.isChosen() ? chooseAgain : undefined);
    if (!this.isChosen()) this.diia.logEvent(PersonVerifyEvent.VERIFY_PERSON_OPEN);
  }

  /** Leaves the verification. Asks first if something would be lost. */
  resetRegistration(): void {
    // The code entry simply goes one page back, and a finished or failed verification has nothing
    // left to lose. Every other step, such as waiting for Diia, asks first.
    switch (this.diia.step()) {
      case DiiaStep.OTP:
        this.diia.logEvent(DiiaEvent.DIIA_OTP_BACK, { addons_name: DiiaAddon.DIIA });
        return void goBack(this.navigation);
      case DiiaStep.SUCCESS:
        return this.host().leave('done');
      case DiiaStep.ERROR:
        return this.diia.leaveFailed();
      default:
        return this.askToLeave();
    }
  }

  protected resendCode(): void {
    this.diia.logEvent(DiiaEvent.DIIA_OTP_RESEND, { addons_name: DiiaAddon.DIIA });
    this.diia.requestCode();
  }

  /**
   * Acts in three steps only; in any other one it does nothing.
   */
  protected submit(): void {
    switch (this.diia.step()) {
      case DiiaStep.DIIA_OPEN_CONFIRM:
        return this.diia.goToDiia();
      case DiiaStep.DIIA_RESULT_CONFIRM:
        this.diia.logEvent(PersonVerifyEvent.ALMOST_DONE_CONFIRM);
        return this.diia.confirm();
      case DiiaStep.DIIA_WRONG_DATA:
        // Does not wait for the answer, so the event is logged even if the subscriber then decides
        // to stay.
        this.askToLeave();
        return this.diia.logEvent(PersonVerifyEvent.DATA_INCORRECT_INTERRUPT);
    }
  }

  /**
   * The second answer is not always a refusal. While waiting it reads the document again, after a
   * result it opens the doubt about the data, and from there it leads back to the result.
   */
  protected decline(): void {
    switch (this.diia.step()) {
      case DiiaStep.DIIA_OPEN_CONFIRM:
        this.askToLeave();
        return this.diia.logEvent(PersonVerifyEvent.VERIFY_PERSON_ACTION, { action: 'cancel' });
      case DiiaStep.DIIA_WAITING:
        this.diia.logEvent(PersonVerifyEvent.VERIFY_PERSON_RENEW_STATUS);
        return this.diia.readDocument();
      case DiiaStep.DIIA_RESULT_CONFIRM:
        this.diia.logEvent(PersonVerifyEvent.ALMOST_DONE_INCORRECT);
        return this.diia.setStep(DiiaStep.DIIA_WRONG_DATA);
      case DiiaStep.DIIA_WRONG_DATA:
        this.diia.setStep(DiiaStep.DIIA_RESULT_CONFIRM);
        return this.diia.logEvent(PersonVerifyEvent.DATA_INCORRECT_BACK);
      // The step is still the same when resetRegistration() reads it again, so success leaves with
      // 'done' and, in the next case, an error goes to leaveFailed().
      case DiiaStep.SUCCESS:
        this.diia.logEvent(DiiaEvent.DIIA_DONE_OK);
        return this.resetRegistration();
      case DiiaStep.ERROR:
        this.diia.logEvent(DiiaEvent.DIIA_ERROR_OK);
        return this.resetRegistration();
      // Steps without a case of their own behave like leaving, so the code entry goes back and
      // logs that itself.
      default:
        return this.resetRegistration();
    }
  }

  /** Asks whether to leave the verification. The sale of a number asks that itself. */
  private askToLeave(): void {
    // Read once, so the answer reaches the same host whose flow the question was about.
    const host = this.host();
    // 'wanted' tells the host that the question is still open, 'confirmed' below that it has been
    // answered. Asking here too would put it to the buyer twice.
    if (isSale(host.flow)) return host.leave('wanted');
    // A no changes nothing: the step stays as it was.
    this.cancellation
      .ask(host.flow, this.diia.eventParams)
      .subscribe((isSure) => isSure && host.leave('confirmed'));
  }
}
