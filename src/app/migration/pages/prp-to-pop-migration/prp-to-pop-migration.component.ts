/*
 * Runs the page that moves a prepaid number to a contract. The current step lives in the flow
 * service: an effect here watches it and starts the work that some steps need on entry, while the
 * services called from here do the actual signing, payment and account creation. Signing, checking
 * the code and the top-up go through one helper with a shared busy flag, so they cannot overlap.
 * If the flow has no step when the page is created, it either resumes from the stored migration or
 * leaves.
 */
import { Component, DestroyRef, computed, effect, inject, signal, untracked, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Observable, finalize, tap } from 'rxjs';
import { EOkService } from '../../../core/account/e-ok.service';
import { MigrationMemoryService } from '../../../core/account/migration-memory.service';
import { onBackButton } from '../../../core/common/back-button';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../../core/tables/migration';
import { SignatureKind } from '../../../core/tables/one-time-password';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../../device/analytics/tables/plans-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { RkStepperComponent } from '../../../kit/stepper/rk-stepper.component';
import { ToasterType } from '../../../kit/toaster/toaster-options';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { OtpStepComponent } from '../../../shell/code-entry/otp-step.component';
import { LateComponent } from '../../../shell/late/late.component';
import { PageComponent } from '../../../shell/page/page.component';
import { EmailStepComponent } from '../../../shell/select-email/email-step.component';
import { SignatureStepComponent } from '../../../shell/signature-step/signature-step.component';
import { ProcessingStatusComponent } from '../../../shell/status/processing-status.component';
import { StatusComponent } from '../../../shell/status/status.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { OtpLimiterService } from '../../../verification/services/otp-limiter.service';
import {
  PersonVerification,
  loadPersonVerification,
} from '../../../verification/services/person-verification';
import { VerificationMethod } from '../../../verification/tables/person';
import { MigrationAccountService } from '../../services/migration-account.service';
import { MigrationContractService } from '../../services/migration-contract.service';
import { MigrationEndService } from '../../services/migration-end.service';
import { MigrationFlowService } from '../../services/migration-flow.service';
import { MigrationResumptionService } from '../../services/migration-resumption.service';
import { MigrationTextsService } from '../../services/migration-texts.service';
import { MigrationTopUpService } from '../../services/migration-top-up.service';
import { MigrationVerificationService } from '../../services/migration-verification.service';
import { ProjectOfContractService } from '../../services/project-of-contract.service';

const Step = PrpToPopMigrationStep;
/**
 * The order matters, as the index of a title is compared with the number of the step: at step 2
 * the titles 0 and 1 show as passed.
 */
const STEPPER = [
  'prp-to-pop-migration.steps.diia.title',
  'prp-to-pop-migration.steps.email.title',
  'prp-to-pop-migration.steps.signature.title',
];
const { PRP_TO_POP_MIGRATION_SIGNATURE: SIGNATURE_KIND } = SignatureKind;

/** Leads a prepaid number to a contract, today or after days. */
@Component({
  selector: 'app-prp-to-pop-migration',
  imports: [
    EmailStepComponent,
    LateComponent,
    OtpStepComponent,
    PageComponent,
    ProcessingStatusComponent,
    RkButtonComponent,
    RkSpinnerComponent,
    RkStepperComponent,
    RkStickyWrapperComponent,
    SignatureStepComponent,
    StatusComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [MigrationAccountService],
  templateUrl: './prp-to-pop-migration.component.html',
  styleUrl: './prp-to-pop-migration.component.scss',
})
export class PrpToPopMigrationComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly contract = inject(MigrationContractService);
  private readonly draft = inject(ProjectOfContractService);
  private readonly end = inject(MigrationEndService);
  private readonly flow = inject(MigrationFlowService);
  private readonly keyboard = inject(KeyboardService);
  private readonly limiter = inject(OtpLimiterService);
  private readonly toaster = inject(ToasterService);
  private readonly topUp = inject(MigrationTopUpService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly waiting = viewChild(ProcessingStatusComponent);
  private readonly verification = viewChild<LateComponent<PersonVerification>>(LateComponent);

  /**
   * Provided by this component, so the instance is created and destroyed together with the page.
   */
  protected readonly account = inject(MigrationAccountService);
  protected readonly texts = inject(MigrationTextsService);
  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly steps = PrpToPopMigrationStep;
  /**
   * This is the flow's own signal, not a copy, so a change made by a service redraws the page and
   * runs the effect below.
   */
  protected readonly step = this.flow.step;
  /** The steps in the row at the top. After a return to the last steps, the first ones show as done. */
  protected readonly stepperSteps = computed(() =>
    STEPPER.map((title, index) => ({
      name: this.translate.instant(title),
      isPassed: index < (this.step() ?? 0),
    })),
  );
  /**
   * With `requireSync` the signal has a value from the start; it throws if the stream does not
   * emit on subscription.
   */
  protected readonly keyboardHeight = toSignal(this.keyboard.keyboardHeight$, { requireSync: true });
  /** The way to prove the identity. After a return from Diia it is Diia. */
  protected readonly method =
    inject(ActivatedRoute).snapshot.queryParamMap.get('data') === VerificationMethod.DIIA
      ? VerificationMethod.DIIA
      : undefined;
  /**
   * Only the reason 'wanted' goes through the usual closing. For any other reason the flow is
   * cleared before the page is left.
   */
  protected readonly host = inject(MigrationVerificationService).hostFor((reason) => {
    if (reason === 'wanted') return this.end.handleClose();
    this.flow.clear();
    this.end.leave();
  });

  protected readonly loadVerification = loadPersonVerification;

  protected readonly email = signal('');
  /**
   * Starts as true, so the email step stays blocked until this is set to false.
   */
  protected readonly isEmailMissing = signal(true);
  protected readonly signature = signal('');
  protected readonly isTooShort = signal(false);
  protected readonly isBusy = signal(false);
  /** The SMS code could not be sent, so nobody has to wait for it. */
  protected readonly isCodeMissing = signal(false);
  /** The code was refused. */
  protected readonly isWrong = signal(false);
  /**
   * A signature that is too short does not block the button, even with no picture: the tap has to
   * reach `sign`, which explains the problem in a toast. Without a picture and without that flag
   * the button is blocked. Ongoing work blocks it in any step.
   */
  protected readonly isBlocked = computed(() => {
    if (this.isBusy()) return true;
    if (this.step() === Step.EMAIL) return this.isEmailMissing();
    return this.step() === Step.SIGNATURE && !this.signature() && !this.isTooShort();
  });

  /**
   * The calls to `inject`, `effect` and `takeUntilDestroyed` without an argument need the
   * injection context, so they have to stay in the constructor and outside of callbacks.
   */
  constructor() {
    const memory = inject(MigrationMemoryService);
    // after a reload the flow is empty, and goes on from the stored step
    if (this.flow.step() === null) {
      if (memory.info) inject(MigrationResumptionService).resumeStep().pipe(takeUntilDestroyed()).subscribe();
      else this.end.leave();
    }
    effect(() => {
      const step = this.step();
      // `enter` reads `isBusy` through `carryOut`. If that were tracked, the end of the payment
      // check would run the effect again and start the next check, without end.
      untracked(() => this.enter(step));
    });
    // Too many wrong codes end in the error step; `logLimit` later recognises this key.
    this.limiter.limitReached
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.flow.fail(LinkKey.OTP_WRONG_RETURN_LATER));
    onBackButton(() => this.close());
    const diagnostics = inject(EOkService);
    inject(DestroyRef).onDestroy(() => {
      this.limiter.resetAttemptCounter(SIGNATURE_KIND);
      // Read when the page is destroyed, not when it is created, so an order submitted during this
      // visit counts. Without an order the data is kept.
      if (memory.isOrderSubmitted) diagnostics.resetEOkData();
    });
  }

  /**
   * The main button does what the current step asks for; in a step not listed here it does
   * nothing.
   */
  protected submit(): void {
    switch (this.step()) {
      case Step.EMAIL:
        // The address is passed on without waiting for the keyboard to finish closing.
        this.keyboard.close().subscribe();
        return this.contract.setEmail(this.email());
      case Step.SIGNATURE:
        return this.sign();
      case Step.REFILL:
        this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_SIGN_TOP_UP);
        return this.carryOut(this.topUp.pay());
      case Step.SUCCESS:
        this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_DONE_OK);
        return this.end.leave();
    }
  }

  /**
   * Logging comes before leaving, because `logLimit` reads the step and the error key from the
   * flow.
   */
  protected leaveError(): void {
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_ERROR_OK);
    this.logLimit(
      PlanMigrationEvent.TARIFFS_MIGRATION_OTP_LIMIT_OK,
      PlanMigrationEvent.TARIFFS_MIGRATION_OTP_LATER_OK,
    );
    this.end.leave();
  }

  protected close(): void {
    if (this.step() === Step.SUCCESS) this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_DONE_X);
    if (this.step() === Step.REFILL) this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_SIGN_X);
    this.logLimit(
      PlanMigrationEvent.TARIFFS_MIGRATION_OTP_LIMIT_X,
      PlanMigrationEvent.TARIFFS_MIGRATION_OTP_LATER_X,
    );
    // While the identity is being proved, the component shown for it handles the closing itself.
    // Both the wrapper and its instance may be absent, and then the end service takes over.
    const verification = this.verification()?.instance();
    if (verification) verification.leave();
    else this.end.handleClose();
  }

  protected showContract(): void {
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_CONTRACT);
    this.draft
      .init(StorageKey.PROJECT_OF_CONTRACT)
      .subscribe(() => this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_CONTRACT_CLOSE));
  }

  /**
   * An empty picture means that the signature was deleted. It leaves `isTooShort` as it is; only a
   * new picture resets that flag.
   */
  protected takeSignature(picture: string): void {
    this.signature.set(picture);
    if (picture) this.isTooShort.set(false);
    else this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_DELETE);
  }

  /**
   * The earlier refusal is taken back before the new code is checked. If the request fails, `tap`
   * sees no value and the code is not marked as wrong.
   */
  protected confirm(code: string): void {
    this.isWrong.set(false);
    this.carryOut(this.contract.confirm(code).pipe(tap((isRight) => this.isWrong.set(!isRight))));
  }

  protected resendCode(): void {
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_OTP_RESEND);
    // Attempts with the previous code must not count against the new one.
    this.limiter.resetAttemptCounter(SIGNATURE_KIND);
    this.sendCode();
  }

  protected refresh(): void {
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_CREATE_ACCOUNT_RENEW);
    // The waiting display may not be drawn at this moment; the account is requested again in
    // either case.
    this.waiting()?.initInterval();
    this.account.start();
  }

  private sendCode(): void {
    // Only an explicit false counts as not sent, and a later successful sending clears the flag
    // again.
    this.contract.getOtp().subscribe((isSent) => this.isCodeMissing.set(isSent === false));
  }

  private sign(): void {
    if (this.isTooShort() || !this.signature()) {
      this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_TOAST_LENGTH);
      const content = this.wording.getWording(LinkKey.SIGNATURE_WRONG).link;
      return this.toaster.init({ type: ToasterType.NEUTRAL, isAnimated: true, content });
    }
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_SIGNING_SIGN);
    this.carryOut(this.contract.sign(this.signature()));
  }

  /**
   * Runs for the first step and after each change of it. Steps that are not listed, and null,
   * start nothing.
   */
  private enter(step: PrpToPopMigrationStep | null): void {
    switch (step) {
      case Step.SIGNATURE_OTP:
        return this.sendCode();
      case Step.CREATE_ACCOUNT_NUMBER:
        this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_CREATE_ACCOUNT);
        return this.account.start();
      case Step.REFILL:
        // The check holds the busy flag, so paying is blocked until it has ended.
        return this.carryOut(this.topUp.checkPayment());
    }
  }

  /**
   * A call during ongoing work is dropped, not queued. The flag is set before subscribing, so work
   * that ends at once also leaves it false, and `finalize` resets it after success and failure
   * alike. The empty error handler keeps RxJS from reporting the error as unhandled.
   */
  private carryOut(work: Observable<unknown>): void {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    work.pipe(finalize(() => this.isBusy.set(false))).subscribe({ error: () => undefined });
  }

  /**
   * Does nothing outside the error step, so `close` can call it from any step.
   */
  private logLimit(limit: PlanMigrationEvent, later: PlanMigrationEvent): void {
    if (this.step() !== Step.ERROR) return;
    if (this.flow.errorKey() === LinkKey.PERSONAL_REQUEST_CONFIRM_OTP_ERROR) this.logEvent(limit);
    if (this.flow.errorKey() === LinkKey.OTP_WRONG_RETURN_LATER) this.logEvent(later);
  }

  private logEvent(event: PlanMigrationEvent): void {
    this.analytics.logEvent(event);
  }
}
