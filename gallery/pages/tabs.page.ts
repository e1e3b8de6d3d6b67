import { Component, signal } from '@angular/core';
import { RkTabItemComponent } from '../../src/app/kit/tabs/rk-tab-item.component';
import { RkTabsComponent } from '../../src/app/kit/tabs/rk-tabs.component';

@Component({
  selector: 'gallery-tabs',
  imports: [RkTabItemComponent, RkTabsComponent],
  template: `
    <rk-tabs [(selectedIndex)]="index">
      @for (title of titles; track title) {
        <rk-tab-item [title]="title">
          <p>{{ title }}</p>
        </rk-tab-item>
      }
    </rk-tabs>
    <rk-tabs [isFullWidth]="false">
      <rk-tab-item title="Вхідні"><p>Вхідні</p></rk-tab-item>
      <rk-tab-item title="Надіслані"><p>Надіслані</p></rk-tab-item>
    </rk-tabs>
    <output>{{ index() }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-32);
      margin: 0 calc(-1 * var(--space-16));
    }
    p {
      padding: var(--space-16);
    }
  `,
})
export class TabsPage {
  protected readonly titles = ['Мій тариф', 'Мої послуги', 'Витрати', 'Залишки'];
  protected readonly index = signal(1);
}
