import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BonusEvent, ExpenseItem, HistoryTab } from '../../core/tables/history';
import {
  BonusChangeIcon,
  BonusPlusIcon,
  CoinsIcon,
  DataIcon,
  IncomingCallIcon,
  IncomingSmsIcon,
  OutgoingCallIcon,
  OutgoingSmsIcon,
} from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { CurrencyFormatterPipe } from '../money/currency-formatter.pipe';
import { FormatAmaBalancePipe } from './format-ama-balance.pipe';
import { bonusRow, expenseRow } from './history-row';

/** An event of a history. */
@Component({
  selector: 'app-group-item',
  imports: [FormatAmaBalancePipe, RkIconComponent, TranslatePipe],
  template: `
    @let event = row();
    <rk-icon size="32px" [name]="event.icon" />
    <div class="what">
      <div>{{ event.name }}</div>
      @for (line of event.details; track $index) {
        <small>{{ line }}</small>
      }
    </div>
    <div class="cost">
      <b [class.credited]="event.isCredited">{{ event.amount }} {{ event.unit | translate }}</b>
      @if (event.amaBalance | formatAmaBalance; as extra) {
        <small>{{ extra }}</small>
      }
      @if (event.duration) {
        <small>{{ event.duration }}</small>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-12);
      align-items: flex-start;
      padding: var(--space-12) var(--space-16);
      border-bottom: 1px solid var(--color-line);
    }
    :host(.last) {
      border-bottom: 0;
    }
    /* with this margin the icon is as wide as the leading slot of all lists: 40 pixels */
    rk-icon {
      margin-inline: 4px;
      color: var(--color-accent);
    }
    .what {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    .cost {
      max-width: 45%;
      text-align: end;
    }
    b {
      white-space: nowrap;
    }
    .credited {
      color: var(--color-success);
    }
    small {
      display: block;
      color: var(--color-text-muted);
      font: var(--type-small);
    }
  `,
  host: { '[class.last]': 'isLast()' },
})
export class GroupItemComponent {
  /** A charge, or a bonus event if `typeOfItem` says so. */
  readonly expenses = input.required<ExpenseItem | BonusEvent>();
  /** The row is the last of its day. */
  readonly isLast = input(false);
  readonly typeOfItem = input<HistoryTab>(HistoryTab.EXPENSES);

  private readonly money = inject(CurrencyFormatterPipe);

  protected readonly row = computed(() => {
    const event = this.expenses();
    if (!isExpense(event, this.typeOfItem())) return bonusRow(event);
    return expenseRow(event, this.money.transform(event.cost?.amount ?? 0));
  });

  constructor() {
    inject(IconRegistry).registerIcon([
      BonusChangeIcon,
      BonusPlusIcon,
      CoinsIcon,
      DataIcon,
      IncomingCallIcon,
      IncomingSmsIcon,
      OutgoingCallIcon,
      OutgoingSmsIcon,
    ]);
  }
}

function isExpense(event: ExpenseItem | BonusEvent, type: HistoryTab): event is ExpenseItem {
  return type === HistoryTab.EXPENSES;
}
