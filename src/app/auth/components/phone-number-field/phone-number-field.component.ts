import { Component, booleanAttribute, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { OPERATOR_CODES } from '../../../core/tables/customer';
import { BRIDGE } from '../../../device/plugins/bridge';
import { CLIPBOARD } from '../../../device/plugins/clipboard';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';

const LENGTH = 9;
const CODE_LENGTH = 2;
/** The characters of a copied phone number. A text with any other character is left alone. */
const PHONE_NUMBER = /^[\d\s()+-]+$/;

/** Asks for a mobile number, and hands it over once it is complete. Its content stands under the button. */
@Component({
  selector: 'app-phone-number-field',
  imports: [RkButtonComponent, RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-outlined-input
      class="phone-number-field"
      type="tel"
      autocomplete="tel-national"
      prefix="+380 |"
      mask="00 000 00 00"
      [label]="'sign-in.enter-phone' | translate"
      [value]="digits()"
      [isDisabled]="disabled()"
      [error]="(hasWrongCode() ? 'errors.operator' : shownError()) | translate"
      (valueChange)="edit($event)"
      (triggerClear)="edit('')"
      (triggerFocus)="shortenCopiedNumber()"
      (triggerSubmit)="submit()"
    />
    <rk-button
      rk-primary
      id="submit-sign-in"
      class="submit-action"
      [disabled]="!isComplete()"
      (triggerClick)="submit()"
      >{{ 'buttons.next' | translate }}</rk-button
    >
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-16);
    }
  `,
})
export class PhoneNumberFieldComponent {
  /** A number to start with. It counts as right until somebody edits it. */
  readonly value = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
  /** The codes with which mobile numbers can begin: two digits each, with any character between them. */
  readonly operators = input(OPERATOR_CODES);
  /** Translation key of what went wrong; shown until the number is edited. */
  readonly errorText = input('');

  /** The nine digits. */
  readonly formHandle = output<string>();

  private readonly clipboard = inject(CLIPBOARD);
  private readonly isAndroid = inject(BRIDGE).platform === 'android';

  protected readonly digits = linkedSignal(() => this.value());
  protected readonly shownError = linkedSignal(() => this.errorText());
  private readonly isTyped = linkedSignal({ source: this.value, computation: () => false });

  protected readonly hasWrongCode = computed(
    () => this.isTyped() && !this.operators().includes(this.digits().slice(0, CODE_LENGTH)),
  );
  protected readonly isComplete = computed(
    () => !this.disabled() && !this.hasWrongCode() && this.digits().length === LENGTH,
  );

  protected edit(digits: string): void {
    // many people begin with the country code or with the zero, which the field shows already
    this.digits.set(digits.replace(/^(38)?0?/, ''));
    this.isTyped.set(true);
    this.shownError.set('');
  }

  protected submit(): void {
    if (this.isComplete()) this.formHandle.emit(this.digits());
  }

  /** Shortens a copied number before it is pasted: some keyboards of Android bypass the field's own rules. */
  protected async shortenCopiedNumber(): Promise<void> {
    if (!this.isAndroid) return;
    try {
      const { value } = await this.clipboard.read();
      const digits = value.replace(/\D/g, '');
      if (PHONE_NUMBER.test(value) && digits.length >= LENGTH && value !== digits.slice(-LENGTH)) {
        await this.clipboard.write({ string: digits.slice(-LENGTH) });
      }
    } catch {
      // a clipboard that cannot be read is left as it is
    }
  }
}
