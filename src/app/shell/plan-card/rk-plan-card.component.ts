import { Component, inject, input } from '@angular/core';
import { TemplateItem } from '../../core/settings/product-template';
import { RkTappableDirective } from '../../kit/base/rk-tappable.directive';
import { RkBadgeComponent } from '../../kit/button/rk-badge.component';
import { RkBadgeType } from '../../kit/button/rk-badge-type';
import { RkRippleDirective } from '../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../kit/card/rk-card.component';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { UnlimitedIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { RkSkeletonComponent } from '../../kit/layout/rk-skeleton.component';

const UNLIMITED = 'unlimited';

/**
 * One plan of a list, as a button: `<rk-plan-card [title]="plan.name" [cost]="plan.recurrentCost"
 * [period]="plan.recurringText" [additionalInformation]="plan | planTemplate" (click)="open(plan)" />`.
 */
@Component({
  selector: 'rk-plan-card',
  imports: [RkBadgeComponent, RkCardComponent, RkIconComponent, RkRippleDirective, RkSkeletonComponent],
  hostDirectives: [RkTappableDirective],
  templateUrl: './rk-plan-card.component.html',
  styleUrl: './rk-plan-card.component.scss',
  host: { '[attr.aria-busy]': '!title()' },
})
export class RkPlanCardComponent {
  /** Without it the card is still loading. */
  readonly title = input.required<string | null | undefined>();
  /** The price with its currency. */
  readonly cost = input<string>();
  /** How often it is charged. */
  readonly period = input<string>();
  /** The former price. */
  readonly discount = input<string>();
  /** What the plan gives; null while that is not known. */
  readonly additionalInformation = input.required<readonly TemplateItem[] | null>();
  readonly badgeContent = input<string>();
  readonly badgeType = input<`${RkBadgeType}`>(RkBadgeType.NEUTRAL);

  protected readonly three = [1, 2, 3];

  constructor() {
    inject(IconRegistry).registerIcon([UnlimitedIcon]);
  }

  protected isUnlimited({ value }: TemplateItem): boolean {
    return !value || value.amount === UNLIMITED;
  }
}
