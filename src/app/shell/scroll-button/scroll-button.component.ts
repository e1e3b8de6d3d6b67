import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { ChevronDownIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** The round button over a long list that leads to its end, or to its top. Whoever draws it says where it floats. */
@Component({
  selector: 'app-scroll-button',
  imports: [RkIconComponent],
  template: `
    <button type="button" [attr.aria-label]="label()" (click)="triggerClick.emit()">
      <rk-icon name="chevron_down" [class.up]="isUpwards()" />
      <ng-content />
    </button>
  `,
  styles: `
    :host {
      position: fixed;
      z-index: 2;
      right: 10px;
      transform: scale(0);
      visibility: hidden;
      transition:
        transform 150ms,
        visibility 150ms;
    }
    :host(.shown) {
      transform: none;
      visibility: visible;
    }
    button {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: var(--color-surface-raised);
      box-shadow: var(--shadow-raised);
    }
    .up {
      transform: rotate(180deg);
    }
  `,
  host: { '[class.shown]': 'isShown()' },
})
export class ScrollButtonComponent {
  readonly label = input.required<string>();
  readonly isShown = input(false);
  readonly isUpwards = input(false, { transform: booleanAttribute });
  readonly triggerClick = output();

  constructor() {
    inject(IconRegistry).registerIcon([ChevronDownIcon]);
  }
}
