import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { BonusProgrammeService } from '../../../bonuses/services/bonus-programme.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { VibrationService } from '../../../device/vibration.service';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { LottieLoader } from '../../../kit/lottie/lottie-loader.service';
import { BonusActivateComponent } from './bonus-activate.component';

describe('joining the bonus programme', () => {
  const explain = vi.fn();
  const dismiss = vi.fn();
  let orders: Subject<void>[];
  let fixture: ComponentFixture<BonusActivateComponent>;

  const tap = (selector: string) => {
    fixture.nativeElement.querySelector(selector).click();
    fixture.detectChanges();
  };
  const after = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    fixture.detectChanges();
  };
  const heading = () => fixture.nativeElement.querySelector('h2').textContent;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    orders = [];
    const activateBonusesProgram = () => {
      const order = new Subject<void>();
      orders.push(order);
      return order;
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        { provide: BonusProgrammeService, useValue: { activateBonusesProgram } },
        { provide: DrawerRef, useValue: { dismiss } },
        { provide: ErrorToasterService, useValue: { explain } },
        { provide: LottieLoader, useValue: { load: async () => undefined } },
        { provide: VibrationService, useValue: { vibrate: () => {} } },
        { provide: WordingService, useValue: { getWording: (key: string) => ({ name: key, link: key }) } },
      ],
    });
    fixture = TestBed.createComponent(BonusActivateComponent);
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  it('orders once however often the box is tapped, and goes on when the order is accepted', () => {
    tap('.box');
    tap('.box');
    after(500);
    tap('.box');
    expect(orders).toHaveLength(1);
    expect(heading()).toBe('HereBonuses');
    tap('rk-button button');
    expect(dismiss).not.toHaveBeenCalled();

    orders[0].next();
    fixture.detectChanges();
    tap('rk-button button');
    expect(dismiss).toHaveBeenCalledExactlyOnceWith({ event: 0, data: true });
  });

  it.each([100, 900])(
    'after a refusal that comes in %i ms the closed box is back, with the reason',
    (delay) => {
      tap('.box');
      after(delay);
      orders[0].error({ status: 500 });
      after(1000);
      expect(heading()).toBe('DescBonusProgram');
      expect(explain).toHaveBeenCalledOnce();

      tap('.box');
      after(500);
      expect(orders).toHaveLength(2);
      expect(heading()).toBe('HereBonuses');
    },
  );
});
