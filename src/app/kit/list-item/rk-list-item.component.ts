import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkAvatarComponent } from '../avatar/rk-avatar.component';
import { RkBadgeType } from '../button/rk-badge-type';
import { RkBadgeComponent } from '../button/rk-badge.component';
import { RkRippleDirective } from '../button/rk-ripple.directive';
import { UserIcon } from '../icons/first-icons';
import { IconRegistry } from '../icons/icon-registry';
import { ChevronRightIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';
import { AvatarConfig, IconConfig } from './list-item-config';

/** A row of a list or a menu. Screens listen to its outputs, or to a click on the whole row. */
@Component({
  selector: 'rk-list-item',
  imports: [RkAvatarComponent, RkBadgeComponent, RkIconComponent, RkRippleDirective, TranslatePipe],
  host: {
    '[class.all-red]': 'allToRed()',
    '[class.bordered]': 'isShowBorder()',
    '[class.hover]': 'isHover()',
    '[class.large-padding]': 'isLargePadding()',
    '[class.one-line]': 'isOneLine()',
    '[class.selected]': 'isSelectedItem()',
    '[style.height]': 'heightList()',
  },
  templateUrl: './rk-list-item.component.html',
  styleUrl: './rk-list-item.component.scss',
})
export class RkListItemComponent {
  /** Puts an avatar in the place of the icon. */
  readonly avatarConfig = input<AvatarConfig | null>();
  readonly iconConfig = input<IconConfig | null>();
  readonly iconPosition = input<'center' | 'top'>('center');
  readonly isIconExist = input(true, { transform: booleanAttribute });

  readonly title = input<string>();
  readonly isTitleBold = input(false, { transform: booleanAttribute });
  readonly additionalTitle = input<string>();
  readonly isAdditionalTitleBold = input(false, { transform: booleanAttribute });
  readonly subtitle = input<string>();

  readonly badgeContent = input<string>();
  readonly badgeType = input<`${RkBadgeType}`>(RkBadgeType.SECONDARY);
  /** Whether the badge stands under the texts, or else between them and the action. */
  readonly isBadgeBelow = input(true, { transform: booleanAttribute });

  readonly clickableIconName = input<string>();
  readonly actionText = input<string>();
  readonly iconNameRight = input(ChevronRightIcon.name);
  /** Shows the action text as a bold value, without an action. */
  readonly noActions = input(false, { transform: booleanAttribute });
  /** Colour of that value: "green", "black", or else the one of the text. */
  readonly actionTextColor = input<string>();

  readonly isIconRed = input(true, { transform: booleanAttribute });
  readonly allToRed = input(false, { transform: booleanAttribute });
  readonly isLargePadding = input(false, { transform: booleanAttribute });
  readonly isHover = input(false, { transform: booleanAttribute });
  readonly isShowBorder = input(true, { transform: booleanAttribute });
  readonly isSelectedItem = input(false, { transform: booleanAttribute });
  readonly heightList = input('auto');
  /** Keeps texts to one line: in a long list all rows have to be equally high. */
  readonly isOneLine = input(false, { transform: booleanAttribute });

  readonly triggerList = output();
  readonly triggerIconClick = output();
  readonly triggerActionClick = output();

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon, UserIcon]);
  }

  protected onIconClick(): void {
    this.triggerIconClick.emit();
    this.triggerList.emit();
  }
}
