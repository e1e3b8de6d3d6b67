/*
 * Shows a list of shortcuts and reports what was tapped through two outputs, so where a tap leads
 * is decided by the parent. All that it shows comes in through inputs, and the only things worked
 * out here are the test id and the kind of badge. It keeps no state of its own.
 */
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AutotestId } from '../../../core/tables/autotest-id';
import { QuickAccessItem } from '../../../core/tables/menus';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import {
  AddOnsIcon,
  AutoTopUpIcon,
  CoinsIcon,
  CompareIcon,
  PieIcon,
  RoamingIcon,
  ServicesIcon,
  SimChangeIcon,
  SimIcon,
} from '../../../kit/icons/app-icons';
import { BonusIcon, HeartIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { AddUserIcon } from '../../../kit/icons/kit-icons';
import { RkActionCardComponent } from '../../../kit/layout/rk-action-card.component';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';

/** Shortcuts to what this subscriber does most, with the way back to a number that is being bought. */
@Component({
  selector: 'app-quick-access',
  imports: [RkActionCardComponent, RkCardComponent, RkListItemComponent, TranslatePipe],
  templateUrl: './quick-access.component.html',
  styleUrl: './quick-access.component.scss',
})
export class QuickAccessComponent {
  /**
   * Empty by default, so the card can be drawn before a list is there.
   */
  readonly menuQuickAccess = input<readonly QuickAccessItem[]>([]);
  /** Translation key. */
  readonly title = input('');
  /**
   * With booleanAttribute the bare attribute in a template counts as true, and so does any text
   * but "false".
   */
  readonly isNewSaleIncomplete = input(false, { transform: booleanAttribute });
  readonly newSaleTitle = input('');
  readonly isMenu = input(false, { transform: booleanAttribute });

  readonly triggerQuickAccess = output<QuickAccessItem>();
  readonly triggerNavigation = output();

  /**
   * The same component can stand in a menu or outside one, and autotests tell the two apart by
   * this id.
   */
  protected readonly id = computed(() =>
    this.isMenu() ? AutotestId.QUICK_ACCESS_MENU : AutotestId.QUICK_ACCESS,
  );

  constructor() {
    // Runs in the constructor, so the icons are registered before the template is first drawn.
    inject(IconRegistry).registerIcon([
      AddOnsIcon,
      AddUserIcon,
      AutoTopUpIcon,
      BonusIcon,
      CoinsIcon,
      CompareIcon,
      HeartIcon,
      PieIcon,
      RoamingIcon,
      ServicesIcon,
      SimChangeIcon,
      SimIcon,
    ]);
  }

  /** The operator's word for a badge may be one that the app does not know. */
  protected badgeTypeOf({ badgeType }: QuickAccessItem): RkBadgeType {
    // The comparison is strict: a word in another case, or no word at all, ends up as SECONDARY.
    return Object.values(RkBadgeType).find((type) => type === badgeType) ?? RkBadgeType.SECONDARY;
  }
}
