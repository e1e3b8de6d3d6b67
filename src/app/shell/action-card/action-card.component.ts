import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Environment } from '../../core/common/environment';
import { escapeHtml } from '../../core/common/placeholders';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { WINDOW } from '../../device/plugins/window';
import { RkConfirmationCardComponent } from '../../kit/confirmation-card/rk-confirmation-card.component';
import { AppAnimations } from '../../kit/motion/app-animations';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { RkSpinnerComponent } from '../../kit/spinner/rk-spinner.component';

/** A question, a warning or a result: a picture, a title, a text and up to three buttons, or a spinner in their place. */
@Component({
  selector: 'app-action-card',
  imports: [RkConfirmationCardComponent, RkMotionDirective, RkSpinnerComponent, TranslatePipe],
  templateUrl: './action-card.component.html',
  styleUrl: './action-card.component.scss',
  // screen readers read a result aloud when it comes
  host: { 'aria-live': 'polite' },
})
export class ActionCardComponent {
  /** Names of pictures; with `isJson`, the file of an animation. */
  readonly imagesRoot = input<readonly string[]>([]);
  readonly isJson = input(false, { transform: booleanAttribute });
  readonly imageUrl = input<string>();
  readonly title = input<string>();
  readonly description = input<string>();
  readonly costs = input<readonly ConfirmationCost[]>([]);
  readonly submitBtnText = input<string>();
  readonly cancelBtnText = input<string>();
  /** The cancelling button is the better choice, and gets the stronger colour. */
  readonly isCancelAdvised = input(false, { transform: booleanAttribute });
  /** Text of the button that calls the operator. */
  readonly linkButton = input<string>();
  /** The title of this product replaces "{{name}}" in the description. */
  readonly product = input<{ readonly title?: string }>();
  readonly isProcessing = input(false, { transform: booleanAttribute });
  readonly processingText = input<string>();
  readonly isNavigationPanel = input(false, { transform: booleanAttribute });

  readonly submitBtnEvent = output();
  readonly cancelBtnEvent = output();

  private readonly window = inject(WINDOW);

  protected readonly fade = AppAnimations.confirmationSpinner;
  protected readonly names = computed(() => ({ name: escapeHtml(this.product()?.title ?? '') }));

  protected onCall(): void {
    this.window.open(`tel:${Environment.serviceNumber}`);
  }
}
