/*
 * Shows one personal offer as a card below a "recommended" label whose text comes from the wording
 * service. Without a discount the card carries the usual price text; with one that text gives way
 * to the old price, struck through, and the new price with its period.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { ThemeService } from '../../../device/appearance/theme.service';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { AmountPipe } from '../../../shell/money/amount.pipe';
import { AvailableAddonOffer } from '../../services/addon-rtm.service';

/** An add-on that is offered to this number in particular. */
@Component({
  selector: 'app-addon-offer-card',
  imports: [AmountPipe, RkLabelComponent, RkLinkCardComponent, TranslatePipe],
  template: `
    @let addon = offered().addon;
    <rk-label rk-recommended [title]="recommendedTitle()">
      <rk-link-card
        [title]="addon.name"
        [src]="isDarkTheme ? addon.imageDark : addon.imageLight"
        [additionalInformation]="offered().discount ? '' : addon.price.showPrice"
        [isAdditionalContent]="!!offered().discount"
      >
        @if (offered().discount; as discount) {
          <span class="spoken">{{ 'old-price' | translate }}</span>
          <s>{{ discount.price | amount }} {{ 'currency' | translate }}</s>
          <b>{{ discount.amount | amount }} {{ 'currency' | translate }} {{ addon.price.oneTime.period }}</b>
        }
      </rk-link-card>
    </rk-label>
  `,
  styles: `
    :host {
      display: block;
    }
    s {
      color: var(--color-text-muted);
      font: var(--type-small);
    }
    b {
      font: var(--type-subheading);
    }
  `,
})
export class AddonOfferCardComponent {
  /**
   * In a discount `price` is the old price and `amount` the new one: with a price of 100 and an
   * amount of 70, the card strikes out 100 and prints 70 in bold, followed by the period of the
   * one-time price.
   */
  readonly offered = input.required<AvailableAddonOffer>();

  private readonly wording = inject(WordingService);
  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  /**
   * Worked out when the template first reads it, and again only after a signal read inside
   * getWording has changed.
   */
  protected readonly recommendedTitle = computed(
    () => this.wording.getWording(LinkKey.RECOMMENDED_SERVICE_BADGE).link,
  );
}
