import { afterRenderEffect, Component, computed, input } from '@angular/core';
import { digitsOf } from '../input/digit-mask';
import { RkFieldMessageComponent } from '../input/rk-field-message.component';
import { RkInputBase } from '../input/rk-input.base';

const MOST_DIGITS = 6;

/** The large field for a whole amount of money, with its currency right after the digits. */
@Component({
  selector: 'rk-refill-input',
  imports: [RkFieldMessageComponent],
  templateUrl: './rk-refill-input.component.html',
  styleUrl: './rk-refill-input.component.scss',
})
export class RkRefillInputComponent extends RkInputBase<HTMLInputElement> {
  override readonly placeholder = input('0');
  override readonly minLength = input(1);
  override readonly maxLength = input(MOST_DIGITS);
  readonly type = input('tel');
  readonly validationPattern = input(`[0-9]{${MOST_DIGITS}}`);
  /** The currency. */
  readonly label = input('');
  readonly hint = input('');
  readonly error = input('');

  protected readonly shownPlaceholder = computed(() => (this.hasFocus() ? '' : this.placeholder()));

  constructor() {
    super(0);
    afterRenderEffect(() => this.show(this.text()));
  }

  protected onInput(): void {
    const typed = digitsOf(this.field().nativeElement.value);
    const digits = typed.startsWith('0') ? '' : typed;
    this.show(digits);
    this.edit(digits);
    // without a new amount the screen does not write its blanks again
    if (digits === digitsOf(this.value())) this.text.set(this.value());
    this.show(this.text());
  }

  /** The field has room for a few characters: what stands between the digits must not take it. */
  protected onPaste(event: ClipboardEvent): void {
    event.preventDefault();
    const field = this.field().nativeElement;
    const { selectionStart, selectionEnd, value } = field;
    const selected = (selectionEnd ?? 0) - (selectionStart ?? 0);
    const room = Math.max(0, this.maxLength() - value.length + selected);
    const digits = digitsOf(event.clipboardData?.getData('text/plain') ?? '').slice(0, room);
    field.setRangeText(digits, selectionStart ?? 0, selectionEnd ?? 0, 'end');
    this.onInput();
  }

  /** Screens write the amount back with blanks between the thousands; the caret stays behind its digit. */
  private show(text: string): void {
    const field = this.field().nativeElement;
    if (field.value === text) return;
    const digitsBeforeCaret = digitsOf(field.value.slice(0, field.selectionEnd ?? undefined)).length;
    field.value = text;
    // iPhones give the focus to a field whose caret is set
    if (!this.hasFocus()) return;
    let caret = 0;
    while (caret < text.length && digitsOf(text.slice(0, caret)).length < digitsBeforeCaret) caret++;
    field.setSelectionRange(caret, caret);
  }
}
