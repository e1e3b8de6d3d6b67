import { Component, inject } from '@angular/core';
import * as appIcons from '../../src/app/kit/icons/app-icons';
import * as commonIcons from '../../src/app/kit/icons/common-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { KitIcons } from '../../src/app/kit/icons/kit-icons';
import { RkIconComponent } from '../../src/app/kit/icons/rk-icon.component';

@Component({
  selector: 'gallery-icons',
  imports: [RkIconComponent],
  template: `
    <div class="icons">
      @for (name of names; track name) {
        <figure [class.solid]="solid.includes(name)">
          <rk-icon size="32px" [name]="name" />
          <figcaption>{{ name }}</figcaption>
        </figure>
      }
    </div>
  `,
  styles: `
    .icons {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(88px, 1fr));
      gap: var(--space-16) var(--space-8);
    }
    figure {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      font: var(--type-caption);
      text-align: center;
      overflow-wrap: anywhere;
    }
    .solid rk-icon {
      border-radius: var(--radius-small);
      background: var(--color-success);
      color: transparent;
    }
  `,
})
export class IconsPage {
  /** These icons are white, and need a coloured background. */
  protected readonly solid = ['error', 'neutral', 'share', 'success'];
  protected readonly names: readonly string[];

  constructor() {
    const icons = [KitIcons, commonIcons, appIcons].flatMap((icons) => Object.values(icons));
    inject(IconRegistry).registerIcon(icons);
    this.names = [...new Set(icons.map(({ name }) => name))].sort();
  }
}
