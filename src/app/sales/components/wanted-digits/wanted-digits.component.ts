import { Component, ElementRef, computed, inject, input, model, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SearchIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CloseOutlinedIcon } from '../../../kit/icons/kit-icons';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';
import { ANY_DIGITS, FREE, WantedDigits, editWantedDigits } from './wanted-digits';

/** Takes the digits that somebody wants in a number, each at its place: "12X XX X9". */
@Component({
  selector: 'app-wanted-digits',
  imports: [RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-outlined-input
      [class.any]="value() === anyDigits"
      type="text"
      inputMode="tel"
      autocomplete="off"
      prefix="+380 XX |"
      submitButtonIcon="search"
      [placeholder]="'new-sale.number-sale.search' | translate"
      [hint]="hint()"
      [value]="value()"
      [suffix]="clearIcon()"
      (triggerFocus)="begin()"
      (triggerInput)="edit()"
      (triggerClear)="clear()"
      (triggerSubmit)="triggerSearch.emit()"
    >
      <span class="places" aria-hidden="true">
        @for (place of value(); track $index) {
          <span [class.free]="place === free">{{ place }}</span>
        }
      </span>
    </rk-outlined-input>
  `,
  styleUrl: './wanted-digits.component.scss',
})
export class WantedDigitsComponent {
  readonly value = model(ANY_DIGITS);
  readonly hint = input('');
  /** The buyer wants to search for these digits. */
  readonly triggerSearch = output();
  /** The wanted digits were removed, so all numbers can show again. */
  readonly triggerReset = output();

  private readonly field = viewChild.required(RkOutlinedInputComponent);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly anyDigits = ANY_DIGITS;
  protected readonly free = FREE;
  protected readonly clearIcon = computed(() => (this.value() === ANY_DIGITS ? '' : CloseOutlinedIcon.name));

  constructor() {
    inject(IconRegistry).registerIcon([SearchIcon]);
  }

  /** Puts the caret on the first place, wherever the finger has tapped. */
  protected begin(): void {
    if (this.value() === ANY_DIGITS) setTimeout(() => this.text?.setSelectionRange(0, 0));
  }

  protected edit(): void {
    const { value: text = '', selectionStart } = this.text ?? {};
    this.write(editWantedDigits(this.value(), { text, caret: selectionStart ?? text.length }));
  }

  protected clear(): void {
    // later, as the field removes its text only after this event
    queueMicrotask(() => {
      this.write({ text: ANY_DIGITS, caret: 0 });
      this.triggerReset.emit();
    });
  }

  private write({ text, caret }: WantedDigits): void {
    this.field().write(text);
    this.text?.setSelectionRange(caret, caret);
    this.value.set(text);
  }

  private get text(): HTMLInputElement | null {
    return this.host.querySelector('input');
  }
}
