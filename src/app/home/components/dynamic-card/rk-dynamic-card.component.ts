import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { PieIcon, ServicesIcon } from '../../../kit/icons/app-icons';
import { BonusIcon, HeartIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { DynamicCardOptions } from '../../tables/dynamic-card';

/** One of the two small cards beside the balance. It keeps its place while what it says is still loading. */
@Component({
  selector: 'rk-dynamic-card',
  imports: [RkCardComponent, RkIconComponent, RkRippleDirective, RkSkeletonComponent],
  templateUrl: './rk-dynamic-card.component.html',
  styleUrl: './rk-dynamic-card.component.scss',
})
export class RkDynamicCardComponent {
  readonly dynamicCardOptions = input.required<Partial<DynamicCardOptions>>();
  readonly isAccent = input(false, { transform: booleanAttribute });
  readonly isPallo = input(false, { transform: booleanAttribute });
  readonly isLightText = input(false, { transform: booleanAttribute });
  readonly backgroundImagePath = input('');

  readonly triggerSelection = output<Partial<DynamicCardOptions>>();

  constructor() {
    inject(IconRegistry).registerIcon([BonusIcon, HeartIcon, PieIcon, ServicesIcon]);
  }
}
