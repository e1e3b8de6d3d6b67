import { booleanAttribute, Component, input } from '@angular/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';

/** How wide the tab of a label is. */
export enum LabelSize {
  FULL = 'full',
  FIT = 'fit',
}

/** Marks an offer: a coloured tab on top of its frame. An `rk-icon-button` inside stands beside the title. */
@Component({
  selector:
    'rk-label[rk-accent], rk-label[rk-recommended], rk-label[rk-promotional], rk-label[rk-warning], rk-label[rk-error]',
  hostDirectives: [RkHostAttributesDirective],
  host: { '[class]': 'size()', '[class.disabled]': 'isDisabled()' },
  template: `
    <div class="tab">
      {{ title() }}
      <ng-content select="rk-icon-button" />
    </div>
    <div class="frame"><ng-content /></div>
  `,
  styleUrl: './rk-label.component.scss',
})
export class RkLabelComponent {
  readonly title = input.required<string>();
  readonly size = input<`${LabelSize}`>(LabelSize.FIT);
  /** Leaves the content alone, without tab and frame. */
  readonly isDisabled = input(false, { transform: booleanAttribute });
}
