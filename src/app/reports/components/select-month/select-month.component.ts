/*
 * Shows the month in question on a button under a heading that differs between a bill and a
 * report. It holds no choice of its own: the parent passes in the ready name of the month, and a
 * tap only emits an event that asks the parent to open a picker. A newly picked month gets here
 * through the input again.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { StepHeadComponent } from '../step-head/step-head.component';

/** Shows the month of the document, and opens the choice of another one. */
@Component({
  selector: 'app-select-month',
  imports: [
    RkCardComponent,
    RkIconComponent,
    RkMotionDirective,
    RkRippleDirective,
    StepHeadComponent,
    TranslatePipe,
  ],
  template: `
    <app-step-head picture="calendar_hi_light" [text]="text()" />
    <rk-card [rkMotion]="rise" [rkMotionParams]="{ from: 20, delay: 320 }">
      <button type="button" rkRipple (click)="upPicker.emit()">
        <small>{{ 'email.month' | translate }}</small>
        <span>{{ selectPeriod() }}</span>
        <rk-icon name="chevron_right" />
      </button>
    </rk-card>
  `,
  styles: `
    button {
      display: grid;
      grid-template-columns: 1fr auto;
      column-gap: var(--space-12);
      align-items: center;
      width: 100%;
      padding: var(--space-12) var(--space-16);
      text-align: start;
    }

    small {
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    span {
      grid-row: 2;
      font: var(--type-subheading);
    }

    rk-icon {
      grid-row: 1 / 3;
      grid-column: 2;
      color: var(--color-text-muted);
    }
  `,
})
export class SelectMonthComponent {
  /**
   * Decides only the wording of the heading; the button looks the same for both kinds of document.
   */
  readonly isBill = input.required<boolean>();
  /** Name of the month. */
  readonly selectPeriod = input.required<string>();
  /**
   * Carries no value, as the parent already knows the month and the list to choose from.
   */
  readonly upPicker = output();

  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  protected readonly rise = EntranceAnimations.fadeInUp;
  /**
   * The heading comes from two sources: a bill has a translation key, a report takes the link
   * field of a configured wording. Both end up in the step head, which renders its text as HTML,
   * so either may contain markup.
   */
  protected readonly text = computed(() =>
    this.isBill()
      ? this.translate.instant('email-select-invoice-period')
      : this.wording.getWording(LinkKey.SPENDING_TO_EMAIL).link,
  );

  constructor() {
    // The template asks for the icon by the name 'chevron_right', so it is registered in the
    // constructor, before the view is first rendered.
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
  }
}
