import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { AllowanceBucket, CounterCategoryGroup } from '../../../core/tables/counters';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { HomePresentationService } from '../../services/home-presentation.service';
import { CountersDetailsComponent } from './counters-details.component';

function counter(amount: number | string, more: Partial<CounterCategoryGroup> = {}): CounterCategoryGroup {
  const units = { INTERNET: 'GB', MINUTE: 'MINUTE' }[more.categoryType ?? 'INTERNET'] ?? 'SMS/MMS';
  return {
    bucketType: 'PLAN',
    categoryType: 'INTERNET',
    remainingValue: { amount, units },
    maximumAmount: 10,
    displayMaximum: true,
    percentage: 5,
    items: [],
    ...more,
  };
}

const megabytes = (amount: number) => ({ amount, units: 'MB' });
const minutes = (amount: number, end?: string) =>
  counter(amount, {
    categoryType: 'MINUTE',
    maximumAmount: 100,
    items: end ? ([{ validFor: { endDateTime: end } }] as AllowanceBucket[]) : [],
  });

describe('CountersDetailsComponent', () => {
  const open = vi.fn();

  const create = (counters: CounterCategoryGroup[], isSortingAvailable = false) => {
    const fixture = TestBed.createComponent(CountersDetailsComponent);
    fixture.componentRef.setInput('zoneCounters', { zone: 'home', zoneIcon: 'home', counters });
    fixture.componentRef.setInput('isSortingAvailable', isSortingAvailable);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const text = (selector: string) =>
      [...element.querySelectorAll(selector)].map((found) => found.textContent?.replace(/\s+/g, ' ').trim());
    return { element, text };
  };

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2026-04-10T12:00:00') });
    open.mockClear();
    const texts = {
      allowances: {
        counters: {
          of: 'of ',
          unlimited: 'Unlim',
          'spoken-unlimited': 'Unlimited',
          'for-bonuses': 'for bonuses',
          units: { gb: 'GB', mb: 'MB', minute: 'min', 'sms/mms': 'SMS' },
        },
      },
      ama: { 'expire-date': 'until ' },
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService({ lang: 'en' }),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: HomePresentationService, useValue: { handleNavigateForward: open } },
      ],
    });
    TestBed.inject(TranslateService).setTranslation('en', texts);
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['less than a gigabyte', counter(0.5), '512 MB', 'of 10 GB', 5],
    ['nearly nothing', counter(0.0005), '0 MB', 'of 10 GB', 5],
    ['half a megabyte', counter(0.5, { remainingValue: megabytes(0.5) }), '0.5 MB', 'of 10 MB', 5],
    ['a long figure, not rounded', counter(12.345, { maximumAmount: 20 }), '12.345 GB', 'of 20 GB', 5],
    ['data without a limit', counter('Unlimited'), 'Unlimited', 'Unlim', 100],
    ['so much data that it counts as without limit', counter(100_000), 'Unlimited', 'Unlim', 100],
    ['data whose size is not told', counter(3, { displayMaximum: undefined }), '3 GB', '', 100],
    ['more than the package held', minutes(150), '150 min', '', 100],
    ['what was paid for with bonuses', counter(12, { bucketType: 'COMO' }), '12 GB', 'for bonuses', 100],
  ])('shows %s', (_, shown, left, note, percentage) => {
    const { element, text } = create([shown, minutes(1)]);
    expect([text('.left')[0], text('.note')[0]]).toEqual([left, note]);
    expect(element.querySelector('rk-progress-bar div')?.getAttribute('style')).toContain(
      `translateX(${percentage - 100}%)`,
    );
  });

  it('says once until when the allowances last, or for each where they end on different days', () => {
    const [soon, later, never] = ['2026-04-19T10:00', '2026-05-02T10:00', '2999-01-01'];
    expect(create([minutes(1, soon), minutes(2, soon)]).text('.end')).toEqual(['until 19.04']);
    expect(create([minutes(1, soon), minutes(2, later), minutes(3, never)]).text('.end')).toEqual([
      'until 19.04',
      'until 02.05',
    ]);
  });

  it('a tap opens the allowances at that counter, but not while zones are sorted', () => {
    const shared = TestBed.inject(SharedService);
    const tabs: unknown[] = [];
    shared.getProductsTabData().subscribe((data) => tabs.push(data));
    create([counter(1)], true)
      .element.querySelector('button')
      ?.click();
    expect(open).not.toHaveBeenCalled();
    create([counter(1)])
      .element.querySelector('button')
      ?.click();
    expect(open).toHaveBeenCalledOnce();
    expect(tabs.at(-1)).toEqual({
      tab: 'products.tabs.allowances',
      zone: 'home',
      categoryType: 'INTERNET',
    });
  });
});
