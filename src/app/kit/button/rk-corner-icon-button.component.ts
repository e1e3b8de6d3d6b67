import { Component, booleanAttribute, input, output } from '@angular/core';
import { RkIconComponent } from '../icons/rk-icon.component';
import { KitAnimations } from '../motion/kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';

export enum CornerButtonPosition {
  TOP_LEFT = 'top-left',
  TOP_RIGHT = 'top-right',
  BOTTOM_LEFT = 'bottom-left',
  BOTTOM_RIGHT = 'bottom-right',
}

export enum CornerButtonColor {
  FRESH_ORANGE = 'fresh-orange',
  ACCENT = 'turquoise-aquablue',
  GREEN = 'green',
  RED = 'red',
}

/** Lays a round button over a corner of what is inside. */
@Component({
  selector: 'rk-corner-icon-button',
  imports: [RkIconComponent, RkMotionDirective],
  template: `
    <ng-content />
    @if (isButtonVisible()) {
      <button
        type="button"
        [class]="[buttonPosition(), buttonColor()]"
        [attr.aria-label]="label()"
        [rkMotion]="scale"
        (click)="onClick($event)"
      >
        <rk-icon [name]="iconName()" size="20px" />
      </button>
    }
  `,
  styleUrl: './rk-corner-icon-button.component.scss',
  host: { '[attr.aria-label]': 'null' },
})
export class RkCornerIconButtonComponent {
  readonly iconName = input.required<string>();
  readonly isButtonVisible = input(false, { transform: booleanAttribute });
  readonly buttonPosition = input<`${CornerButtonPosition}`>(CornerButtonPosition.TOP_RIGHT);
  readonly buttonColor = input<`${CornerButtonColor}`>(CornerButtonColor.ACCENT);
  readonly label = input('', { alias: 'aria-label' });

  readonly triggerClick = output();

  protected readonly scale = KitAnimations.scaleInOut;

  protected onClick(event: Event): void {
    // else the tap would also open the card or picture under the button
    event.stopPropagation();
    this.triggerClick.emit();
  }
}
