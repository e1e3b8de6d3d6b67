import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { onBackButton } from '../../../core/common/back-button';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { ModalRole } from '../../../core/tables/modal-role';
import { Routes } from '../../../core/tables/routes';
import { StatisticOperation } from '../../../core/tables/statistic-operation';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { EsimEvent } from '../../../device/analytics/tables/sim-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { BRIDGE } from '../../../device/plugins/bridge';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { homePageTransition } from '../../../kit/transitions/home-page.transition';
import { PasswordFieldComponent } from '../../../shell/code-entry/password-field.component';
import { injectSmsCode } from '../../../shell/code-entry/sms-code';
import { ConfirmationEsimComponent } from '../../../shell/confirmation-esim/confirmation-esim.component';
import { FloatButtonComponent } from '../../../shell/float-button/float-button.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SelectEmailComponent } from '../../../shell/select-email/select-email.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { ESimChangeService } from '../../services/e-sim-change.service';
import { ESimStatusService } from '../../services/e-sim-status.service';
import { PresentationViewESimService } from '../../services/presentation-view-e-sim.service';
import { ESimOrderStatus, OperationResultKind } from '../../tables/e-sim';

const { addons, home } = Routes.main.pages;
const Kind = OperationResultKind;

/** Moves the number from a plastic SIM to an eSIM: an address for the voucher, a code, a wait and the installation. */
@Component({
  selector: 'app-addon-esim',
  imports: [
    ConfirmationEsimComponent,
    FloatButtonComponent,
    FormatPhonePipe,
    PageComponent,
    PasswordFieldComponent,
    RkButtonComponent,
    RkImageComponent,
    RkSpinnerComponent,
    SelectEmailComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [ESimChangeService],
  templateUrl: './addon-esim.component.html',
  styleUrl: './addon-esim.component.scss',
})
export class AddonEsimComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly flow = inject(PresentationViewESimService);
  private readonly keyboard = inject(KeyboardService);
  private readonly navigation = inject(NavController);
  private readonly questions = inject(QuestionDrawerService);
  private readonly screens = inject(ESimStatusService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);
  private readonly platform = inject(BRIDGE).platform;

  protected readonly change = inject(ESimChangeService);
  protected readonly sms = injectSmsCode();
  protected readonly types = ToolbarType;
  /** Android fills the code in by itself. */
  protected readonly isTypedByHand = this.platform !== 'android';

  protected readonly isCodeStep = signal(false);
  protected readonly email = signal('');
  protected readonly emailError = signal('');
  protected readonly isEmailMissing = signal(true);
  protected readonly isCodeWrong = signal(false);
  protected readonly isInstalling = computed(
    () => this.change.kind() === Kind.OPERATION_PENDING_ACTIVATE_E_SIM,
  );
  protected readonly title = computed(() => {
    if (this.change.screen()) return '';
    return this.isCodeStep() ? 'otp.e-sim-toolbar' : 'email.email-e-sim';
  });
  protected readonly emailText = computed(() => this.wording.getWording(LinkKey.ESIM_EMAIL_DESCRIPTION).link);
  protected readonly codeText = computed(() =>
    this.wording.getWording(this.platform === 'ios' ? LinkKey.E_SIM_OTP_IOS : LinkKey.E_SIM_OTP_ANDROID),
  );

  constructor() {
    this.change.open(inject(NavigationDataService).take<ESimOrderStatus>(addons.pages.esim.url));
    onBackButton(() => {
      if (this.isInstalling() || this.change.isBusy()) return;
      if (this.isCodeStep() && !this.change.screen()) return this.backToEmail();
      // an eSIM that is ready stays ready, and can be installed later
      if (this.change.kind() === Kind.OPERATION_CONFIRM) return this.toHome();
      this.handleClose();
    });
  }

  protected confirmEmail(): void {
    this.keyboard.close().subscribe();
    this.flow.setStatistic(StatisticOperation.E_SIM_EMAIL_CONFIRM).subscribe();
    this.analytics.logEvent(EsimEvent.E_SIM_EMAIL_SEND);
    this.isCodeStep.set(true);
    // the last code is still good
    if (this.change.remaining() === 0) this.requestCode();
  }

  protected backToEmail(): void {
    this.analytics.logEvent(EsimEvent.E_SIM_OTP_BACK);
    this.isCodeStep.set(false);
  }

  protected resendCode(): void {
    this.analytics.logEvent(EsimEvent.E_SIM_OTP_RESEND);
    this.requestCode();
  }

  protected sendCode(code: string): void {
    this.keyboard.close().subscribe();
    this.isCodeWrong.set(false);
    this.toaster.destroy();
    this.change.reserve(code, this.email()).subscribe((isRight) => this.isCodeWrong.set(!isRight));
  }

  protected submit(): void {
    switch (this.change.kind()) {
      case Kind.OPERATION_CONFIRM:
        return this.change.install();
      case Kind.OPERATION_PENDING:
        return this.change.update();
      case Kind.OPERATION_ERROR:
        this.analytics.logEvent(EsimEvent.E_SIM_ERROR_OK);
        return this.toAddons();
      case Kind.OPERATION_ERROR_ACTIVATE_ESIM:
        this.analytics.logEvent(EsimEvent.E_SIM_INSTALL_ERROR_OK);
        this.flow.stopReminders();
        return this.toHome();
      case Kind.OPERATION_SUCCESS:
        this.analytics.logEvent(EsimEvent.E_SIM_INSTALL_DONE_OK);
        return this.toHome();
    }
  }

  protected decline(): void {
    if (!this.change.activationCode || !this.change.mayBeInstalled) return this.activateEsimLater();
    this.flow.removeReserveCompleteId();
    this.toHome();
  }

  /**
   * Leaves the page. If the eSIM is ready, its voucher can install it, too; else only this page can go on.
   */
  private activateEsimLater(): void {
    if (this.change.activationCode) {
      this.flow.showToasterAfterCompleteCancel(true);
      return this.toHome();
    }
    this.flow.postpone();
    this.flow.setLocalNotification().subscribe();
    this.screens.sendEventByStatus();
    this.toAddons();
  }

  /** Asks before it leaves if nothing was ordered yet. After that the order can only be put off. */
  protected handleClose(): void {
    switch (this.change.kind()) {
      case null:
        return this.askToLeave();
      case Kind.OPERATION_PENDING:
      case Kind.OPERATION_CONFIRM:
        return this.activateEsimLater();
      default:
        this.submit();
    }
  }

  private requestCode(): void {
    this.sms.listen();
    // if no code was sent, the field for it closes again
    this.change.requestCode().subscribe((isSent) => isSent || this.isCodeStep.set(false));
  }

  private askToLeave(): void {
    const { name: title, link: description } = this.wording.getWording(LinkKey.E_SIM_CANCEL_SCREEN);
    const step = {
      icon: 'warning_hi_light',
      title,
      description,
      primaryBtn: 'buttons.e-sim-close-confirm',
      secondaryBtn: 'buttons.e-sim-close-continue',
    };
    this.questions
      .ask({ confirmationProperties: [step], isDismissible: true }, { isBackdropDismissible: false })
      .subscribe((result) => {
        if (result?.event === ModalRole.CANCEL) {
          this.analytics.logEvent(EsimEvent.E_SIM_MODAL_CHANGE_INTERRUPT_NO);
        }
        if (result?.event !== ModalRole.SUBMIT) return;
        this.analytics.logEvent(EsimEvent.E_SIM_MODAL_CHANGE_INTERRUPT_OK);
        this.toAddons();
      });
  }

  private toAddons(): void {
    void this.navigation.navigateBack(addons.url);
  }

  private toHome(): void {
    void this.navigation.navigateRoot(home.url, {
      animation: homePageTransition,
      animationDirection: 'back',
    });
  }
}
