/*
 * Renders operator's rows and compares the visible text of the whole list, which shows at once the
 * order, the parts of a row and the rows left out. No translations are loaded, so a translation
 * key appears as itself.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { TemplateItem } from '../../core/settings/product-template';
import { TemplateListComponent } from './template-list.component';

describe('TemplateListComponent', () => {
  const show = (...rows: Partial<TemplateItem>[]) => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(TemplateListComponent);
    // The row is spread last, so a case can replace the defaults, or take the icon away with
    // `iconLight: undefined`.
    const data = rows.map((row) => ({ iconLight: 'a.png', isDarkTheme: false, ...row }));
    // The second section is there in each case: its title would turn up in the text if more than
    // the first section showed.
    fixture.componentRef.setInput('template', [{ data }, { data: [{ title: 'other template' }] }]);
    fixture.detectChanges();
    const texts = fixture.nativeElement.textContent as string;
    return texts.replace(/\s+/g, ' ').trim();
  };

  it('orders the rows and puts those without a place last', () => {
    // b and c share the order 2 and must stay as they came; d has no order and moves from first to
    // last.
    const rows = [
      { title: 'd' },
      { title: 'b', order: 2 },
      { title: 'c', order: 2 },
      { title: 'a', order: 1 },
    ];
    expect(show(...rows)).toBe('a b c d');
  });

  // A title with both value and unit depends on its value: '{{recurrent}}' with UAH drops the row,
  // while without the unit the title still shows alone. A description does not keep a row by
  // itself.
  it.each<[string, Partial<TemplateItem>]>([
    ['GB5 pcs', { title: 'GB', costValue: '5', costUnit: 'pcs' }],
    ['5 pcs', { costValue: '5', costUnit: 'pcs' }],
    ['GB', { title: 'GB' }],
    ['GB', { title: 'GB', iconLight: undefined, costValue: '5' }],
    ['GB', { title: 'GB', costValue: '{{recurrent}}' }],
    ['GB', { title: 'GB', costValue: '{{cost}}', costUnit: 'UAH' }],
    ['', { title: 'GB', costValue: '{{recurrent}}', costUnit: 'UAH' }],
    ['', { description: 'nothing else' }],
    [
      'GBallowances.counters.spoken-unlimited7 UAH',
      {
        title: 'GB',
        valueIcon: 'unlimited_light',
        costValue: 'unlimited',
        priceData: { amount: '7', unit: 'UAH' },
      },
    ],
  ])('shows "%s" of %j', (text, row) => {
    expect(show(row)).toBe(text);
  });
});
