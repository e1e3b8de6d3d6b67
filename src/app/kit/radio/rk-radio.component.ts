/*
 * Draws a radio option as a native button with a ring, a projected title and an optional
 * description. The chosen state comes in through an input and is only shown as aria-checked. A tap
 * goes to the clickable host directive and leaves that state alone, so the mark moves when the
 * parent changes the input.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';
import { RkClickableDirective } from '../base/rk-clickable.directive';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { TitleSize } from '../card/title-size';

/** One option of a single choice. The screen keeps the choice and marks the chosen option active. */
@Component({
  selector: 'rk-radio',
  hostDirectives: [
    RkHostAttributesDirective,
    { directive: RkClickableDirective, inputs: ['disabled'], outputs: ['triggerClick'] },
  ],
  template: `
    <button
      type="button"
      role="radio"
      [attr.aria-checked]="isActive()"
      [disabled]="clickable.disabled()"
      (click)="clickable.onClick()"
    >
      <span class="ring"></span>
      <span class="title" [class]="titleSize()"><ng-content /></span>
      @if (description()) {
        <span class="description">{{ description() }}</span>
      }
    </button>
  `,
  styleUrl: './rk-radio.component.scss',
})
export class RkRadioComponent {
  /**
   * The transform lets the bare attribute count as true and the text "false" as false.
   */
  readonly isActive = input(false, { transform: booleanAttribute });
  readonly description = input('');
  readonly titleSize = input<`${TitleSize}`>(TitleSize.LARGE);

  /**
   * The instance that Angular made for this host, so `disabled` set on rk-radio also disables the
   * inner button.
   */
  protected readonly clickable = inject(RkClickableDirective);
}
