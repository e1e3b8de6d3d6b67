/*
 * Wraps a native button in a card and passes its clicks on as `triggerClick`, while the inputs
 * only shape what the button shows.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';
import { RkRippleDirective } from '../button/rk-ripple.directive';
import { RkCardComponent } from '../card/rk-card.component';
import { RkIconComponent } from '../icons/rk-icon.component';

/** A card that is one big button: an icon and a title. With `rk-fill` it takes the full width. */
@Component({
  selector: 'rk-action-card',
  imports: [RkCardComponent, RkIconComponent, RkRippleDirective],
  template: `
    <rk-card>
      <button
        type="button"
        rkRipple
        [class.vertical]="isVertical()"
        [class.accent]="isAccent()"
        (click)="triggerClick.emit()"
      >
        <rk-icon size="32px" [name]="iconName()" />
        <span [innerHTML]="title()"></span>
      </button>
    </rk-card>
  `,
  styleUrl: './rk-action-card.component.scss',
})
export class RkActionCardComponent {
  /**
   * Bound as `innerHTML`, so markup in the title is rendered, after Angular has sanitized it.
   */
  readonly title = input.required<string>();
  readonly iconName = input.required<string>();
  /**
   * The bare attribute counts as true, the text "false" as false.
   */
  readonly isVertical = input(false, { transform: booleanAttribute });
  readonly isAccent = input(false, { transform: booleanAttribute });
  readonly triggerClick = output();
}
