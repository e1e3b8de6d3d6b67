import { Component, booleanAttribute, input } from '@angular/core';
import { ProductDescription } from '../../core/settings/product-template';

/** What belongs to a subscription: each part with its picture, and its details line by line. */
@Component({
  selector: 'app-description-list',
  template: `
    @for (group of descriptions(); track $index) {
      @for (item of group.items; track $index) {
        @let picture = (isDarkTheme() && item.iconDark) || item.iconLight;
        <div class="item">
          @if (picture) {
            <img alt="" [src]="picture" />
          }
          <div [innerHTML]="item.title"></div>
        </div>
        @for (paragraph of item.paragraphs; track $index) {
          <div class="line" [class.last]="$last">
            <span [innerHTML]="paragraph.title"></span>
            <b [innerHTML]="paragraph.content"></b>
          </div>
        }
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .item {
      display: flex;
      gap: var(--space-12);
      align-items: center;
      min-height: 56px;
      overflow-wrap: anywhere;
    }
    img {
      flex: none;
      width: 40px;
      height: 40px;
      object-fit: contain;
    }
    .line {
      display: flex;
      gap: var(--space-16);
      justify-content: space-between;
      padding: var(--space-8) 0;
      border-bottom: 1px solid var(--color-line);
      font: var(--type-small);
    }
    .last {
      border-bottom: 0;
    }
    b {
      text-align: end;
    }
  `,
})
export class DescriptionListComponent {
  readonly descriptions = input<readonly ProductDescription[] | null>();
  readonly isDarkTheme = input(false, { transform: booleanAttribute });
}
