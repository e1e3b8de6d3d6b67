import { Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, defer, filter, map, switchMap, takeUntil } from 'rxjs';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { AskedNumberService } from '../../../core/orders/asked-number.service';
import { OtpRecord } from '../../../core/session/mw-token';
import { ConfirmationStep } from '../../../core/tables/confirmation-step';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { SimChangeEvent } from '../../../device/analytics/tables/sim-event';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkSheetHeaderComponent } from '../../../kit/sheet-header/rk-sheet-header.component';
import { SERIAL_DIGITS, SERIAL_PREFIX } from '../../../shell/sim-serial/sim-serial';
import { DoubleDataSimService } from '../../services/double-data-sim.service';
import { SimChangeService } from '../../services/sim-change.service';
import { DdsOperation } from '../../tables/double-data-sim';
import {
  SimChangeError,
  SimChangeErrorView,
  SimSerialStep,
  SimStepParams,
  isSimChangeError,
} from '../../tables/sim-change';
import { SimSerialStepComponent } from '../sim-serial-step/sim-serial-step.component';
import { stepChanging } from './step-changing';

const SMS_CODE = 8;
const E_MAIL_CODE = 4;

/** The drawer that exchanges the SIM card of a number, or adds one for a second device. */
@Component({
  selector: 'app-sim-serial-stepper',
  imports: [RkMotionDirective, RkSheetHeaderComponent, SimSerialStepComponent, TranslatePipe],
  templateUrl: './sim-serial-stepper.component.html',
  styleUrl: './sim-serial-stepper.component.scss',
})
export class SimSerialStepperComponent implements OnInit {
  /** The first step names the add-on. */
  readonly confirmationProperties = input.required<readonly ConfirmationStep[]>();

  private readonly analytics = inject(AnalyticsService);
  private readonly asked = inject(AskedNumberService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly doubleDataSim = inject(DoubleDataSimService);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly questions = inject(QuestionDrawerService);
  private readonly simChange = inject(SimChangeService);

  protected readonly steps = SimSerialStep;
  protected readonly slide = stepChanging;
  private readonly isPASimChangeFlow = this.simChange.isPASimChangeFlow;
  /** Digits of the code. It is not filled in automatically, as a complete code orders at once. */
  protected readonly codeLength = this.isPASimChangeFlow ? E_MAIL_CODE : SMS_CODE;

  protected readonly currentStep = signal(SimSerialStep.SERIAL);
  protected readonly stepParams = signal<SimStepParams>({ icon: '', title: '', description: '' });
  protected readonly value = signal('');
  protected readonly errorText = signal('');
  /** The serial number was sent, and has to be changed before it can be sent again. */
  private readonly isRefused = signal(false);
  protected readonly isSubmitButtonDisabled = computed(
    () =>
      // a code orders as soon as it is complete; the button would send the serial number in its place
      this.currentStep() !== SimSerialStep.SERIAL || this.isRefused() || this.value().length < SERIAL_DIGITS,
  );

  /**
   * The number whose SIM is exchanged. Kept here, as the number in use can change while the drawer is open.
   */
  private readonly number = this.asked.current;
  private readonly product = computed(() => this.confirmationProperties()[0]);
  private readonly isDoubleDataSim = computed(() =>
    this.doubleDataSim.isDoubleDataSim(this.product().serviceAdditions?.specificService),
  );
  private serialNumber = '';
  private otpID: string | number = '';

  ngOnInit(): void {
    const service = this.isDoubleDataSim() ? this.doubleDataSim : this.simChange;
    this.stepParams.set(service.getModalParams(SimSerialStep.SERIAL));
  }

  protected onChanges(value: string): void {
    this.value.set(value);
    this.errorText.set('');
    this.isRefused.set(false);
  }

  protected onNextStep(step: SimSerialStep, entered: string): void {
    // the step slides away under the finger: a second tap on it would order again
    if (step !== this.currentStep()) return;
    this.isRefused.set(true);
    this.currentStep.set(SimSerialStep.SPINNER);
    if (step === SimSerialStep.OTP) return this.order(step, this.exchange(entered));
    this.serialNumber = SERIAL_PREFIX + entered;
    if (this.isDoubleDataSim()) return this.order(step, this.addSecondSim());
    this.requestCode()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: ({ id = '' }) => {
          this.otpID = id;
          this.show(SimSerialStep.OTP, this.simChange.getModalParams(SimSerialStep.OTP));
        },
        error: (failure: unknown) => this.handleError(step, failure),
      });
  }

  protected onCloseModal(): void {
    this.drawer.dismiss();
  }

  private requestCode(): Observable<OtpRecord> {
    const code$ = this.forNumber(() => {
      this.analytics.logEvent(SimChangeEvent.NEXT_FROM_SERIAL_STEP);
      return this.simChange.getOtp();
    });
    if (!this.isPASimChangeFlow) return code$;
    return this.forNumber(() => this.simChange.isSimCardAvailable(this.serialNumber)).pipe(
      switchMap(() => code$),
    );
  }

  private exchange(otpValue: string): Observable<SimStepParams> {
    return this.forNumber(() => {
      this.analytics.logEvent(SimChangeEvent.NEXT_FROM_OTP_STEP);
      const { serialNumber, otpID } = this;
      return this.simChange.getChangeSimType({ serialNumber, otpID, otpValue });
    }).pipe(map(() => this.simChange.getModalParams(SimSerialStep.RESULT)));
  }

  private addSecondSim(): Observable<SimStepParams> {
    const code = this.product().product?.id ?? '';
    return this.forNumber(() =>
      this.doubleDataSim.get(DdsOperation.ACTIVATION, this.serialNumber, code),
    ).pipe(
      // stops with the drawer, as this SIM is not for the phone in use: a toaster tells the result
      takeUntilDestroyed(this.destroyRef),
    );
  }

  private forNumber<T>(work: () => Observable<T>): Observable<T> {
    return defer(() => {
      if (this.asked.current !== this.number) throw new Error('Another number is in use by now');
      return work();
    });
  }

  /**
   * Goes on when the drawer is closed, and then tells the result in a drawer of its own. If another number is
   * on view by then, the ledger tells it in a toaster.
   */
  private order(step: SimSerialStep, order$: Observable<SimStepParams>): void {
    const left$ = this.asked.whenLeft(this.number).pipe(filter(() => this.destroyRef.destroyed));
    order$.pipe(takeUntil(left$)).subscribe({
      next: (success) => this.show(SimSerialStep.RESULT, success),
      error: (failure: unknown) => this.handleError(step, failure),
    });
  }

  private handleError(step: SimSerialStep, failure: unknown): void {
    const error = isSimChangeError(failure) ? failure : this.unknownError();
    switch (error.type) {
      case SimChangeErrorView.MODAL:
        return this.show(SimSerialStep.RESULT, error.params);
      case SimChangeErrorView.INPUT_ERROR:
        this.errorText.set(error.params.description);
        this.isRefused.set(!error.isRepeatable);
        return this.currentStep.set(step);
      case SimChangeErrorView.TOASTER:
        this.analytics.logEvent(SimChangeEvent.ERROR_OTP);
        return this.currentStep.set(step);
      case SimChangeErrorView.WITHDRAWN:
        // the last question was answered with no: the same SIM may be ordered after all
        this.isRefused.set(false);
        this.currentStep.set(step);
    }
  }

  private unknownError(): SimChangeError {
    const params = this.doubleDataSim.getModalParams(SimSerialStep.RESULT);
    return { type: SimChangeErrorView.MODAL, params };
  }

  private show(step: SimSerialStep, params: SimStepParams): void {
    if (this.destroyRef.destroyed) {
      const result = { ...params, secondaryBtn: 'buttons.understand' };
      this.questions.ask({ confirmationProperties: [result] }).subscribe();
      return;
    }
    this.stepParams.set(params);
    this.currentStep.set(step);
  }
}
