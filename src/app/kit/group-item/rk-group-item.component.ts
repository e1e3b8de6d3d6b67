import { Component, input, output } from '@angular/core';
import { AvatarConfig, IconConfig } from '../list-item/list-item-config';
import { RkListItemComponent } from '../list-item/rk-list-item.component';

export interface GroupRecord {
  readonly title?: string;
  readonly subTitle?: string;
  readonly avatarConfig?: AvatarConfig | null;
  readonly iconConfig?: IconConfig | null;
  readonly value?: string;
  readonly noActions?: boolean;
  readonly valueColor?: string;
}

/** A titled group of rows. Without rows it shows the content of its element instead. */
@Component({
  selector: 'rk-group-item',
  imports: [RkListItemComponent],
  template: `
    @if (groupTitle()) {
      <h3 [innerHTML]="groupTitle()"></h3>
    }
    @for (item of listItems(); track $index) {
      <rk-list-item
        [title]="item.title"
        [subtitle]="item.subTitle"
        [avatarConfig]="item.avatarConfig"
        [iconConfig]="item.iconConfig"
        [actionText]="item.value"
        [noActions]="item.noActions"
        [actionTextColor]="item.valueColor"
        [isIconRed]="false"
        [isShowBorder]="!$last"
        (click)="triggerClick.emit(item)"
      />
    } @empty {
      <div class="empty"><ng-content /></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    h3 {
      position: sticky;
      z-index: 1;
      top: var(--group-title-top, 0);
      padding: var(--space-8) var(--space-16);
      background: var(--color-surface-muted);
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    .empty {
      padding: var(--space-16);
    }
  `,
})
export class RkGroupItemComponent<Item extends GroupRecord> {
  readonly groupTitle = input<string>();
  readonly listItems = input<readonly Item[] | null>();

  readonly triggerClick = output<Item>();
}
