import { booleanAttribute, Component, inject, input, output, OutputEmitterRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { RkButtonComponent } from '../button/rk-button.component';
import { IconRegistry } from '../icons/icon-registry';
import { CloseIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';

/** For so long after a tap on a button the card ignores taps: a double tap would open it, too. */
const CARD_REST = 200;

/** A notice with a heading, a text and up to two small buttons. Its variant gives it a colour. */
@Component({
  selector: 'rk-notify-card',
  imports: [RkButtonComponent, RkIconComponent, TranslatePipe],
  hostDirectives: [RkHostAttributesDirective],
  host: {
    '[class.quiet]': 'isQuiet()',
    '[style.background]': 'backgroundImage()',
    '(click)': 'onCard()',
  },
  templateUrl: './rk-notify-card.component.html',
  styleUrl: './rk-notify-card.component.scss',
})
export class RkNotifyCardComponent {
  readonly iconName = input<string>();
  readonly isClosable = input(false, { transform: booleanAttribute });
  /** May hold markup, like the content. The heading line is shown only with it. */
  readonly title = input<string>();
  readonly content = input.required<string>();
  /** A whole CSS background in place of the card's own. */
  readonly backgroundImage = input<string>();
  readonly primaryButtonText = input<string>();
  readonly secondaryButtonText = input<string>();
  readonly isButtonsReversed = input(false, { transform: booleanAttribute });
  /** For offers: a soft colour, and no red button, as the page has a red main button of its own. */
  readonly isQuiet = input(false, { transform: booleanAttribute });

  /** Disables the first button. */
  readonly isButtonDisabled = input(false, { transform: booleanAttribute });
  /** The request of the first button is on its way. */
  readonly isWorking = input(false, { transform: booleanAttribute });

  readonly triggerCard = output();
  readonly triggerClose = output();
  readonly triggerAccept = output();
  readonly triggerCancel = output();

  protected readonly isColoured = inject(RkHostAttributesDirective).hasHostAttributes;
  private lastTap = 0;

  constructor() {
    inject(IconRegistry).registerIcon([CloseIcon]);
  }

  protected onControl(told: OutputEmitterRef<void>): void {
    this.lastTap = Date.now();
    told.emit();
  }

  protected onCard(): void {
    if (Date.now() - this.lastTap > CARD_REST) this.triggerCard.emit();
  }
}
