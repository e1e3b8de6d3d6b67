import { Component, booleanAttribute, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LinkEntry } from '../../core/tables/link-key';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** A wording with a picture: its name is the title, its link the text. */
export interface InfoDrawerItem extends LinkEntry {
  readonly iconName?: string;
  readonly imageUrl?: string;
}

/** Body of a drawer that explains a few things one below the other. */
@Component({
  selector: 'app-info-drawer',
  imports: [RkButtonComponent, RkIconComponent, TranslatePipe],
  template: `
    @for (item of items(); track $index) {
      <section>
        <div class="picture">
          @if (item.iconName) {
            <rk-icon size="32px" [name]="item.iconName" />
          }
          @if (item.imageUrl) {
            <img alt="icon" draggable="false" [src]="item.imageUrl" />
          }
        </div>
        <h3 [innerHTML]="item.name"></h3>
        <div class="text" [innerHTML]="item.link"></div>
      </section>
    }
    @if (isShowButton()) {
      <rk-button rk-tertiary (triggerClick)="drawer.dismiss()">{{ 'buttons.ok' | translate }}</rk-button>
    }
  `,
  styleUrl: './info-drawer.component.scss',
})
export class InfoDrawerComponent {
  readonly items = input<readonly InfoDrawerItem[]>([]);
  readonly isShowButton = input(false, { transform: booleanAttribute });

  protected readonly drawer: DrawerRef = inject(DrawerRef);
}
