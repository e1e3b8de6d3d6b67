import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { WordingService } from '../../core/settings/wording.service';
import { BonusEvent, ExpenseCategoryType, ExpenseItem, HistoryTab } from '../../core/tables/history';
import { GroupItemComponent } from './group-item.component';

const { CALLS, OTHER } = ExpenseCategoryType;

describe('a row of a history', () => {
  beforeEach(() => {
    const wording = { getWording: () => ({ name: 'another {{cost}}', link: '' }) };
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: WordingService, useValue: wording }],
    });
  });

  const show = (event: Partial<ExpenseItem> | BonusEvent, type = HistoryTab.EXPENSES) => {
    const fixture = TestBed.createComponent(GroupItemComponent);
    fixture.componentRef.setInput('expenses', event);
    fixture.componentRef.setInput('typeOfItem', type);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    return [...element.querySelectorAll('.what > *, .cost > *')].map((line) => line.textContent?.trim());
  };

  it.each<[string, Partial<ExpenseItem>, string[]]>([
    [
      'a call, with everything that is known of it',
      {
        type: CALLS,
        name: 'Call',
        phonebookName: 'Мама',
        relatedParty: [{ id: '380671112244' }],
        itemDate: '2026-03-05T14:22:00',
        cost: { amount: 1234.5 },
        amaBalance: '10;7.5',
        duration: '5 min',
      },
      ['Call', 'Мама', '380671112244', '14:22', '1\u00a0234.50 currency', 'another 2.50', '5 min'],
    ],
    ['half a balance', { type: OTHER, name: 'Fee', amaBalance: '10;' }, ['Fee', '0.00 currency']],
  ])('shows %s', (_, event, lines) => {
    expect(show(event)).toEqual(lines);
  });

  it('marks the bonuses that came', () => {
    const event = { name: 'Top-up', changeType: 'ACCRUAL', eventTime: '10:05', amount: 40 };
    expect(show({ ...event, isTopUp: true }, HistoryTab.BONUSES)).toEqual([
      'Top-up',
      'ACCRUAL',
      '10:05',
      '+40 bonus-items',
    ]);
    expect(show({ ...event, amount: -40 }, HistoryTab.BONUSES)).toContain('-40 bonus-items');
  });
});
