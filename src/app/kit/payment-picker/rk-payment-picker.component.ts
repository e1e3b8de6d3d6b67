import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkTappableDirective } from '../base/rk-tappable.directive';
import { RkIconButtonComponent } from '../button/rk-icon-button.component';
import { DeleteIcon, PaymentIcon } from '../icons/first-icons';
import { IconRegistry } from '../icons/icon-registry';
import { RkIconComponent } from '../icons/rk-icon.component';
import { RkThemeService } from '../theme/rk-theme.service';

const FOLDER = 'assets/payment/';
const walletLogos: Readonly<Record<string, string | undefined>> = {
  applePay: 'apple-pay-logo',
  googlePay: 'gpay-logo',
};
const brands: readonly (string | undefined)[] = ['visa', 'mastercard', 'prostor'];

/** One way to pay: the phone's wallet, a saved card, or a new one. */
@Component({
  selector: 'rk-payment-picker',
  imports: [RkIconButtonComponent, RkIconComponent, TranslatePipe],
  hostDirectives: [RkTappableDirective],
  host: {
    '(click)': 'onTap()',
    class: 'payment-picker',
    '[class.selected]': 'isSelected() && !isDeletionActive()',
    '[class.deletion]': 'isDeletionActive()',
  },
  template: `
    @if (walletLogo(); as logo) {
      <img class="wallet" alt="" draggable="false" [src]="logo" />
    } @else if (isSavedCard()) {
      @if (isDeletionActive()) {
        <rk-icon-button
          rk-basic
          iconName="delete"
          [aria-label]="'buttons.delete' | translate"
          (click)="$event.stopPropagation()"
          (triggerClick)="triggerDeletion.emit()"
        />
      }
      @if (brandLogo(); as logo) {
        <img alt="" draggable="false" [src]="logo" />
      }
      <b>{{ paymentCardName() }}</b>
      @if (paymentCardSerial() !== paymentCardName()) {
        <span>{{ paymentCardSerial() }}</span>
      }
    } @else {
      <div class="new">
        <b>{{ paymentCardName() }}</b>
        <rk-icon name="payment" />
      </div>
    }
  `,
  styleUrl: './rk-payment-picker.component.scss',
})
export class RkPaymentPickerComponent {
  /** "applePay", "googlePay", "tokenized" for a saved card, or "new-card". */
  readonly paymentType = input<string>();
  /** "visa", "mastercard" or "prostor". */
  readonly paymentSystem = input<string>();
  readonly paymentCardName = input<string>();
  /** The card's mask. */
  readonly paymentCardSerial = input<string>();
  readonly isSelected = input(false, { transform: booleanAttribute });
  readonly isDeletionActive = input(false, { transform: booleanAttribute });

  readonly triggerDeletion = output();
  readonly triggerDefault = output();

  private readonly theme = inject(RkThemeService);

  protected readonly walletLogo = computed(() => {
    const logo = walletLogos[this.paymentType() ?? ''];
    return logo && `${FOLDER}${logo}-${this.theme.themeName()}.svg`;
  });
  protected readonly brandLogo = computed(() =>
    brands.includes(this.paymentSystem()) ? `${FOLDER}${this.paymentSystem()}.svg` : '',
  );

  protected readonly isSavedCard = computed(() => this.paymentType() === 'tokenized');

  constructor() {
    inject(IconRegistry).registerIcon([DeleteIcon, PaymentIcon]);
  }

  protected onTap(): void {
    if (!this.walletLogo() && !this.isSavedCard()) this.triggerDefault.emit();
  }
}
