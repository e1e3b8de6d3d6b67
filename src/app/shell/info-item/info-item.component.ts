import { Component, inject, input } from '@angular/core';
import { InfoCircleIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** A hint in one row: a small icon and a text. */
@Component({
  selector: 'app-info-item',
  imports: [RkIconComponent],
  template: `
    <rk-icon size="32px" [name]="icon()" />
    <div [innerHTML]="text()"></div>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-12);
      align-items: center;
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    rk-icon {
      flex: none;
    }

    div {
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class InfoItemComponent {
  /** A registered icon. */
  readonly icon = input(InfoCircleIcon.name);
  /** May hold markup. */
  readonly text = input<string>();

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
  }
}
