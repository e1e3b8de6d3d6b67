import {
  afterNextRender,
  booleanAttribute,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';

/** What every text field of the kit does: holds the text, tells of edits, takes the focus when it should start with it. */
@Directive()
export abstract class RkInputBase<Field extends HTMLInputElement | HTMLTextAreaElement> {
  readonly value = input('');
  readonly placeholder = input('');
  readonly minLength = input(0);
  readonly maxLength = input(524288);
  readonly isDisabled = input(false, { transform: booleanAttribute });
  /** The field starts with the focus. */
  readonly isFocused = input(false, { transform: booleanAttribute });

  /** Fires for what the user types, never for a text that the screen sets. */
  readonly valueChange = output<string>();
  readonly triggerValidity = output<boolean>();
  readonly triggerFocus = output();
  readonly triggerBlur = output();

  protected readonly field = viewChild.required<ElementRef<Field>>('field');
  protected readonly text = linkedSignal(() => this.value());
  protected readonly hasFocus = signal(false);
  protected readonly isActive = computed(() => this.hasFocus() || this.text() !== '');

  constructor(focusDelay: number) {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      if (!this.isFocused()) return;
      const timer = setTimeout(() => this.focus(), focusDelay);
      destroyed.onDestroy(() => clearTimeout(timer));
    });
  }

  focus(): void {
    this.field().nativeElement.focus();
  }

  /** Puts a text into the field, also to take back what was typed, which the same `value` again cannot. */
  write(text: string): void {
    this.text.set(text);
    this.field().nativeElement.value = text;
  }

  protected onFocus(): void {
    this.hasFocus.set(true);
    this.triggerFocus.emit();
  }

  protected onBlur(): void {
    this.hasFocus.set(false);
    this.triggerBlur.emit();
  }

  protected edit(text: string): void {
    this.text.set(text);
    this.valueChange.emit(text);
    this.triggerValidity.emit(this.isValid());
  }

  private isValid(): boolean {
    const { validity, value } = this.field().nativeElement;
    // browsers ignore `minlength` once a script has written into the field, as masks do
    return validity.valid && (value === '' || value.length >= this.minLength());
  }
}
