import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SharedService } from '../../core/bus/shared.service';
import { ProductHeaderComponent } from './product-header.component';

describe('ProductHeaderComponent', () => {
  let fixture: ComponentFixture<ProductHeaderComponent>;

  const show = (balance: number | undefined) => {
    fixture.componentRef.setInput('balance', balance);
    fixture.detectChanges();
  };
  const shown = () => fixture.nativeElement.querySelector('#product-balance')?.textContent;
  const after = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    fixture.detectChanges();
    return shown();
  };
  const topUp = (amount: number) => TestBed.inject(SharedService).setTopUpValue(amount);

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    fixture = TestBed.createComponent(ProductHeaderComponent);
  });
  afterEach(() => vi.useRealTimers());

  it('counts up to the new amount after a top-up, also when another one follows at once', () => {
    show(100);
    topUp(50);
    expect(after(1000)).toBe('100.00');
    expect(Number(after(1000))).toBeCloseTo(125, -0.5);
    expect(after(1100)).toBe('150.00');

    topUp(10);
    after(1500);
    topUp(20.5);
    expect(after(4000)).toBe('180.50');
  });

  it('a balance that was loaded meanwhile has the money already', () => {
    show(100);
    topUp(50);
    after(500);
    show(150);
    expect(after(4000)).toBe('150.00');
  });

  it('shows an empty account, but none that is not known yet', () => {
    show(undefined);
    topUp(50);
    expect(after(4000)).toBeUndefined();
    show(0);
    expect(shown()).toBe('0.00');
  });
});
