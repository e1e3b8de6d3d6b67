import { Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { AmountPipe } from '../../../shell/money/amount.pipe';

/** A line of a country's page: what something costs there, or whom to call. */
@Component({
  selector: 'app-destination-tariff',
  imports: [AmountPipe, RkIconComponent, TranslatePipe],
  template: `
    <span class="icon"><rk-icon [name]="icon()" /></span>
    <span class="texts">
      @if (isCallable()) {
        <a [href]="'tel:' + title()">{{ title() }}</a>
      } @else {
        {{ title() | translate }}
        @if (description()) {
          <small>{{ description() }}</small>
        }
      }
      @if (subTitle()) {
        <small>{{ subTitle() }}</small>
      }
    </span>
    @if (value()) {
      <span class="price">
        <b>{{ price() | amount }} {{ 'currency' | translate }}</b>
        <small>{{ value() }} {{ unit() | translate }}</small>
      </span>
    }
  `,
  styleUrl: './destination-tariff.component.scss',
})
export class DestinationTariffComponent {
  readonly icon = input.required<string>();
  /** A translation key, the text itself, or a phone number to call. */
  readonly title = input.required<string>();
  readonly description = input<string>();
  /** Translation key of the word after the quantity. */
  readonly unit = input('');
  /** The quantity that the price is for. */
  readonly value = input<number | string>();
  readonly price = input<number | string>();
  readonly isCallable = input(false, { transform: booleanAttribute });
  readonly subTitle = input<string>();
}
