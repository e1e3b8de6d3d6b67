/*
 * Draws an answer as a button whose look follows the state given by the parent. A tap is passed to
 * the clickable host directive and changes nothing here. The parent decides what became of the
 * choice and sets the state.
 */
import { Component, inject, input } from '@angular/core';
import { RkClickableDirective } from '../base/rk-clickable.directive';
import { RkIconComponent } from '../icons/rk-icon.component';

/**
 * The values are used directly as class names of the button, so a changed value needs the same
 * change in the stylesheet.
 */
export enum SelectableButtonState {
  DEFAULT = 'default',
  SUCCESS = 'success',
  ERROR = 'error',
}

/** An answer to choose, which then shows what became of the choice. */
@Component({
  selector: 'rk-selectable-button',
  imports: [RkIconComponent],
  hostDirectives: [{ directive: RkClickableDirective, inputs: ['disabled'], outputs: ['triggerClick'] }],
  template: `
    @if (text()) {
      <button type="button" [class]="state()" [disabled]="clickable.disabled()" (click)="clickable.onClick()">
        @if (icon()) {
          <rk-icon size="30px" [name]="icon()" />
        }
        <span>{{ text() }}</span>
      </button>
    }
  `,
  styleUrl: './rk-selectable-button.component.scss',
})
export class RkSelectableButtonComponent {
  /**
   * While this is empty no button is drawn, even if an icon is set.
   */
  readonly text = input('');
  /**
   * The template type also takes the plain strings, such as 'success', so a template need not
   * import the enum.
   */
  readonly state = input<`${SelectableButtonState}`>(SelectableButtonState.DEFAULT);
  readonly icon = input('');

  protected readonly clickable = inject(RkClickableDirective);
}
