import { Component, booleanAttribute, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../kit/layout/rk-sticky-wrapper.component';

/**
 * The bar at the bottom of a step, with its main button, a quiet one, or both:
 * `<app-answers primary="buttons.next" secondary="buttons.cancel" (triggerPrimary)="goOn()" (triggerSecondary)="leave()" />`.
 */
@Component({
  selector: 'app-answers',
  imports: [RkButtonComponent, RkStickyWrapperComponent, TranslatePipe],
  template: `
    <rk-sticky-wrapper>
      @if (primary(); as text) {
        <rk-button
          actions
          rk-primary
          [disabled]="isBusy()"
          [isWorking]="isBusy()"
          (triggerClick)="triggerPrimary.emit()"
          >{{ text | translate }}</rk-button
        >
      }
      @if (secondary(); as text) {
        <rk-button actions rk-tertiary [disabled]="isBusy()" (triggerClick)="triggerSecondary.emit()">{{
          text | translate
        }}</rk-button>
      }
    </rk-sticky-wrapper>
  `,
  styles: ':host { display: block; flex: none; }',
})
export class AnswersComponent {
  /** Translation keys, or texts. */
  readonly primary = input<string>();
  readonly secondary = input<string>();
  /** The request of the main button is on its way. */
  readonly isBusy = input(false, { transform: booleanAttribute });

  readonly triggerPrimary = output();
  readonly triggerSecondary = output();
}
