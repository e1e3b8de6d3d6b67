import { Component, computed, inject, input } from '@angular/core';
import { RkClickableDirective } from '../base/rk-clickable.directive';
import { RkIconComponent } from '../icons/rk-icon.component';

export enum SelectableButtonSize {
  FULL = 'full',
  LARGE = 'large',
  MEDIUM = 'medium',
  SMALL = 'small',
  /** As wide as its content. */
  AUTO = 'auto',
}

export enum SelectableButtonState {
  DEFAULT = 'default',
  SUCCESS = 'success',
  WARNING = 'warning',
  ERROR = 'error',
}

export enum SelectableButtonContentPosition {
  LEFT = 'content-start',
  RIGHT = 'content-end',
  CENTER = 'content-center',
}

/** An answer to choose, which then shows what became of the choice. */
@Component({
  selector: 'rk-selectable-button',
  imports: [RkIconComponent],
  hostDirectives: [{ directive: RkClickableDirective, inputs: ['disabled'], outputs: ['triggerClick'] }],
  template: `
    @if (text()) {
      <button
        type="button"
        [class]="[state(), contentPosition()]"
        [disabled]="clickable.disabled()"
        (click)="clickable.onClick()"
      >
        @if (isPicture()) {
          <img alt="" [src]="icon()" />
        } @else if (icon()) {
          <rk-icon size="30px" [name]="icon()" />
        }
        <span>{{ text() }}</span>
      </button>
    }
  `,
  styleUrl: './rk-selectable-button.component.scss',
  host: { '[class]': 'size()' },
})
export class RkSelectableButtonComponent {
  readonly text = input('');
  readonly size = input<`${SelectableButtonSize}`>(SelectableButtonSize.MEDIUM);
  readonly state = input<`${SelectableButtonState}`>(SelectableButtonState.DEFAULT);
  readonly contentPosition = input<`${SelectableButtonContentPosition}`>(
    SelectableButtonContentPosition.LEFT,
  );
  /** The address of a picture, or the name of an icon. */
  readonly icon = input('');

  protected readonly clickable = inject(RkClickableDirective);
  protected readonly isPicture = computed(() => URL.canParse(this.icon()));
}
