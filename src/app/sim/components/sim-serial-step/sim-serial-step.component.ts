import { Component, booleanAttribute, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PasswordFieldComponent } from '../../../shell/code-entry/password-field.component';
import { SimSerialEntryComponent } from '../../../shell/sim-serial/sim-serial-entry.component';
import { SimSerialStep } from '../../tables/sim-change';

/** Draws one step of the drawer that takes a new SIM card. The stepper around it decides what comes next. */
@Component({
  selector: 'app-sim-serial-step',
  imports: [
    ActionCardComponent,
    PasswordFieldComponent,
    RkButtonComponent,
    RkImageComponent,
    RkSpinnerComponent,
    SimSerialEntryComponent,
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
  /** Translation key, or the text itself. */
  readonly errorText = input('');
  readonly isSubmitButtonDisabled = input(false, { transform: booleanAttribute });
  readonly codeLength = input<number>();

  readonly changesTrigger = output<string>();
  /** The serial number or the code. */
  readonly submitTrigger = output<string>();
  readonly cancelTrigger = output();

  protected readonly steps = SimSerialStep;
}
