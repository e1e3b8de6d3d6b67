import { Component, booleanAttribute, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalRole } from '../../core/tables/modal-role';
import { RkRippleDirective } from '../../kit/button/rk-ripple.directive';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

export interface ActionSheetButton {
  readonly icon: string;
  /** A translation key. */
  readonly name: string;
  /** What a tap answers. */
  readonly type: ModalRole;
}

/** Actions one below the other, the way out last. */
@Component({
  selector: 'app-action-buttons',
  imports: [RkIconComponent, RkRippleDirective, TranslatePipe],
  template: `
    @for (button of buttons(); track button.type) {
      <button type="button" rkRipple (click)="chooseAction.emit(button.type)">
        <rk-icon size="32px" [name]="button.icon" />
        {{ button.name | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      padding: 0 var(--space-16);
    }

    :host(.inline) {
      padding: 0;
    }

    button {
      display: flex;
      gap: var(--space-12);
      align-items: center;
      padding: var(--space-12) 0;
      font: var(--type-lead);
      text-align: start;

      &:last-child {
        color: var(--color-accent);
      }
    }
  `,
  host: { '[class.inline]': 'isSkip()' },
})
export class ActionButtonsComponent {
  readonly buttons = input<readonly ActionSheetButton[]>();
  /** Stands on a page that keeps its own margin. */
  readonly isSkip = input(false, { transform: booleanAttribute });
  readonly chooseAction = output<ModalRole>();
}
