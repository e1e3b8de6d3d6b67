import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { RkTappableDirective } from '../base/rk-tappable.directive';
import { IconRegistry } from '../icons/icon-registry';
import { AddUserIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';

/** Somebody to choose, with an `rk-avatar` as its content; or the tile that adds somebody else. */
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
  /** A name, which people type themselves; on the tile that adds somebody the app's own text, which may be markup. */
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
