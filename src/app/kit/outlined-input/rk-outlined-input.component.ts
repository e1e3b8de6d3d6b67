import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import type { Maskito } from '@maskito/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkIconButtonComponent } from '../button/rk-icon-button.component';
import { RkRippleDirective } from '../button/rk-ripple.directive';
import { IconRegistry } from '../icons/icon-registry';
import { CloseOutlinedIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';
import { DigitMask, digitsOf, fitDigits, maskDigits, toMaskito } from '../input/digit-mask';
import { RkFieldMessageComponent } from '../input/rk-field-message.component';
import { RkInputBase } from '../input/rk-input.base';

const CLEAR_ICON = CloseOutlinedIcon.name;
const SEARCH_ICON = 'search';
/** The page has arrived by then: its motion would not run smoothly while the keyboard rises. */
const FOCUS_DELAY = 500;
const NATIONAL_DIGITS = 9;

/**
 * A one-line field with a floating label, a mask, an action at its end, and a hint or an error under it. What stands
 * inside the element lies over the text.
 */
@Component({
  selector: 'rk-outlined-input',
  imports: [
    RkFieldMessageComponent,
    RkIconButtonComponent,
    RkIconComponent,
    RkRippleDirective,
    TranslatePipe,
  ],
  templateUrl: './rk-outlined-input.component.html',
  styleUrl: './rk-outlined-input.component.scss',
})
export class RkOutlinedInputComponent extends RkInputBase<HTMLInputElement> {
  readonly type = input('text');
  /** The phone's keyboard; unless given, the one of the type. */
  readonly inputMode = input<string>();
  /** What the phone may fill in, such as "one-time-code"; unless given, what the type suggests. */
  readonly autocomplete = input<string>();
  readonly label = input('');
  readonly error = input('');
  readonly hint = input('');
  readonly prefix = input('');
  readonly prefixImg = input('');
  /** Icon of the action of an empty field. With text in it, a field offers to clear it. */
  readonly suffix = input(CLEAR_ICON);
  readonly submitButtonIcon = input<string>();
  readonly isFilled = input(false, { transform: booleanAttribute });
  override readonly minLength = input(2);
  readonly validationPattern = input<string>();
  readonly mask = input<DigitMask>();
  /** Shows after the typed text what the mask still expects. */
  readonly showMaskTyped = input(false, { transform: booleanAttribute });
  readonly shownMaskExpression = input<string>();
  /** Reports the digits alone, without what the mask puts between them. */
  readonly dropSpecialCharacters = input(true, { transform: booleanAttribute });

  readonly triggerInput = output<Event>();
  /** The clear icon was tapped. `valueChange` does not tell of that. */
  readonly triggerClear = output();
  readonly triggerSuffix = output<string>();
  readonly triggerSubmit = output<string>();

  protected readonly suggestion = computed(() =>
    ['tel', 'email'].includes(this.type()) ? this.type() : 'on',
  );
  protected readonly shownError = linkedSignal(() => this.error());
  protected readonly shownText = computed(() => {
    const mask = this.mask();
    return mask ? maskDigits(this.text(), mask) : this.text();
  });
  protected readonly awaitedText = computed(() => {
    const mask = this.mask();
    if (!mask || !this.showMaskTyped() || !this.isActive()) return '';
    return (this.shownMaskExpression() ?? mask.replaceAll('0', '_')).slice(this.shownText().length);
  });
  protected readonly action = linkedSignal(() => this.suffix());
  protected readonly isActionShown = computed(
    () => !this.isDisabled() && this.action() !== '' && (this.text() !== '' || this.action() !== CLEAR_ICON),
  );
  /** Enter was pressed in this field: the key press that has opened the form only ends in it. */
  protected isEntering = false;

  constructor() {
    super(FOCUS_DELAY);
    inject(IconRegistry).registerIcon([CloseOutlinedIcon]);
    effect((onCleanup) => {
      const mask = this.mask();
      if (!mask || !this.isActive()) return;
      const helper = this.followTyping(mask);
      onCleanup(() => void helper.then((masked) => masked?.destroy()));
    });
  }

  override write(text: string): void {
    super.write(text);
    this.field().nativeElement.value = this.shownText();
    this.offerAction();
  }

  protected onInput(event: Event): void {
    const field = this.field().nativeElement;
    const mask = this.mask();
    if (mask) {
      // autofill bypasses the mask, so its country code goes here; of typed digits one too many is dropped at
      // the end, not at the start
      const fitting = maskDigits(isTyped(event) ? field.value : this.fit(field.value), mask);
      if (field.value !== fitting) field.value = fitting;
    }
    this.edit(mask && this.dropSpecialCharacters() ? digitsOf(field.value) : field.value);
    this.offerAction();
    this.triggerInput.emit(event);
  }

  /** Drops the country code and the blanks of a copied number: the field has no room for them. */
  protected onPaste(event: ClipboardEvent): void {
    if (this.type() !== 'tel') return;
    event.preventDefault();
    const field = this.field().nativeElement;
    field.value = this.fit(event.clipboardData?.getData('text/plain') ?? '');
    field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }));
  }

  protected onEntered(): void {
    if (this.isEntering) this.triggerSubmit.emit(this.text());
    this.isEntering = false;
  }

  protected onAction(): void {
    const action = this.action();
    if (action === CLEAR_ICON) this.clear();
    if (this.staysInField(action)) this.focus();
    else this.triggerSuffix.emit(action);
  }

  /** Keeps the focus in the field while its icon is tapped, or the keyboard would close and open again. */
  protected keepFocus(event: Event): void {
    if (this.staysInField(this.action())) event.preventDefault();
  }

  /** Keeps the caret in its place during typing. The text fits the mask even if this library never loads. */
  private followTyping(mask: DigitMask): Promise<Maskito | void> {
    const options = toMaskito(mask, this.type() === 'tel');
    return import('@maskito/core').then(
      ({ Maskito }) => new Maskito(this.field().nativeElement, options),
      () => undefined,
    );
  }

  private clear(): void {
    this.triggerClear.emit();
    this.text.set('');
    this.shownError.set('');
    this.offerAction();
  }

  private offerAction(): void {
    this.action.set(this.text() ? CLEAR_ICON : this.suffix());
  }

  private staysInField(action: string): boolean {
    return action === CLEAR_ICON || action === SEARCH_ICON;
  }

  private fit(text: string): string {
    if (this.type() !== 'tel') return text;
    const mask = this.mask();
    return mask ? fitDigits(text, mask) : digitsOf(text).slice(-NATIONAL_DIGITS);
  }
}

function isTyped(event: Event): boolean {
  return event instanceof InputEvent && event.inputType === 'insertText' && event.data?.length === 1;
}
