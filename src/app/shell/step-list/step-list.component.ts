/*
 * Holds the state of one card of steps and passes taps on to the page around it. The type decides
 * whether a tap means anything: as an ACTION the card emits the action type it was given,
 * otherwise the tap is left alone. Type and costs together decide whether the card is tappable as
 * a whole. A tapped link in the texts has an output of its own, which carries the link's class.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkActionItemComponent } from '../../kit/action-item/rk-action-item.component';
import { RkTappableDirective } from '../../kit/base/rk-tappable.directive';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkRippleDirective } from '../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../kit/card/rk-card.component';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { PriceComponent } from '../money/price.component';
import { ExternalNavigationDirective } from './external-navigation.directive';
import { StepListItem, WhatUNeedAction, WhatUNeedBlockType } from './step-list-item';

/** One card with what a connection takes. As an action it is tapped as a whole. */
@Component({
  selector: 'app-step-list',
  imports: [
    ExternalNavigationDirective,
    NgTemplateOutlet,
    PriceComponent,
    RkActionItemComponent,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkRippleDirective,
    RkTappableDirective,
    TranslatePipe,
  ],
  templateUrl: './step-list.component.html',
  styleUrl: './step-list.component.scss',
})
export class StepListComponent {
  /**
   * One item with a cost is enough to stop the whole card from being tappable. A cost of 0 or an
   * empty text counts as none.
   */
  readonly items = input.required<readonly StepListItem[]>();
  readonly type = input(WhatUNeedBlockType.STATIC);
  /**
   * Goes out unchanged with `triggerClick`, and may be undefined there if the page sets nothing.
   */
  readonly actionType = input<WhatUNeedAction>();
  readonly isRippleDisabled = input(true, { transform: booleanAttribute });
  readonly isVerticalCardPaddingDisabled = input(false, { transform: booleanAttribute });

  readonly triggerClick = output<WhatUNeedAction | undefined>();
  /** Class of the link that was tapped. */
  readonly triggerExternalNavigation = output<string>();

  /**
   * The template can reach only members of the class, so the enum is made one.
   */
  protected readonly types = WhatUNeedBlockType;
  /** A card with a price has a button of its own inside, so it is no button as a whole. */
  protected readonly isTappable = computed(
    () => this.type() === WhatUNeedBlockType.ACTION && !this.items().some(({ cost }) => cost),
  );

  constructor() {
    // The constructor runs before the first render, so the icon is registered by the time the view
    // is drawn.
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
  }

  protected tap(event: Event): void {
    // Returns before the event is touched: on other types it keeps its default action and goes on
    // to the handlers further out.
    if (this.type() !== WhatUNeedBlockType.ACTION) return;
    event.preventDefault();
    // Keeps the tap from elements further out, so that none of them answers it a second time.
    event.stopPropagation();
    this.triggerClick.emit(this.actionType());
  }
}
