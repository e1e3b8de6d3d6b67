import { Component, booleanAttribute, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalRole } from '../../core/tables/modal-role';
import { IconSize } from '../../kit/icons/icon-size';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

export interface ActionSheetButton {
  /** Name of an icon that whoever shows the list has registered. */
  readonly icon: string;
  /** Translation key of the label. */
  readonly name: string;
  /** The answer of the list when this button is tapped. */
  readonly type: ModalRole;
}

/** A list of things to do; what leads out or takes something away is red. */
@Component({
  selector: 'app-action-buttons',
  imports: [RkIconComponent, TranslatePipe],
  template: `
    @for (button of buttons(); track button.type) {
      <button type="button" [class.exit]="exits.has(button.type)" (click)="chooseAction.emit(button.type)">
        <rk-icon [name]="button.icon" [size]="iconSize" />
        {{ button.name | translate }}
      </button>
    }
  `,
  styleUrl: './action-buttons.component.scss',
  host: { '[class.inline]': 'isSkip()' },
})
export class ActionButtonsComponent {
  readonly buttons = input<readonly ActionSheetButton[]>([]);
  /** The list stands on a page, not in a drawer, and keeps to the margins of that page. */
  readonly isSkip = input(false, { transform: booleanAttribute });
  readonly chooseAction = output<ModalRole>();

  protected readonly exits = new Set<ModalRole>([ModalRole.CLOSE, ModalRole.DELETE, ModalRole.SKIP]);
  protected readonly iconSize = IconSize.SIZE_32;
}
