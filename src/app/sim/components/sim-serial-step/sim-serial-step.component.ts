import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CameraIcon } from '../../../kit/icons/kit-icons';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { DigitMask } from '../../../kit/input/digit-mask';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PasswordFieldComponent } from '../../../shell/code-entry/password-field.component';
import { SimSerialStep } from '../../tables/sim-change';

/** Draws one step of the drawer that takes a new SIM card. The stepper around it decides what comes next. */
@Component({
  selector: 'app-sim-serial-step',
  imports: [
    ActionCardComponent,
    PasswordFieldComponent,
    RkButtonComponent,
    RkImageComponent,
    RkOutlinedInputComponent,
    RkSpinnerComponent,
    TranslatePipe,
  ],
  templateUrl: './sim-serial-step.component.html',
  styleUrl: './sim-serial-step.component.scss',
})
export class SimSerialStepComponent {
  readonly step = input.required<SimSerialStep>();
  /** Digits of the serial number. */
  readonly value = input('');
  readonly icon = input('');
  readonly title = input('');
  /** Markup. */
  readonly description = input('');
  /** The digits that all serial numbers begin with. */
  readonly prefix = input('893800 |');
  /** Icon at the end of the field. */
  readonly suffix = input('');
  readonly mask = input<DigitMask>();
  /** Translation key, or the text itself. */
  readonly errorText = input('');
  readonly label = input('');
  /** Translation key; without it there is no primary button. */
  readonly submitButtonText = input('');
  readonly isSubmitButtonDisabled = input(false, { transform: booleanAttribute });
  readonly codeLength = input<number>();

  readonly changesTrigger = output<string>();
  readonly suffixTrigger = output();
  /** The serial number or the code. */
  readonly submitTrigger = output<string>();
  readonly cancelTrigger = output();

  protected readonly steps = SimSerialStep;

  constructor() {
    inject(IconRegistry).registerIcon([CameraIcon]);
  }
}
