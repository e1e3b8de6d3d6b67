import { Component, booleanAttribute, input, linkedSignal, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkOutlinedInputComponent } from '../../kit/outlined-input/rk-outlined-input.component';

const MAXIMUM_LENGTH = 30;
const ALLOWED = /^[A-ZА-ЯЁІЇЄҐ0-9 !@#$%^&*+/]+$/i;

/** Asks what a number shall be called. */
@Component({
  selector: 'app-phone-name',
  imports: [RkButtonComponent, RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-outlined-input
      type="text"
      isFocused
      [label]="'multi-account.change-name' | translate"
      [maxLength]="maximumLength"
      [value]="name()"
      [error]="hasWrongLetter() ? ('error-add-name' | translate) : ''"
      (valueChange)="onChange($event)"
      (triggerBlur)="onChange(name())"
      (triggerClear)="onChange('')"
      (triggerSubmit)="submit()"
    />
    <rk-button
      rk-primary
      [disabled]="!isValid() || isSaving()"
      [isWorking]="isSaving()"
      (triggerClick)="submit()"
      >{{ 'buttons.next' | translate }}</rk-button
    >
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-24);
    }
  `,
})
export class PhoneNameComponent {
  /** The name to start with. */
  readonly editValue = input('');
  readonly isSaving = input(false, { transform: booleanAttribute });
  readonly handleSubmit = output<string>();

  protected readonly maximumLength = MAXIMUM_LENGTH;
  protected readonly name = linkedSignal(() => this.editValue());
  protected readonly isValid = linkedSignal(() => this.editValue() !== '');
  protected readonly hasWrongLetter = signal(false);

  protected onChange(text: string): void {
    const name = text.slice(0, MAXIMUM_LENGTH);
    const isAllowed = ALLOWED.test(name);
    this.name.set(name);
    this.isValid.set(isAllowed);
    this.hasWrongLetter.set(name !== '' && !isAllowed);
  }

  protected submit(): void {
    if (this.isValid() && !this.isSaving()) this.handleSubmit.emit(this.name());
  }
}
