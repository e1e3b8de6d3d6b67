/*
 * Offers the formats of a report as segments, with a picture above that follows the choice. The
 * two-way file value is the only state: the selected index is derived from it, and a tap on a
 * segment writes the type back through the same table.
 */
import { Component, computed, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FileType } from '../../../core/tables/report';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkSegmentComponent } from '../../../kit/segment/rk-segment.component';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { StepHeadComponent } from '../step-head/step-head.component';

/**
 * The position of a row is also its segment index, so names, pictures and types stay in step only
 * while they are all read from this table.
 */
const FORMATS = [
  { type: FileType.PDF, name: 'PDF', picture: 'pdf_hi_light' },
  { type: FileType.EXCEL, name: 'Excel', picture: 'excel_hi_light' },
] as const;

/** In which format a report comes. */
@Component({
  selector: 'app-select-file',
  imports: [RkMotionDirective, RkSegmentComponent, StepHeadComponent, TranslatePipe],
  template: `
    <app-step-head [picture]="formats[selected()].picture" [text]="'email-select-file' | translate" />
    <rk-segment
      rk-primary
      [attr.aria-label]="'email.format' | translate"
      [segments]="names"
      [selectedIndex]="selected()"
      [rkMotion]="rise"
      [rkMotionParams]="{ from: 20, delay: 150 }"
      (selectedIndexChange)="file.set(formats[$event].type)"
    />
  `,
})
export class SelectFileComponent {
  readonly file = model.required<FileType>();

  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly formats = FORMATS;
  protected readonly names = FORMATS.map(({ name }) => name);
  /**
   * Turns the type into its index: EXCEL gives 1, and so the picture 'excel_hi_light'. A type
   * without a row would give -1, and the template would then fail on reading its picture, so a new
   * type needs a row first.
   */
  protected readonly selected = computed(() => FORMATS.findIndex(({ type }) => type === this.file()));
}
