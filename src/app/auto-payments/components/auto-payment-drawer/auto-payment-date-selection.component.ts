/*
 * Lets the subscriber pick the day of the month for a fixed top-up and then starts the activation.
 * The days offered come from a setting, and one of them is marked from the start: the day chosen
 * earlier in the wizard, else that of the selected rule, else the first. Each selection goes to
 * both the signal that marks the button and the shared wizard data, so the two agree.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { readPrice } from '../../../core/common/readers';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { SettingKey } from '../../../core/tables/setting-key';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentActivationService } from '../../services/auto-payment-activation.service';

/** The days to choose from: every month has at least these. */
const DAYS = 28;

/** On which day of the month the money comes. */
@Component({
  selector: 'app-auto-payment-date-selection',
  imports: [RkButtonComponent, TranslatePipe],
  template: `
    <h3 [innerHTML]="info().name"></h3>
    <p [innerHTML]="info().link"></p>
    <div class="days" role="group">
      @for (day of listOfDays(); track day) {
        <button type="button" [attr.aria-pressed]="day === selectedDay()" (click)="select(day)">
          <span>{{ day }}</span>
        </button>
      }
    </div>
    <rk-button rk-primary (triggerClick)="activation.activate()">{{
      'buttons.activate-auto-payment' | translate
    }}</rk-button>
  `,
  styles: `
    h3 {
      margin-bottom: var(--space-4);
      font: var(--type-subheading);
    }

    p {
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    .days {
      display: grid;
      grid-template-columns: repeat(7, 1fr);
      justify-items: center;
      margin: var(--space-16) 0 var(--space-24);
    }

    button {
      display: grid;
      place-items: center;
      width: 100%;
      height: 48px;
    }

    span {
      display: grid;
      place-items: center;
      width: 40px;
      height: 40px;
      border-radius: var(--radius-round);
      background: var(--color-surface-muted);

      [aria-pressed='true'] > & {
        background: var(--color-chosen);
        color: var(--color-text-inverse);
        font-weight: 700;
      }
    }
  `,
})
export class AutoPaymentDateSelectionComponent {
  private readonly catalog = inject(CatalogService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly wording = inject(WordingService);
  protected readonly activation = inject(AutoPaymentActivationService);

  protected readonly info = computed(() => this.wording.getWording(LinkKey.AUTO_PAYMENT_FIXED_AMOUNT_DATE));
  /**
   * Counts up from 1, so a setting of 20 gives the days 1 to 20. A setting that is missing or 0
   * falls back to 28, as || also replaces 0, and the grid is not left empty.
   */
  protected readonly listOfDays = computed(() => {
    const length = readPrice(this.catalog.settings()[SettingKey.AUTO_PAYMENT_DAYS_COUNT]) || DAYS;
    return Array.from({ length }, (_, index) => index + 1);
  });
  /**
   * Only a starting value: the constructor replaces it through select() before the first drawing.
   */
  protected readonly selectedDay = signal(1);

  constructor() {
    // a rule that is changed begins with its own day
    const { dayOfMonth, selectedAutoPaymentRule: rule } = this.data;
    // A day already in the wizard data wins over the rule's own. With neither, Number(undefined)
    // gives NaN, which is not in the list, so day 1 is taken. The same happens to a rule on day 30
    // when 28 days are shown.
    const known = Number(dayOfMonth ?? rule?.cycle.dayOfTheMonth);
    // a day that is not shown is not ordered either
    this.select(this.listOfDays().includes(known) ? known : 1);
  }

  /**
   * Also called by the constructor, so a day is stored even if the subscriber taps none. Setting
   * the signal alone would mark a day that the wizard data does not hold.
   */
  protected select(day: number): void {
    this.selectedDay.set(day);
    this.data.dayOfMonth = day;
  }
}
