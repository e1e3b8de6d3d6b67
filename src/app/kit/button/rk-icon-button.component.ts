import { booleanAttribute, Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { RkClickableDirective } from '../base/rk-clickable.directive';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { IconSize } from '../icons/icon-size';
import { RkIconComponent } from '../icons/rk-icon.component';
import { RkRippleDirective } from './rk-ripple.directive';

/** A button that is one icon. Give it an `aria-label`: it has no text of its own. */
@Component({
  selector:
    'rk-icon-button[rk-fab], rk-icon-button[rk-icon], rk-icon-button[rk-square], rk-icon-button[rk-basic], rk-icon-button[rk-secondary]',
  imports: [RkIconComponent, RkRippleDirective],
  hostDirectives: [
    RkHostAttributesDirective,
    { directive: RkClickableDirective, inputs: ['disabled'], outputs: ['triggerClick'] },
  ],
  host: { '[attr.aria-label]': 'null', '(click)': 'reach($event)' },
  template: `
    <button
      #button
      type="button"
      rkRipple
      [attr.aria-label]="label()"
      [class.accent]="isAccent()"
      [class.disabled]="clickable.disabled()"
      [class.full]="isFullSize()"
      [disabled]="clickable.disabled()"
      [disableRipple]="clickable.disabled()"
      (click)="clickable.onClick()"
    >
      <rk-icon [name]="iconName()" [size]="iconSize()" />
    </button>
  `,
  styleUrl: './rk-icon-button.component.scss',
})
export class RkIconButtonComponent {
  readonly iconName = input.required<string>();
  readonly iconSize = input<string>(IconSize.SIZE_24);
  readonly isAccent = input(false, { transform: booleanAttribute });
  readonly isFullSize = input(false, { transform: booleanAttribute });
  readonly label = input('', { alias: 'aria-label' });

  protected readonly clickable = inject(RkClickableDirective);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly button = viewChild.required<ElementRef<HTMLElement>>('button');

  /** A tap just beside the small button, but still within this element, counts as one on it. */
  protected reach(event: Event): void {
    if (event.target !== this.host) return;
    event.stopPropagation();
    this.button().nativeElement.click();
  }
}
