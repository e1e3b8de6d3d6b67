/*
 * Takes a text from the subscriber, makes its first letter a capital, and emits it in parts of a
 * length that can be sent. The text lives in two places, the `text` model and the text area on the
 * screen, so code that changes it has to write to both. Enter and the send button both end in
 * `send`.
 */
import { Component, booleanAttribute, inject, input, model, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { SendIcon } from '../../../kit/icons/app-icons';
import { PlusIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkTextAreaComponent } from '../../../kit/text-area/rk-text-area.component';
import { splitText } from './split-text';

/** Far more than one message may have, so that a pasted text is not cut: it is sent in parts. */
const LONGEST_DRAFT = 524_288;

/** Where the subscriber writes: a field that grows with its text, between the photos and the button that sends. */
@Component({
  selector: 'rk-chat-input-field',
  imports: [RkIconButtonComponent, RkTextAreaComponent, TranslatePipe],
  template: `
    <rk-icon-button
      rk-icon
      [iconName]="plusIcon"
      [aria-label]="'chat.add-photo' | translate"
      [disabled]="disabled()"
      (triggerClick)="triggerGallery.emit()"
    />
    <rk-text-area
      [placeholder]="'chat.input-placeholder' | translate"
      [value]="text()"
      [isDisabled]="disabled()"
      [maxLength]="longest"
      (input)="onInput($event)"
      (keydown.enter)="onEnter($event)"
    />
    <rk-icon-button
      rk-icon
      [iconName]="sendIcon"
      [aria-label]="'buttons.send' | translate"
      [disabled]="disabled() || !text().trim()"
      (pointerdown)="$event.preventDefault()"
      (triggerClick)="send()"
    />
  `,
  styleUrl: './rk-chat-input-field.component.scss',
})
export class RkChatInputFieldComponent {
  readonly text = model('');
  readonly disabled = input(false, { transform: booleanAttribute });

  readonly triggerSubmit = output<string>();
  readonly triggerGallery = output();
  readonly triggerChange = output();

  private readonly area = viewChild.required(RkTextAreaComponent);

  protected readonly longest = LONGEST_DRAFT;
  protected readonly plusIcon = PlusIcon.name;
  protected readonly sendIcon = SendIcon.name;

  constructor() {
    inject(IconRegistry).registerIcon([PlusIcon, SendIcon]);
  }

  protected onInput({ target, isComposing }: Event & { isComposing?: boolean }): void {
    // The event comes up from the native element within the kit's text area, so its type is
    // checked before its value and selection are used.
    if (!(target instanceof HTMLTextAreaElement)) return;
    // a keyboard that is still composing a word would lose its place if the text changed
    const text = isComposing ? target.value : capitalise(target.value);
    this.text.set(text);
    // Written back only if the first letter has changed, as when "hello" becomes "Hello". Writing
    // can move the caret, so its place is read before and restored after.
    if (text !== target.value) {
      const place = target.selectionStart;
      this.area().write(text);
      target.setSelectionRange(place, place);
    }
    this.triggerChange.emit();
  }

  protected onEnter(event: Event): void {
    // This Enter only confirms a word in the keyboard's own window, and must not send an
    // unfinished text.
    if (event instanceof KeyboardEvent && event.isComposing) return;
    event.preventDefault();
    this.send();
  }

  protected send(): void {
    // Done here once more, since a word that was being composed is stored as typed, and trimming
    // can bring a small letter to the front: "  hello" is stored as it is, but sent as "Hello".
    const text = capitalise(this.text().trim());
    // Enter gets here even while the button is disabled, so both of its conditions are checked
    // again.
    if (!text || this.disabled()) return;
    this.area().write('');
    this.text.set('');
    this.area().focus();
    // One event for each message, in order: 9000 letters without a gap go out as 4000, 4000 and
    // 1000.
    for (const part of splitText(text)) this.triggerSubmit.emit(part);
  }
}

function capitalise(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
