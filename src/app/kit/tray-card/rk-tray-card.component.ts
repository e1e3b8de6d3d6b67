import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { RkTappableDirective } from '../base/rk-tappable.directive';
import { IconRegistry } from '../icons/icon-registry';
import { AddUserIcon, CheckIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';
import { RkSkeletonComponent } from '../layout/rk-skeleton.component';

/**
 * A square tile for a number with its `rk-avatar`, for a menu entry with its `rk-image`, or for adding a number.
 * Without its texts it is still loading. Screens listen to a click on it.
 */
@Component({
  selector: 'rk-tray-card',
  imports: [RkIconComponent, RkSkeletonComponent],
  hostDirectives: [RkTappableDirective],
  host: {
    '[class.menu]': 'isMenu()',
    '[attr.aria-current]': 'isSelected() && !isCreation() ? true : null',
    '[attr.aria-busy]': 'isLoading()',
    // nothing to tap yet while it is loading
    '[attr.role]': 'isLoading() ? null : "button"',
    '[attr.tabindex]': 'isLoading() ? null : 0',
  },
  templateUrl: './rk-tray-card.component.html',
  styleUrl: './rk-tray-card.component.scss',
})
export class RkTrayCardComponent {
  readonly title = input.required<string | null | undefined>();
  readonly subtitle = input<string>();
  readonly isMenu = input(false, { transform: booleanAttribute });
  readonly isCreation = input(false, { transform: booleanAttribute });
  readonly isSelected = input(false, { transform: booleanAttribute });
  /** Keeps a long title to two lines that can be scrolled. */
  readonly isTitleScrollable = input(false, { transform: booleanAttribute });

  protected readonly isLoading = computed(
    () => !this.isCreation() && !this.subtitle() && !(this.title() && this.isMenu()),
  );

  constructor() {
    inject(IconRegistry).registerIcon([AddUserIcon, CheckIcon]);
  }
}
