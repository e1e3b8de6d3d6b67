import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectOnView } from '../../../core/common/on-view';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { BackspaceHiDarkIcon, BackspaceHiLightIcon, FaceIdIcon } from '../../../kit/icons/app-icons';
import { BiometricIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { KeyboardButton, KeyboardButtonType } from './keyboard-button';

const DIGITS = ['1', '2', '3', '4', '5', '6', '7', '8', '9'];

/** Keys for a PIN. The phone's own keyboard would remember what is typed on it. */
@Component({
  selector: 'rk-virtual-keyboard',
  imports: [RkIconComponent, RkRippleDirective, TranslatePipe],
  templateUrl: './rk-virtual-keyboard.component.html',
  styleUrl: './rk-virtual-keyboard.component.scss',
  host: { '[style.width]': 'withKeyboard()', '(document:keydown)': 'onKey($event)' },
})
export class RkVirtualKeyboardComponent {
  readonly customIcon = input<string>();
  readonly showCustomIcon = input(false);
  readonly backspaceIcon = input('backspace_hi_light');
  readonly showBackspaceButton = input(true);
  readonly withKeyboard = input('280px');
  readonly isDisabled = input(false);
  /** Locks the digits for now, but not the key for finger or face. */
  readonly isWaiting = input(false);

  readonly handleButton = output<KeyboardButton>();

  private readonly isOnView = injectOnView();

  protected readonly buttons = computed((): readonly KeyboardButton[] => [
    ...DIGITS.map(toDigit),
    { type: KeyboardButtonType.CUSTOM, iconValue: this.customIcon(), isVisible: this.showCustomIcon() },
    toDigit('0'),
    {
      type: KeyboardButtonType.BACKSPACE,
      iconValue: this.backspaceIcon(),
      isVisible: this.showBackspaceButton(),
    },
  ]);

  constructor() {
    inject(IconRegistry).registerIcon([BackspaceHiLightIcon, BackspaceHiDarkIcon, BiometricIcon, FaceIdIcon]);
  }

  protected labelOf({ type }: KeyboardButton): string {
    return type === KeyboardButtonType.BACKSPACE ? 'pin.keys.backspace' : 'pin.keys.biometric';
  }

  /** Takes digits from a connected keyboard too, unless another page or a drawer covers this one. */
  protected onKey(event: KeyboardEvent): void {
    if (this.isDisabled() || this.isWaiting() || !this.isOnView() || document.querySelector('rk-drawer'))
      return;
    const button = this.buttons().find(({ type, value }) =>
      type === KeyboardButtonType.BACKSPACE ? event.key === 'Backspace' : !!value && value === event.key,
    );
    if (button) this.handleButton.emit(button);
  }
}

function toDigit(value: string): KeyboardButton {
  return { type: KeyboardButtonType.NUMBER, value };
}
