import { Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../../kit/card/rk-card.component';

/** Rows of the settings in one card, under what they have in common. */
@Component({
  selector: 'app-section',
  imports: [RkCardComponent, RkRippleDirective, TranslatePipe],
  host: { '[attr.title]': 'null' },
  template: `
    @if (title()) {
      <h2>{{ title() | translate }}</h2>
    }
    @if (description()) {
      <p>{{ description() | translate }}</p>
    }
    <rk-card rkRipple [disableRipple]="isRippleDisabled()"><ng-content /></rk-card>
  `,
  styles: `
    :host {
      display: block;
    }

    h2 {
      font: var(--type-heading);
    }

    p {
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    rk-card {
      position: relative;

      :is(h2, p) + & {
        margin-top: var(--space-12);
      }
    }
  `,
})
export class SectionComponent {
  /** Translation keys. */
  readonly title = input('');
  readonly description = input('');
  /** Set to false where the whole card is one button. */
  readonly isRippleDisabled = input(true, { transform: booleanAttribute });
}
