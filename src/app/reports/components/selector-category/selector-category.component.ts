/*
 * Shows a radio group with two kinds of document, a bill and the expenses of a month. The current
 * kind comes in from the parent and a tap only emits the wanted one, so the active radio changes
 * once the parent passes the new kind back.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { ReportKind } from '../../../core/tables/report';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkRadioComponent } from '../../../kit/radio/rk-radio.component';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { StepHeadComponent } from '../step-head/step-head.component';

/** Asks whether to send a bill, or the report of a number. */
@Component({
  selector: 'app-selector-category',
  imports: [RkCardComponent, RkMotionDirective, RkRadioComponent, StepHeadComponent, TranslatePipe],
  template: `
    <app-step-head [picture]="kind() + '_hi_light'" [text]="text()" />
    <rk-card role="radiogroup" [rkMotion]="rise" [rkMotionParams]="{ from: 20, delay: 320 }">
      @for (category of categories; track category.kind) {
        <rk-radio
          titleSize="rk-default"
          [isActive]="category.kind === kind()"
          (triggerClick)="selectCategoryItem.emit(category.kind)"
          >{{ category.name | translate }}</rk-radio
        >
      }
    </rk-card>
  `,
  styles: `
    rk-card {
      padding: var(--space-8) var(--space-16);
    }
  `,
})
export class SelectorCategoryComponent {
  /**
   * Also picks the picture, as the template appends '_hi_light' to its value. A change to the
   * values of ReportKind therefore needs images of matching names.
   */
  readonly kind = input.required<ReportKind>();
  readonly selectCategoryItem = output<ReportKind>();

  private readonly wording = inject(WordingService);

  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly text = computed(() => this.wording.getWording(LinkKey.INVOICE_TO_EMAIL).link);
  /**
   * The order here is the order on the screen. The names are translation keys, and each kind may
   * appear once only, because the template tracks the rows by it.
   */
  protected readonly categories = [
    { kind: ReportKind.BILL, name: 'email.bill-to-email' },
    { kind: ReportKind.CHART, name: 'email.month-expenses' },
  ] as const;
}
