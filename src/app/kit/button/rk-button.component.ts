import { Component, inject, input } from '@angular/core';
import { RkClickableDirective } from '../base/rk-clickable.directive';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { ButtonSize } from './button-size';
import { RkRippleDirective } from './rk-ripple.directive';

/** The text button. Its variant is a bare attribute: `<rk-button rk-primary>`. */
@Component({
  selector:
    'rk-button[rk-primary], rk-button[rk-secondary], rk-button[rk-tertiary], rk-button[rk-basic], rk-button[rk-quaternary], rk-button[rk-quinary]',
  imports: [RkRippleDirective],
  hostDirectives: [
    RkHostAttributesDirective,
    { directive: RkClickableDirective, inputs: ['disabled'], outputs: ['triggerClick'] },
  ],
  template: `
    <button
      type="button"
      rkRipple
      [class]="size()"
      [class.disabled]="clickable.disabled()"
      [disabled]="clickable.disabled()"
      [disableRipple]="clickable.disabled()"
      (click)="clickable.onClick()"
    >
      <ng-content />
    </button>
  `,
  styleUrl: './rk-button.component.scss',
})
export class RkButtonComponent {
  readonly size = input<`${ButtonSize}`>(ButtonSize.LARGE);

  protected readonly clickable = inject(RkClickableDirective);
}
