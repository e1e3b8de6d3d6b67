import { Component, booleanAttribute, computed, input, output } from '@angular/core';
import { RkButtonComponent } from '../button/rk-button.component';
import { RkImageComponent } from '../image/rk-image.component';
import { RkLottieComponent } from '../lottie/rk-lottie.component';
import { KitAnimations } from '../motion/kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';

/**
 * A question or a result: pictures, a title, a text and up to three buttons. What is inside shows while it is processing, and
 * what is marked as `details` below the text.
 */
@Component({
  selector: 'rk-confirmation-card',
  imports: [RkButtonComponent, RkImageComponent, RkLottieComponent, RkMotionDirective],
  templateUrl: './rk-confirmation-card.component.html',
  styleUrl: './rk-confirmation-card.component.scss',
  host: {
    '[class.web]': 'isWebMode()',
    '[class.panel]': 'isNavigationPanel()',
  },
})
export class RkConfirmationCardComponent {
  readonly isWebMode = input(false, { transform: booleanAttribute });
  /** Names of pictures; with `isJson`, the file of an animation. */
  readonly imagesRoot = input<readonly string[]>([]);
  readonly isJson = input(false, { transform: booleanAttribute });
  /** A picture from the net in place of the named ones. */
  readonly imageUrl = input<string>();
  readonly isLoop = input(false, { transform: booleanAttribute });
  readonly title = input<string>();
  readonly description = input<string>();
  readonly isDescriptionAlignLeft = input(false, { transform: booleanAttribute });
  readonly submitBtnText = input<string>();
  readonly cancelBtnText = input<string>();
  /** The cancelling button is the better choice: the buttons swap their colours, but keep their places. */
  readonly isCancelAdvised = input(false, { transform: booleanAttribute });
  readonly linkButton = input<string>();
  /** Always puts one button below the other, even where there is room for them side by side. */
  readonly isColumnActions = input(false, { transform: booleanAttribute });
  readonly isProcessing = input(false, { transform: booleanAttribute });
  readonly isNavigationPanel = input(false, { transform: booleanAttribute });

  readonly triggerSubmit = output();
  readonly triggerCancel = output();
  readonly triggerLink = output();

  protected readonly slideButtons = KitAnimations.slideButtons;
  protected readonly hasButtons = computed(
    () => !!(this.submitBtnText() || this.cancelBtnText() || this.linkButton()),
  );
}
