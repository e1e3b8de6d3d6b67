import { Component, signal } from '@angular/core';
import { BonusEvent, ExpenseCategoryType, ExpenseItem, HistoryTab } from '../../src/app/core/tables/history';
import { GroupDateItemsComponent } from '../../src/app/shell/history/group-date-items.component';
import { GroupItemComponent } from '../../src/app/shell/history/group-item.component';
import { ScrollToTopComponent } from '../../src/app/shell/history/scroll-to-top.component';

const { CALLS, INTERNET, SERVICE } = ExpenseCategoryType;
const event = (item: Partial<ExpenseItem>): ExpenseItem => ({
  duration: '',
  day: '2026-03-05',
  paidStatus: '',
  itemDate: '2026-03-05T14:22:00',
  ...item,
});

/** The expenses and the bonuses of several days. */
@Component({
  selector: 'gallery-history',
  imports: [GroupDateItemsComponent, GroupItemComponent, ScrollToTopComponent],
  template: `
    <div class="list">
      <app-group-date-items date="2026-03-05" />
      @for (expense of expenses; track $index) {
        <app-group-item [expenses]="expense" [isLast]="$last" />
      }
      <app-group-date-items date="2026-01-31" />
      @for (bonus of bonuses; track $index) {
        <app-group-item [expenses]="bonus" [isLast]="$last" [typeOfItem]="ofBonuses" />
      }
    </div>
    <app-scroll-to-top [isShown]="true" (triggerClick)="taps.set(taps() + 1)" />
    {{ taps() }}
  `,
  styles: `
    .list {
      border-radius: var(--radius);
      background: var(--color-surface);
    }
  `,
})
export class HistoryPage {
  protected readonly ofBonuses = HistoryTab.BONUSES;
  protected readonly taps = signal(0);
  protected readonly expenses: readonly ExpenseItem[] = [
    event({
      type: CALLS,
      name: 'Вихідний дзвінок на номери інших операторів',
      phonebookName: 'Бабусин телефон на дачі',
      relatedParty: [{ id: '097 765 43 21' }],
      cost: { amount: 1234.5 },
      duration: '12 хв 5 с',
    }),
    event({ type: INTERNET, name: 'Інтернет', cost: { amount: 0 } }),
    event({ type: SERVICE, name: 'Плата за тариф «Разом»', cost: { amount: 225 } }),
  ];
  protected readonly bonuses: readonly BonusEvent[] = [
    { name: 'Поповнення', description: 'За 200 грн', eventTime: '10:05', amount: 20, isTopUp: true },
    { name: 'Обмін на подарунок', changeType: 'Списання', eventTime: '09:00', amount: -50 },
  ];
}
