/*
 * Draws one status of an eSIM and reports which button was tapped; it does no work of its own.
 * `options` picks the screen: a spinner with changing texts while something is under way,
 * otherwise an icon with title and description. The buttons below come from the same object, and a
 * button without text is left out. The parent moves things on by passing new options after
 * `submitEvent` or `declineEvent`, and it also runs the countdown.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { clockText } from '../code-entry/countdown';
import { EntranceAnimations } from '../motion/entrance-animations';
import { ProcessingStatusComponent } from '../status/processing-status.component';
import { StatusComponent } from '../status/status.component';
import { ESimStatusOptions } from './e-sim-status-options';

/** Seconds after which the next text of a long wait shows. */
const TEXT_CHANGES = [10, 20, 30, 60, 90];

/** What an eSIM has come to, and what can be done about it. */
@Component({
  selector: 'app-confirmation-esim',
  imports: [ProcessingStatusComponent, RkButtonComponent, RkMotionDirective, StatusComponent, TranslatePipe],
  template: `
    <div class="content" [rkMotion]="rise" [rkMotionParams]="{ from: 10, delay: 100 }">
      @if (options().isSpinner) {
        <!-- drawn anew for each status, so that its texts begin with the first one -->
        @for (wait of [options()]; track wait) {
          <app-processing-status
            [title]="wait.title"
            [descriptionArray]="wait.arrayDescription ?? [wait.description ?? '']"
            [descriptionTimes]="textChanges"
          />
        }
      } @else {
        <app-status
          role="status"
          [icon]="options().icon"
          [title]="options().title"
          [description]="options().description"
        />
      }
    </div>
    <div class="actions">
      @if (options().textButtonSubmit) {
        <rk-button rk-primary [disabled]="disableBtn()" (triggerClick)="submitEvent.emit()">
          @if (showButtonCount()) {
            {{ 'buttons.update-eSim' | translate: clock() }}
          } @else {
            {{ options().textButtonSubmit | translate }}
          }
        </rk-button>
      }
      @if (options().textButtonDecline) {
        <rk-button rk-tertiary (triggerClick)="declineEvent.emit()">{{
          options().textButtonDecline | translate
        }}</rk-button>
      }
    </div>
  `,
  styleUrl: './confirmation-esim.component.scss',
})
export class ConfirmationEsimComponent {
  /**
   * Pass a new object for each status. The waiting screen is tracked by the object itself, so a
   * new one restarts the texts even if they are equal.
   */
  readonly options = input.required<ESimStatusOptions>();
  /**
   * Locks the primary button only; the other one stays usable. The countdown label does not lock
   * anything, so the parent has to set both inputs.
   */
  readonly disableBtn = input(false, { transform: booleanAttribute });
  /** The primary button asks for the newest status. Until it can be used again it counts down. */
  readonly showButtonCount = input(false, { transform: booleanAttribute });
  /** Milliseconds until the primary button can be used again. */
  readonly resendOTPTime = input(0);

  readonly submitEvent = output();
  readonly declineEvent = output();

  protected readonly rise = EntranceAnimations.fadeInUp;
  /**
   * No timer runs here: the label moves only when the parent passes a new `resendOTPTime`.
   */
  protected readonly clock = computed(() => clockText(this.resendOTPTime()));
  protected readonly textChanges = TEXT_CHANGES;
}
