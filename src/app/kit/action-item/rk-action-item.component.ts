import { booleanAttribute, Component, input } from '@angular/core';
import { RkIconComponent } from '../icons/rk-icon.component';

/** A titled block with places for a price beside the title, and for content around the description. */
@Component({
  selector: 'rk-action-item',
  imports: [RkIconComponent],
  host: { '[class.bordered]': 'isBorderBottom()', '[class.with-icon]': 'iconName()' },
  template: `
    <div class="heading">
      @if (iconName()) {
        <rk-icon [name]="iconName()" size="32px" />
      }
      <h3 [innerHTML]="title()"></h3>
      @if (isTopContent()) {
        <ng-content select="[top-content]" />
      }
    </div>
    <div class="body">
      @if (isMiddleContent()) {
        <ng-content select="[middle-content]" />
      }
      @if (description()) {
        <p [innerHTML]="description()"></p>
      }
      @if (isBottomContent()) {
        <ng-content select="[bottom-content]" />
      }
    </div>
  `,
  styleUrl: './rk-action-item.component.scss',
})
export class RkActionItemComponent {
  readonly title = input('');
  readonly description = input('');
  readonly iconName = input('');
  readonly isTopContent = input(false, { transform: booleanAttribute });
  readonly isMiddleContent = input(false, { transform: booleanAttribute });
  readonly isBottomContent = input(false, { transform: booleanAttribute });
  readonly isBorderBottom = input(false, { transform: booleanAttribute });
}
