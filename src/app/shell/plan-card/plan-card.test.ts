import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { Plan } from '../../core/account/plan';
import { PlanCostPipe } from './plan-cost.pipe';
import { PlanTemplatePipe } from './plan-template.pipe';
import { RkPlanCardComponent } from './rk-plan-card.component';

const row = (shortTitle: string, order?: unknown, value?: object) => ({ shortTitle, order, value });
const planWith = (...templates: object[]) => ({ template: { data: { templates } } }) as unknown as Plan;

describe('plan card', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [PlanCostPipe, provideTranslateService({ lang: 'ua' })] });
    TestBed.inject(TranslateService).setTranslation('ua', { currency: 'грн' });
  });

  it.each([
    [0, '0 грн'],
    ['120', '120 грн'],
    [-5, ''],
    ['free', ''],
    [null, ''],
  ])('writes the price %s as "%s"', (amount, text) => {
    expect(TestBed.inject(PlanCostPipe).transform(amount)).toBe(text);
  });

  it.each<[string, Plan | null, string[] | undefined]>([
    ['nothing yet', null, undefined],
    ['nothing for a template without contents', { template: {} }, []],
    ['nothing of a day', planWith({ type: 'DAILY_TARIFF_PLAN', data: [row('SMS', 1)] }), []],
    [
      'the named rows of a month in their order',
      planWith({
        type: 'MONTHLY_TARIFF_PLAN',
        data: [row('last'), row('third', 3), row('', 1), row('second', 2)],
      }),
      ['second', 'third', 'last'],
    ],
  ])('shows %s', (_case, plan, titles) => {
    expect(new PlanTemplatePipe().transform(plan)?.map(({ shortTitle }) => shortTitle)).toEqual(titles);
  });

  it('keeps the places of what has not come', () => {
    const fixture = TestBed.createComponent(RkPlanCardComponent);
    const card: HTMLElement = fixture.nativeElement;
    const show = (inputs: Record<string, unknown>) => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
      return [...card.querySelectorAll('rk-unit-info b')].map((unit) => unit.textContent.trim());
    };
    show({ title: undefined, cost: '150 грн', additionalInformation: null });
    expect(card.querySelectorAll('rk-skeleton')).toHaveLength(10);
    expect(card.textContent).not.toContain('150');

    const rows = [
      row('Internet', 1, { amount: '20', unit: 'ГБ' }),
      row('Calls', 2, { amount: 'unlimited', unit: '' }),
      row('TV', 3),
    ];
    const unlimited = 'allowances.counters.spoken-unlimited';
    expect(show({ title: 'Разом', additionalInformation: rows })).toEqual(['20 ГБ', unlimited, unlimited]);
    expect(card.textContent).toContain('150');
    expect(card.querySelector('rk-skeleton')).toBeNull();
  });
});
