/*
 * Draws one native radio input per segment and marks the one whose index is selected. A tap is
 * stored locally first and then reported, so the row changes at once, even if the parent does not
 * write the index back. A new index from the parent replaces the local one.
 */
import { Component, input, linkedSignal, output } from '@angular/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { RkRippleDirective } from '../button/rk-ripple.directive';

/**
 * Shared by all instances. Radio inputs with the same name exclude one another, so two rows with
 * one name would clear each other's choice.
 */
let segments = 0;

/** A row of equal buttons of which one is selected. */
@Component({
  selector: 'rk-segment[rk-primary], rk-segment[rk-secondary]',
  imports: [RkRippleDirective],
  hostDirectives: [RkHostAttributesDirective],
  host: { role: 'radiogroup' },
  template: `
    @for (segment of segments(); track $index) {
      <label rkRipple [disableRipple]="$index === selected()" [class.selected]="$index === selected()">
        <input type="radio" [name]="group" [checked]="$index === selected()" (click)="select($index)" />
        {{ segment }}
      </label>
    }
  `,
  styleUrl: './rk-segment.component.scss',
})
export class RkSegmentComponent {
  readonly segments = input.required<readonly string[]>();
  readonly selectedIndex = input(0);
  /** Fires for every tap, also on the selected button. */
  readonly selectedIndexChange = output<number>();

  protected readonly group = `segment-${++segments}`;
  /**
   * After a tap on button 2 this is 2 while selectedIndex may still be 0; when the input later
   * changes to 1, this becomes 1 as well.
   */
  protected readonly selected = linkedSignal(() => this.selectedIndex());

  protected select(index: number): void {
    this.selected.set(index);
    this.selectedIndexChange.emit(index);
  }
}
