import { afterRenderEffect, Component, computed, input } from '@angular/core';
import { digitsOf } from '../input/digit-mask';
import { RkFieldMessageComponent } from '../input/rk-field-message.component';
import { RkInputBase } from '../input/rk-input.base';

const MOST_DIGITS = 6;
/** "99.50" is no 9950: a separator with at most two digits behind it begins the kopecks. */
const KOPECKS = /[.,]\d{0,2}(?!\d)/;

/** The large field for a whole amount of money, with its currency right after the digits. */
@Component({
  selector: 'rk-refill-input',
  imports: [RkFieldMessageComponent],
  templateUrl: './rk-refill-input.component.html',
  styleUrl: './rk-refill-input.component.scss',
  host: { '[attr.aria-label]': 'null' },
})
export class RkRefillInputComponent extends RkInputBase<HTMLInputElement> {
  override readonly placeholder = input('0');
  override readonly minLength = input(1);
  override readonly maxLength = input(MOST_DIGITS);
  readonly type = input('tel');
  readonly validationPattern = input(`[0-9]{${MOST_DIGITS}}`);
  /** What the amount is for. Screen readers need it, as the heading beside the field is only seen. */
  readonly purpose = input.required<string>({ alias: 'aria-label' });
  /** The currency. */
  readonly label = input('');
  readonly hint = input('');
  readonly error = input('');

  /** How many of the digits typed next are kopecks. The field takes whole amounts and drops them. */
  private kopecksToCome = 0;

  protected readonly shownPlaceholder = computed(() => (this.hasFocus() ? '' : this.placeholder()));

  constructor() {
    super(0);
    afterRenderEffect(() => this.show(this.text()));
  }

  protected onInput(): void {
    const { value } = this.field().nativeElement;
    if (this.isKopeck(value)) return this.show(this.text());
    const typed = wholeAmount(value);
    const digits = typed.startsWith('0') ? '' : typed;
    this.show(digits);
    this.edit(digits);
    // the amount is the old one, so the screen will not format it again: its blanks are put back here
    if (digits === digitsOf(this.value())) this.text.set(this.value());
    this.show(this.text());
  }

  /** Only digits are pasted: the field takes few characters, and blanks would use them up. */
  protected onPaste(event: ClipboardEvent): void {
    event.preventDefault();
    const field = this.field().nativeElement;
    const { selectionStart, selectionEnd, value } = field;
    const selected = (selectionEnd ?? 0) - (selectionStart ?? 0);
    const room = Math.max(0, this.maxLength() - value.length + selected);
    const digits = wholeAmount(event.clipboardData?.getData('text/plain') ?? '').slice(0, room);
    field.setRangeText(digits, selectionStart ?? 0, selectionEnd ?? 0, 'end');
    this.onInput();
  }

  /** Digits typed after a return to the field belong to the amount, not to kopecks begun before. */
  protected override onBlur(): void {
    this.kopecksToCome = 0;
    super.onBlur();
  }

  private isKopeck(value: string): boolean {
    const shown = this.text();
    const added = shown && value.startsWith(shown) ? value.slice(shown.length) : '';
    const isNext = this.kopecksToCome > 0 && /^\d$/.test(added);
    if (/^[.,]$/.test(added)) this.kopecksToCome = 2;
    else this.kopecksToCome = isNext ? this.kopecksToCome - 1 : 0;
    return isNext;
  }

  /** Screens write the amount back with blanks between the thousands; the caret stays behind its digit. */
  private show(text: string): void {
    const field = this.field().nativeElement;
    if (field.value === text) return;
    const digitsBeforeCaret = digitsOf(field.value.slice(0, field.selectionEnd ?? undefined)).length;
    field.value = text;
    // on iPhones, setting the caret would give the field the focus
    if (!this.hasFocus()) return;
    let caret = 0;
    while (caret < text.length && digitsOf(text.slice(0, caret)).length < digitsBeforeCaret) caret++;
    field.setSelectionRange(caret, caret);
  }
}

function wholeAmount(text: string): string {
  return digitsOf(text.replace(KOPECKS, ''));
}
