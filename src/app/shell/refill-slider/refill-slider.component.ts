import { Component, booleanAttribute, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectAvatars } from '../../core/account/avatars';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { sameNumber } from '../../core/common/phone-number';
import { SessionService } from '../../core/session/session.service';
import { PaymentCard, PaymentSourceType, TopUpLinkKey } from '../../core/tables/payment';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { TopUpEvent } from '../../device/analytics/tables/payments-event';
import { VibrationService } from '../../device/vibration.service';
import { RkAvatarComponent } from '../../kit/avatar/rk-avatar.component';
import { EditIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { RkPaymentPickerComponent } from '../../kit/payment-picker/rk-payment-picker.component';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { RkUserPickerComponent } from '../../kit/user-picker/rk-user-picker.component';
import { RkLongPressDirective } from '../long-press/rk-long-press.directive';

/** Who gets the money, or how it is paid: the choice, and a row to choose from that unfolds from it. */
@Component({
  selector: 'app-refill-slider',
  imports: [
    FormatPhonePipe,
    RkAvatarComponent,
    RkIconComponent,
    RkLongPressDirective,
    RkPaymentPickerComponent,
    RkUserPickerComponent,
    TranslatePipe,
  ],
  templateUrl: './refill-slider.component.html',
  styleUrl: './refill-slider.component.scss',
})
export class RefillSliderComponent {
  /** `TopUpLinkKey.NUMBERS` or `TopUpLinkKey.CARDS`. */
  readonly sliderType = input.required<TopUpLinkKey>();
  /** The numbers to choose from. The last entry adds another number. */
  readonly phoneSlides = input<readonly RelatedPartyEntry[]>([]);
  readonly cardsSlides = input<readonly PaymentCard[]>([]);
  /** The chosen entry; -1 for none. */
  readonly selectedIndex = input(-1);
  /** Which slider of the screen was opened last: all others close. */
  readonly closeTypeSlider = input<string>();
  readonly blockError = input('');
  readonly initializer = input<string>();
  /** The choice cannot be changed. */
  readonly isPPMTopUp = input(false, { transform: booleanAttribute });
  readonly isLongPressTrigger = input(true, { transform: booleanAttribute });

  /** The index of the chosen entry. */
  readonly triggerSelect = output<number>();
  /** The row was opened. */
  readonly triggerClose = output<TopUpLinkKey>();
  readonly triggerDeletion = output<PaymentCard>();

  private readonly analytics = inject(AnalyticsService);
  private readonly owner = inject(SessionService).getParentSession();
  private readonly vibration = inject(VibrationService);

  protected readonly isNumbers = computed(() => this.sliderType() === TopUpLinkKey.NUMBERS);
  protected readonly isOpen = linkedSignal<string | undefined, boolean>({
    source: this.closeTypeSlider,
    computation: (opened, previous) => opened === this.sliderType() && !!previous?.value,
  });
  /** The tiles are drawn when the row first opens: before that they would only slow the screen down. */
  protected readonly isDrawn = linkedSignal<boolean, boolean>({
    source: this.isOpen,
    computation: (isOpen, previous) => isOpen || !!previous?.value,
  });
  protected readonly phone = computed(() => this.phoneSlides().at(this.selectedIndex()));
  protected readonly card = computed(() => this.cardsSlides()[this.selectedIndex()]);
  protected readonly cardName = computed(() => {
    const { type } = this.card() ?? {};
    const isWallet = type === PaymentSourceType.GOOGLE_PAY || type === PaymentSourceType.APPLE_PAY;
    return `refill.${isWallet ? type : TopUpLinkKey.OTHER}`;
  });
  protected readonly savedCardType = PaymentSourceType.TOKENIZED;
  /** The card that shows its delete button. In a new list another card may have its place. */
  protected readonly deletionIndex = linkedSignal<readonly PaymentCard[], number | null>({
    source: this.cardsSlides,
    computation: () => null,
  });
  /** Loads only the pictures that show: all of them in an open row, else the one of the chosen number. */
  protected readonly avatars = injectAvatars(
    computed(() => {
      const phone = this.phone();
      if (this.isDrawn()) return this.phoneSlides();
      return phone && this.isNumbers() ? [phone] : [];
    }),
  );
  private isHeld = false;

  constructor() {
    inject(IconRegistry).registerIcon([EditIcon]);
  }

  protected isOwner({ id }: RelatedPartyEntry): boolean {
    return sameNumber(id, this.owner);
  }

  protected showSelectItems(): void {
    if (this.isPPMTopUp()) return;
    this.isOpen.set(true);
    this.triggerClose.emit(this.sliderType());
    this.log(this.isNumbers() ? TopUpEvent.EDIT_ACCOUNT : TopUpEvent.EDIT_PAYMENT_METHOD);
  }

  protected selectItem(index: number): void {
    // a tile that was held down shows its delete button: the end of that press must not choose it
    if (this.isHeld) return;
    this.deletionIndex.set(null);
    this.isOpen.set(false);
    this.triggerSelect.emit(index);
  }

  protected handleLongPress(index: number): void {
    this.isHeld = true;
    this.log(TopUpEvent.TOP_UP_LONG_TAP_OPEN);
    this.deletionIndex.set(index);
    this.vibration.vibrate();
  }

  protected onPress(): void {
    this.isHeld = false;
  }

  protected handleDeletion(card: PaymentCard): void {
    this.log(TopUpEvent.TOP_UP_EDIT_PAYMENT_DELETE);
    this.triggerDeletion.emit(card);
  }

  private log(event: TopUpEvent): void {
    this.analytics.logEvent(event, { initializer: this.initializer() });
  }
}
