import { Component, ElementRef, computed, input, model, output, signal, viewChild } from '@angular/core';

const BOXES = [0, 1, 2, 3];

/** Digits in four boxes. They are typed, pasted and filled in by the phone in one field that lies over the boxes. */
@Component({
  selector: 'rk-segmented-input',
  template: `
    @for (box of boxes(); track $index) {
      <span
        class="box"
        aria-hidden="true"
        [class.filled]="box.isFilled"
        [class.selected]="hasFocus() && box.isSelected"
        >{{ box.text }}</span
      >
    }
    <input
      #field
      type="tel"
      [attr.aria-label]="label()"
      [autocomplete]="autocomplete()"
      [value]="value()"
      (input)="onInput()"
      (paste)="onPaste($event)"
      (click)="moveToEnd()"
      (focus)="setFocus(true)"
      (blur)="setFocus(false)"
    />
  `,
  styleUrl: './rk-segmented-input.component.scss',
})
export class RkSegmentedInputComponent {
  readonly value = model('');
  readonly maxLength = input(BOXES.length);
  readonly label = input('');
  readonly autocomplete = input('off');
  readonly focusChange = output<boolean>();

  protected readonly hasFocus = signal(false);
  protected readonly boxes = computed(() => {
    const text = this.value();
    const size = this.maxLength() / BOXES.length;
    const selected = Math.min(Math.floor(text.length / size), BOXES.length - 1);
    return BOXES.map((index) => {
      const piece = text.slice(index * size, (index + 1) * size);
      return { text: piece, isFilled: piece.length === size, isSelected: index === selected };
    });
  });

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** Somebody has tapped the field again: after a whole code the next digit then begins a new one. */
  private hasReturned = false;

  focus(): void {
    this.field().nativeElement.focus();
  }

  /** Empties the field itself too, as it may hold digits that are not in the boxes yet. */
  clear(): void {
    this.setText('');
  }

  protected onInput(): void {
    const text = digitsOf(this.field().nativeElement.value);
    const last = this.value();
    const isMore = text.length > last.length && text.startsWith(last);
    const isNext = this.hasReturned && last.length === this.maxLength() && isMore;
    this.hasReturned = false;
    this.setText(isNext ? text.slice(last.length) : text);
  }

  /** A whole code replaces what was typed; a shorter text is added to it. */
  protected onPaste(event: ClipboardEvent): void {
    event.preventDefault();
    const pasted = digitsOf(event.clipboardData?.getData('text/plain') ?? '');
    this.setText(pasted.length < this.maxLength() ? this.value() + pasted : pasted);
  }

  /** Keeps the caret behind the last digit, as the boxes cannot show it between two digits. */
  protected moveToEnd(): void {
    this.hasReturned = true;
    const field = this.field().nativeElement;
    field.setSelectionRange(field.value.length, field.value.length);
  }

  protected setFocus(hasFocus: boolean): void {
    this.hasFocus.set(hasFocus);
    this.focusChange.emit(hasFocus);
  }

  private setText(text: string): void {
    const digits = digitsOf(text).slice(0, this.maxLength());
    this.field().nativeElement.value = digits;
    this.value.set(digits);
  }
}

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}
