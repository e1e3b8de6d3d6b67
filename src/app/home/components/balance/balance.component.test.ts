import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { ContentTechScreenService } from '../../../core/middleware/content-tech-screen.service';
import { WordingService } from '../../../core/settings/wording.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { BalanceComponent } from './balance.component';

describe('BalanceComponent', () => {
  let fixture: ComponentFixture<BalanceComponent>;

  const create = (inputs: Record<string, unknown>) => {
    fixture = TestBed.createComponent(BalanceComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
  };
  const texts = (selector: string) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll(selector)].map((found) =>
      found.textContent?.trim(),
    );

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: WordingService, useValue: { getWording: () => ({ name: 'failed', link: 'again' }) } },
      ],
    });
  });

  const end = '2026-04-19T23:00:00+03:00';
  const noEnd: string[] = [];
  it.each([
    ['a prepaid number', { mainBalance: 20, additionalBalance: 5 }, ['balance', 'ama'], ['19.04.26']],
    ['no additional money left', { mainBalance: 20, additionalBalance: 0 }, ['balance', 'ama'], noEnd],
    ['no additional account', { mainBalance: 0 }, ['balance'], noEnd],
    ['additional money alone', { additionalBalance: 5 }, ['ama'], ['19.04.26']],
    ['a contract', { mainBalance: 20, limitBalance: 300, isPOP: true }, ['balance'], noEnd],
    [
      'a contract on its credit limit',
      { mainBalance: 20, limitBalance: 300, isPOP: true, isLimitBalance: true, additionalBalance: 5 },
      ['balance', 'limit'],
      noEnd,
    ],
    ['nothing known yet', {}, [], noEnd],
  ])('shows the money of %s', (_, inputs, titles, ends) => {
    create({ amaEndTime: end, ...inputs });
    expect(texts('h2')).toEqual(titles.map((title) => `${title}.title`));
    expect(texts('.end')).toEqual(ends.map((day) => `ama.expire-date${day}`));
    expect(fixture.nativeElement.querySelectorAll('app-balance-skeleton')).toHaveLength(
      titles.length ? 0 : 1,
    );
  });

  it.each([
    [end, '19.04.26'],
    ['2026-04-19T23:59:59+03:00', '19.04.26'],
    ['', ''],
  ])('additional money until %s ends on the day in Kyiv, wherever the phone is', (amaEndTime, day) => {
    vi.stubEnv('TZ', 'Asia/Tokyo');
    create({ additionalBalance: 5, amaEndTime });
    expect(texts('.end')).toEqual(day ? [`ama.expire-date${day}`] : []);
    vi.unstubAllEnvs();
  });

  it('counts up to the new balance two seconds long, one second after a top-up', async () => {
    vi.useFakeTimers();
    create({ mainBalance: 20 });
    TestBed.inject(SharedService).setTopUpValue(100);
    const balanceAfter = async (milliseconds: number) => {
      await vi.advanceTimersByTimeAsync(milliseconds);
      fixture.detectChanges();
      return Number(texts('#available_balance')[0]);
    };
    expect(await balanceAfter(999)).toBe(20);
    expect(Math.abs((await balanceAfter(1001)) - 70)).toBeLessThan(3);
    expect(await balanceAfter(1100)).toBe(120);
    vi.useRealTimers();
  });

  it.each([
    [
      'figures',
      (isMissing: boolean) => TestBed.inject(ContentTechScreenService).areFiguresMissing.set(isMissing),
    ],
    ['money', (isMissing: boolean) => fixture.componentRef.setInput('isMissing', isMissing)],
  ])('an error says that no %s came, and gives way to a new try', (_, set) => {
    const hasError = () => !!fixture.nativeElement.querySelector('app-content-tech-error');
    create({});
    set(true);
    fixture.detectChanges();
    expect(hasError()).toBe(true);
    set(false);
    fixture.detectChanges();
    expect(hasError()).toBe(false);
  });
});
