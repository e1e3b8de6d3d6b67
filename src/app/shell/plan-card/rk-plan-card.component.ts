import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TemplateItem } from '../../core/settings/product-template';
import { RkTappableDirective } from '../../kit/base/rk-tappable.directive';
import { RkBadgeType } from '../../kit/button/rk-badge-type';
import { RkBadgeComponent } from '../../kit/button/rk-badge.component';
import { RkRippleDirective } from '../../kit/button/rk-ripple.directive';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { RkSkeletonComponent } from '../../kit/layout/rk-skeleton.component';
import { RkPlanCardType } from './rk-plan-card-type';
import { RkUnitInfoComponent } from './rk-unit-info.component';

const UNLIMITED = 'unlimited';

/**
 * One plan of a list, as a button: `<rk-plan-card [title]="plan.name" [cost]="plan.recurrentCost | planCost"
 * [period]="plan.recurringText" [additionalInformation]="plan | planTemplate" (click)="open(plan)" />`.
 */
@Component({
  selector: 'rk-plan-card',
  imports: [RkBadgeComponent, RkIconComponent, RkSkeletonComponent, RkUnitInfoComponent, TranslatePipe],
  hostDirectives: [RkRippleDirective, RkTappableDirective],
  templateUrl: './rk-plan-card.component.html',
  styleUrl: './rk-plan-card.component.scss',
  host: {
    '[class]': 'type()',
    '[class.selected]': 'isSelected()',
    '[attr.aria-current]': 'isSelected() || null',
    '[attr.aria-busy]': '!title()',
    // nothing to tap yet while it is loading
    '[attr.role]': 'title() ? "button" : null',
    '[attr.tabindex]': 'title() ? 0 : null',
  },
})
export class RkPlanCardComponent {
  /** The name of the plan. Without it the card is still loading. */
  readonly title = input.required<string | null | undefined>();
  readonly subtitle = input<string>();
  /** The price with its currency, such as "150 грн". */
  readonly cost = input<string>();
  /** How often the price is charged, such as "на 4 тижні". */
  readonly period = input<string>();
  /** The former price. */
  readonly discount = input<string>();
  readonly isSelected = input(false, { transform: booleanAttribute });
  /** What the plan holds; null while that is not known. */
  readonly additionalInformation = input.required<readonly TemplateItem[] | null | undefined>();
  readonly badgeContent = input<string>();
  readonly badgeType = input<`${RkBadgeType}`>(RkBadgeType.NEUTRAL);
  readonly type = input<RkPlanCardType | `${RkPlanCardType}`>(RkPlanCardType.BASE);

  protected readonly placeholders = [1, 2, 3, 4];
  protected readonly price = computed(() => {
    const cost = this.cost() ?? '';
    const end = cost.lastIndexOf(' ');
    return cost && { amount: cost.slice(0, end), currency: cost.slice(end + 1) };
  });
  protected readonly units = computed(() =>
    this.additionalInformation()?.map(({ shortTitle, value }) => ({
      title: shortTitle ?? '',
      value: value ? [value.amount, value.unit].join(' ').trim() : '',
      isUnlimited: !value || value.amount === UNLIMITED,
    })),
  );

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
  }
}
