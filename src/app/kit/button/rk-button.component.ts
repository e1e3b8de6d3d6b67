import { Component, booleanAttribute, inject, input, signal } from '@angular/core';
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
      [class.disabled]="clickable.disabled() && !isWorking()"
      [class.working]="isWorking()"
      [attr.aria-busy]="isWorking() || null"
      [disabled]="clickable.disabled() && !isWorking() && !hasFocus()"
      [attr.aria-disabled]="clickable.disabled() || null"
      [disableRipple]="clickable.disabled()"
      (click)="onClick($event)"
      (focus)="hasFocus.set(true)"
      (blur)="hasFocus.set(false)"
    >
      <ng-content />
    </button>
  `,
  styleUrl: './rk-button.component.scss',
})
export class RkButtonComponent {
  readonly size = input<`${ButtonSize}`>(ButtonSize.LARGE);
  /** Shows that the button's request is on its way. While the answer is awaited, disable the button too. */
  readonly isWorking = input(false, { transform: booleanAttribute });

  protected readonly clickable = inject(RkClickableDirective);
  /**
   * Browsers take the focus from a disabled button, and keyboard users would start again at the top of the
   * page. A focused one only says that it is disabled.
   */
  protected readonly hasFocus = signal(false);

  protected onClick(event: Event): void {
    if (this.clickable.disabled()) event.stopPropagation();
    this.clickable.onClick();
  }
}
