import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { RkTappableDirective } from '../base/rk-tappable.directive';
import { IconRegistry } from '../icons/icon-registry';
import { AddUserIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';

/** A tile for a person to choose, with an `rk-avatar` as its content, or for adding somebody else. */
@Component({
  selector: 'rk-user-picker',
  imports: [RkIconComponent],
  hostDirectives: [RkTappableDirective],
  host: { '[class.selected]': 'isSelected()', '(click)': 'isDefaultCard() && triggerDefault.emit()' },
  template: `
    @if (isDefaultCard()) {
      <div class="card add">
        <rk-icon [name]="defaultIcon()" />
        <span [innerHTML]="title()"></span>
      </div>
    } @else {
      <div class="card">
        <div class="avatar"><ng-content select="rk-avatar" /></div>
        <b>{{ title() }}</b>
        <span>{{ subtitle() }}</span>
      </div>
    }
  `,
  styleUrl: './rk-user-picker.component.scss',
})
export class RkUserPickerComponent {
  /** A name is plain text, as people type it themselves. Only the tile that adds somebody may have markup. */
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly isSelected = input(false, { transform: booleanAttribute });
  readonly isDefaultCard = input(false, { transform: booleanAttribute });
  readonly defaultIcon = input('add_user');

  readonly triggerDefault = output();

  constructor() {
    inject(IconRegistry).registerIcon([AddUserIcon]);
  }
}
