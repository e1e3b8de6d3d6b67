import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, input } from '@angular/core';
import { RkSkeletonComponent } from '../../kit/layout/rk-skeleton.component';
import { SkeletonType } from './skeleton-type';

/** Stands in place of content while it loads: `<app-skeleton type="simple-full" [lines]="[100, 60]" />`. */
@Component({
  selector: 'app-skeleton',
  imports: [NgTemplateOutlet, RkSkeletonComponent],
  templateUrl: './skeleton.component.html',
  styleUrl: './skeleton.component.scss',
  host: { 'aria-hidden': 'true' },
})
export class SkeletonComponent {
  readonly type = input<SkeletonType | `${SkeletonType}`>(SkeletonType.DEFAULT);
  /** Widths of the bars in percent, one bar for each. */
  readonly lines = input<readonly number[]>([]);
  /** A line with a circle above the bars of the default skeleton, and its width in percent. */
  readonly withHeader = input(false, { transform: booleanAttribute });
  readonly headerSize = input<number>();

  protected readonly types = SkeletonType;
  protected readonly three = [1, 2, 3];
  protected readonly four = [1, 2, 3, 4];
  protected readonly five = [1, 2, 3, 4, 5];
}
