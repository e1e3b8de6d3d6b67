import { Component, booleanAttribute, computed, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map, merge, startWith, switchMap, timer } from 'rxjs';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { clockText } from '../../../shell/code-entry/countdown';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { ESimStatusOptions } from '../../tables/e-sim';

/** Seconds after which the next text of a long wait shows. */
const TEXT_CHANGES = [10, 20, 30, 60, 90];

/** What the change to an eSIM has come to, and what can be done about it. */
@Component({
  selector: 'app-confirmation-esim',
  imports: [RkButtonComponent, RkImageComponent, RkMotionDirective, RkSpinnerComponent, TranslatePipe],
  template: `
    <div class="content" role="status" [rkMotion]="rise" [rkMotionParams]="{ from: 10, delay: 100 }">
      @if (options().isSpinner) {
        <rk-spinner />
      } @else {
        <rk-image [name]="options().icon ?? ''" />
      }
      <h2 [innerHTML]="options().title | translate"></h2>
      <div class="description" [innerHTML]="description() | translate"></div>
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
  readonly options = input.required<ESimStatusOptions>();
  readonly disableBtn = input(false, { transform: booleanAttribute });
  /** The primary button asks for news, and says when it can do so again. */
  readonly showButtonCount = input(false, { transform: booleanAttribute });
  /** Milliseconds until then. */
  readonly resendOTPTime = input(0);

  readonly submitEvent = output();
  readonly declineEvent = output();

  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly clock = computed(() => clockText(this.resendOTPTime()));
  protected readonly description = computed(() => {
    const { description = '', arrayDescription: texts } = this.options();
    // the last one stays
    return texts?.length ? texts[Math.min(this.textIndex(), texts.length - 1)] : description;
  });

  private readonly textIndex = toSignal(
    toObservable(this.options).pipe(
      switchMap(() =>
        merge(...TEXT_CHANGES.map((time, index) => timer(time * 1000).pipe(map(() => index + 1)))).pipe(
          startWith(0),
        ),
      ),
    ),
    { initialValue: 0 },
  );
}
