/*
 * Shows the number that gets the money, with its picture and, if there is one, its name. It only
 * reads the data service, once, when it is created, so a number chosen later shows only in a new
 * instance.
 */
import { Component, computed, inject } from '@angular/core';
import { injectAvatars } from '../../../core/account/avatars';
import { RkAvatarComponent } from '../../../kit/avatar/rk-avatar.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';

/** The number that is topped up. */
@Component({
  selector: 'app-auto-payment-receiver',
  imports: [FormatPhonePipe, RkAvatarComponent],
  template: `
    <rk-avatar
      size="sm"
      [src]="avatars()[phone.id] || phone.imageUrl"
      [name]="isOwner ? undefined : phone.text"
    />
    <span>
      @if (phone.text) {
        <b>{{ phone.text }}</b>
      }
      {{ phone.id | formatPhone }}
    </span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-12);
      min-height: 56px;
    }

    rk-avatar {
      flex: none;
      width: 40px;
    }

    span {
      min-width: 0;
      overflow: hidden;
      font: var(--type-small);
      color: var(--color-text-muted);
    }

    b {
      display: block;
      overflow: hidden;
      color: var(--color-text);
      font: var(--type-subheading);
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class AutoPaymentReceiverComponent {
  private readonly data = inject(AutoPaymentDataService);

  /**
   * Without a chosen entry only the number is known, so the template leaves out the name. The two
   * fields below read this one and have to stay after it.
   */
  protected readonly phone = this.data.selectedPhone ?? { id: this.data.receiver };
  protected readonly isOwner = this.data.isParentPhone(this.phone.id);
  /**
   * The avatars are looked up for a signal with a list, so the one number is wrapped.
   */
  protected readonly avatars = injectAvatars(computed(() => [this.phone]));
}
