/*
 * Hosts the e-mail wizard page and connects it with the device and the shell. EmailWizardService
 * holds the steps, the choices and the outcome of sending; this component adds translated names,
 * the wheel picker for the month, the answer to the back key and the way out after success. The
 * picker writes its result straight into the wizard's month signal, from which the shown name is
 * derived again.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { onBackButton } from '../../../core/common/back-button';
import { DateParams } from '../../../core/common/dates';
import { goBack } from '../../../core/common/go-back';
import { ToolbarType } from '../../../core/tables/appearance';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ExpensesEvent } from '../../../device/analytics/tables/products-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerService } from '../../../kit/drawer/drawer.service';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { RkStepperComponent } from '../../../kit/stepper/rk-stepper.component';
import {
  PickerChoice,
  PickerOption,
  RkWheelPickerComponent,
} from '../../../kit/wheel-picker/rk-wheel-picker.component';
import { EmailStep } from '../../../products/tables/email-report';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { PageComponent } from '../../../shell/page/page.component';
import { SelectEmailComponent } from '../../../shell/select-email/select-email.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { SelectBillingComponent } from '../../components/select-billing/select-billing.component';
import { SelectFileComponent } from '../../components/select-file/select-file.component';
import { SelectMonthComponent } from '../../components/select-month/select-month.component';
import { SelectorCategoryComponent } from '../../components/selector-category/selector-category.component';
import { EmailWizardService } from '../../services/email-wizard.service';

/**
 * Carries the date along with the text, so that the picked option gives back the month itself and
 * no text has to be parsed.
 */
interface MonthOption extends PickerOption {
  readonly month: DateParams;
}

/**
 * Being a Record over EmailStep, it fails to compile when a new step has no name here.
 */
const STEP_NAMES: Readonly<Record<EmailStep, string>> = {
  category: 'email.category',
  account: 'email.account',
  month: 'email.period',
  format: 'email.format',
  email: 'email.email-text',
};

/** Sends the expenses of a month or the bill of an account by e-mail, in a few steps. */
@Component({
  selector: 'app-email',
  imports: [
    PageComponent,
    RkButtonComponent,
    RkImageComponent,
    RkMotionDirective,
    RkSpinnerComponent,
    RkStepperComponent,
    RkStickyWrapperComponent,
    SelectBillingComponent,
    SelectEmailComponent,
    SelectFileComponent,
    SelectMonthComponent,
    SelectorCategoryComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [EmailWizardService],
  templateUrl: './email.component.html',
  styleUrl: './email.component.scss',
})
export class EmailComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly drawers = inject(DrawerService);
  private readonly navigation = inject(NavController);
  private readonly translate = inject(TranslateService);

  /**
   * Comes from this component's own providers, so each opened page starts with a fresh wizard and
   * its choices go when the page is destroyed.
   */
  protected readonly wizard = inject(EmailWizardService);
  protected readonly types = ToolbarType;
  protected readonly rise = EntranceAnimations.fadeInUp;
  /**
   * With requireSync the signal has no undefined state, but creating it throws unless
   * keyboardHeight$ emits at once on subscription.
   */
  protected readonly keyboardHeight = toSignal(inject(KeyboardService).keyboardHeight$, {
    requireSync: true,
  });
  /**
   * Follows the wizard's steps, so it is empty while it is still unknown what can be sent, and
   * changes when another kind of document is chosen.
   */
  protected readonly stepNames = computed(() =>
    this.wizard.steps().map((step) => ({ name: this.translate.instant(STEP_NAMES[step]) })),
  );
  protected readonly selectedMonth = computed(() => this.nameOf(this.wizard.month()));

  constructor() {
    onBackButton(() => this.answerBackKey());
  }

  protected openPicker(): void {
    // Built anew at each opening, because the months on offer depend on the kind of document, the
    // age of the number and today's date.
    const options = this.wizard.months().map((month) => ({ text: this.nameOf(month), month }));
    // Compares the translated texts and not the date objects, which are created afresh by each
    // call of months(). The year in the text keeps the same month of two years apart.
    const selectedOptionIndex = options.findIndex(({ text }) => text === this.selectedMonth());
    this.drawers
      .init<PickerChoice<MonthOption>>(RkWheelPickerComponent, {
        bindings: {
          columns: [{ name: 'month', options, selectedOptionIndex }],
          buttonConfirmText: this.translate.instant('buttons.confirm'),
          buttonCancelText: this.translate.instant('buttons.cancel'),
        },
      })
      .subscribe((result) => {
        // The key 'month' must equal the name of the column passed above. A picker closed without
        // a choice gives no option, and the month then stays as it was.
        const option = result?.data?.['month'].option;
        if (option) this.wizard.month.set(option.month);
      });
  }

  protected successSend(): void {
    this.analytics.logEvent(ExpensesEvent.SEND_DETAILING_OR_BILL_OK);
    void goBack(this.navigation);
  }

  /** Goes one step back. Stays on the page while something is being sent; false leaves the page. */
  private answerBackKey(): boolean {
    // Checked first, so the key is swallowed during sending and the page lives to show the
    // outcome.
    if (this.wizard.isSending()) return true;
    // Once there is a result, the key leaves from whatever step the wizard is on; without one it
    // leaves only from index 0. From index 2 it goes to 1 and stays on the page. While a step is
    // settling, back() does nothing, yet the key still counts as answered.
    if (this.wizard.result() || !this.wizard.index()) return false;
    this.wizard.back();
    return true;
  }

  private nameOf({ full, year }: DateParams): string {
    return `${this.translate.instant(`months.${full}`)} ${year}`;
  }
}
