import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, Observable, of, throwError } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { TemplateService } from '../settings/template.service';
import { Plan, PlanPrice, PlanProduct } from './plan';
import { PlanMapperService } from './plan-mapper.service';

const EMPTY_TEMPLATE = of({ data: { productDescription: [] } });

describe('PlanMapperService', () => {
  const translate = {
    instant: (key: string, values?: { period?: number }) => [key, values?.period].filter(Boolean).join(' '),
  };
  const templates = {
    getProductTemplate: (id: string) =>
      of({ data: { productDescription: [{ applicableFor: ['DAILY_TARIFF_PLAN'], id }] } }),
  };
  let mapper: PlanMapperService;

  const price = (value: number, period?: number, unit?: PlanPrice['recurringChargeValue']): PlanPrice => ({
    price: { taxIncludedAmount: { value } },
    recurringChargePeriod: period,
    recurringChargeValue: unit,
  });

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: TranslateService, useValue: translate },
        { provide: TemplateService, useValue: templates },
        { provide: LanguageService, useValue: { getLanguage: () => 'uk' } },
      ],
    });
    mapper = TestBed.inject(PlanMapperService);
  });

  it.each<[string, boolean, PlanProduct['productPrice'], Partial<Plan>]>([
    [
      'an offer for four weeks',
      false,
      [price(0), price(150, 4, 'WEEK')],
      { transferCost: 0, recurrentCost: 150, recurringText: 'plans.recurring.WEEK.default 4' },
    ],
    [
      'an offer for two weeks',
      false,
      [price(5), price(80, 2, 'WEEK')],
      { transferCost: 5, recurrentCost: 80, recurringText: 'plans.recurring.WEEK.custom 2' },
    ],
    [
      'the current plan',
      true,
      { ...price(200, 1, 'MONTH'), priceWithDiscount: { taxIncludedAmount: { value: 150 } } },
      {
        transferCost: 200,
        recurrentCost: 200,
        discountCost: 150,
        recurringText: 'plans.recurring.MONTH.default 1',
      },
    ],
    ['a plan without a period', true, price(90), { recurringText: 'plans.recurring.MONTH.default' }],
    ['a plan without a price', false, undefined, { recurringText: 'plans.recurring.MONTH.default' }],
  ])('tells what %s costs and how often', (_plan, isCurrent, productPrice, costs) => {
    expect(mapper.getMappedPlan(isCurrent, { productPrice })).toMatchObject(costs);
  });

  it('makes fields of the characteristics, which hold over the fields of the product', () => {
    const productCharacteristic = [{ name: 'name', value: 'Light' }];
    const qualification = [
      { productOfferingQualificationItem: [{ product: { name: 'L', productCharacteristic } }, {}] },
    ];
    expect(mapper.getMappedAvailablePlans(qualification).map(({ name }) => name)).toEqual(['Light']);
    expect(mapper.getMappedAvailablePlans(null)).toEqual([]);
  });

  it('gives each plan its template, in the order of the plans', () => {
    let plans: Plan[] = [];
    mapper
      .getAvailablePlansTemplates([{ templateId: '7' }, { templateId: '8' }])
      .subscribe((list) => (plans = list));
    expect(plans.map(({ templateDescription }) => templateDescription)).toMatchObject([
      { monthly: undefined, daily: { id: '7' } },
      { monthly: undefined, daily: { id: '8' } },
    ]);
  });

  it('shows a plan of which nothing is written, or only after a long time', () => {
    vi.useFakeTimers();
    const answers: Record<string, Observable<never>> = { 7: throwError(() => 'lost'), 8: NEVER };
    vi.spyOn(templates, 'getProductTemplate').mockImplementation((id) => answers[id] ?? EMPTY_TEMPLATE);
    let plans: Plan[] = [];
    mapper
      .getAvailablePlansTemplates([
        { name: 'A', templateId: '7' },
        { name: 'B', templateId: '8' },
        { name: 'C', templateId: '9' },
      ])
      .subscribe((list) => (plans = list));
    vi.advanceTimersByTime(5000);
    vi.useRealTimers();
    vi.restoreAllMocks();
    expect(plans.map(({ name }) => name)).toEqual(['A', 'B', 'C']);
  });

  it.each<[string, PlanProduct, string | undefined]>([
    [
      'a weekly plan',
      {
        paymentSchema: 'PRP',
        productPrice: [
          { ...price(1, 4, 'WEEK'), priceType: 'recurrent' },
          { priceType: 'discount', monthPeriod: 2 },
        ],
      },
      'plans.discount.week.many 8',
    ],
    [
      'a weekly plan without a discount',
      { paymentSchema: 'PRP', productPrice: [{ ...price(1, 4, 'WEEK'), priceType: 'recurrent' }] },
      undefined,
    ],
    ['a plan without prices', { paymentSchema: 'PRP' }, undefined],
    [
      'a postpaid plan',
      {
        paymentSchema: 'POP',
        productPrice: [
          { ...price(1, 4, 'WEEK'), priceType: 'recurrent' },
          { priceType: 'discount', monthPeriod: 2 },
        ],
      },
      undefined,
    ],
  ])('names the weeks that cost less on %s', (_which, plan, text) => {
    expect(mapper.getWeeklyDiscountInfo([plan])).toEqual([text ? { ...plan, recurrentText: text } : plan]);
  });
});
