import { Component, booleanAttribute, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { UnlimitedIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** One allowance of a plan: how much, and of what. */
@Component({
  selector: 'rk-unit-info',
  imports: [RkIconComponent, TranslatePipe],
  template: `
    <b>
      @if (isUnlimited()) {
        <rk-icon name="unlimited" />
        <span class="spoken">{{ 'allowances.counters.spoken-unlimited' | translate }}</span>
      } @else {
        {{ value() }}
      }
    </b>
    <span class="title" [innerHTML]="title()"></span>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    b {
      min-height: 24px;
      font: var(--type-subheading);
    }
    .title {
      color: var(--color-text-muted);
      font: var(--type-small);
    }
  `,
})
export class RkUnitInfoComponent {
  /** May hold markup. */
  readonly title = input.required<string>();
  readonly value = input<string>();
  readonly isUnlimited = input(false, { transform: booleanAttribute });

  constructor() {
    inject(IconRegistry).registerIcon([UnlimitedIcon]);
  }
}
