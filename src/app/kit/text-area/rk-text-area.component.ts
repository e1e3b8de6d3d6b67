import { afterNextRender, afterRenderEffect, booleanAttribute, Component, input } from '@angular/core';
import { RkInputBase } from '../input/rk-input.base';

/** A field for a message. It grows with its text up to a few lines, then scrolls. */
@Component({
  selector: 'rk-text-area',
  host: { '[class.bordered]': 'showBorder()' },
  template: `
    <textarea
      #field
      [value]="text()"
      [rows]="rowArea()"
      [placeholder]="placeholder()"
      [disabled]="isDisabled()"
      [attr.aria-label]="placeholder()"
      [attr.maxlength]="maxLength()"
      (input)="edit(field.value)"
      (focus)="hasFocus.set(true)"
      (blur)="hasFocus.set(false)"
    ></textarea>
  `,
  styleUrl: './rk-text-area.component.scss',
})
export class RkTextAreaComponent extends RkInputBase<HTMLTextAreaElement> {
  override readonly maxLength = input(120);
  readonly rowArea = input('1');
  readonly autofocus = input(false, { transform: booleanAttribute });
  /** Draws a line above the field, from edge to edge of a page with the usual margins. */
  readonly showBorder = input(false, { transform: booleanAttribute });

  constructor() {
    super(0);
    afterNextRender(() => {
      if (this.autofocus()) this.focus();
    });
    afterRenderEffect(() => {
      this.text();
      this.growWithText();
    });
  }

  private growWithText(): void {
    const area = this.field().nativeElement;
    area.style.height = '0';
    area.style.height = `${area.scrollHeight}px`;
  }
}
