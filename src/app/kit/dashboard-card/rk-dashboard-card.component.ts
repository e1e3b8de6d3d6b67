import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { RkButtonComponent } from '../button/rk-button.component';
import { IconRegistry } from '../icons/icon-registry';
import { PlansIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';

/** A compact card: an icon, a text and up to two small buttons. With `rk-accent` it stands out beside other cards. */
@Component({
  selector: 'rk-dashboard-card',
  imports: [RkButtonComponent, RkIconComponent],
  hostDirectives: [RkHostAttributesDirective],
  host: { '[class.gradient]': 'isAccentGradient()', '[class.row]': 'isRow()' },
  templateUrl: './rk-dashboard-card.component.html',
  styleUrl: './rk-dashboard-card.component.scss',
})
export class RkDashboardCardComponent {
  readonly iconName = input<string>();
  /** May hold markup. */
  readonly content = input.required<string>();
  readonly buttonText = input<string>();
  readonly buttonTextSecondary = input<string>();
  readonly isButtonDisabled = input(false, { transform: booleanAttribute });
  /** The request of the button is on its way. */
  readonly isWorking = input(false, { transform: booleanAttribute });
  /** Its button is the one primary action of the screen. */
  readonly isMain = input(false, { transform: booleanAttribute });
  readonly isRow = input(false, { transform: booleanAttribute });
  readonly isAccentGradient = input(false, { transform: booleanAttribute });

  /** Carries true for the second button, nothing for the first. */
  readonly triggerClick = output<true | undefined>();

  constructor() {
    inject(IconRegistry).registerIcon([PlansIcon]);
  }
}
