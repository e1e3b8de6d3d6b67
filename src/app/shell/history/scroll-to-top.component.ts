import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ChevronDownIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** Takes whoever has gone far down a long list back to its top. */
@Component({
  selector: 'app-scroll-to-top',
  imports: [RkIconComponent, TranslatePipe],
  template: `<button type="button" [attr.aria-label]="'to-top' | translate" (click)="triggerClick.emit()">
    <rk-icon name="chevron_down" />
  </button>`,
  styles: `
    button {
      position: fixed;
      z-index: 2;
      right: 10px;
      bottom: calc(var(--sab) + var(--bottom));
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: var(--color-surface-raised);
      box-shadow: var(--shadow-raised);
      transform: scale(0);
      visibility: hidden;
      transition:
        transform 150ms,
        visibility 150ms;
    }
    :host(.shown) button {
      transform: none;
      visibility: visible;
    }
    rk-icon {
      transform: rotate(180deg);
    }
  `,
  host: { '[class.shown]': 'isShown()', '[style.--bottom]': 'bottomPosition()' },
})
export class ScrollToTopComponent {
  readonly isShown = input(false);
  readonly bottomPosition = input('16px');
  readonly triggerClick = output();

  constructor() {
    inject(IconRegistry).registerIcon([ChevronDownIcon]);
  }
}
