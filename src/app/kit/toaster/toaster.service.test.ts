/*
 * Drives the toaster service through init, destroy and clicks, and reads the outcome back from the
 * real document. The clock is faked in each test, so time passes only when a test advances it. All
 * tests share one document, and destroy leaves notices that were given more than the usual 8000
 * ms, so these have to run out inside their own test.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DrawerService } from '../drawer/drawer.service';
import { RkToasterComponent } from './rk-toaster.component';
import { ToasterType } from './toaster-options';
import { ToasterService } from './toaster.service';

@Component({
  selector: 'app-terms',
  imports: [RkToasterComponent],
  template: `<rk-toaster content="Terms" />`,
})
class TermsComponent {}

describe('ToasterService', () => {
  const texts = () =>
    Array.from(document.querySelectorAll('rk-toaster'), (toaster) => toaster.textContent.trim());
  let service: ToasterService;

  beforeEach(() => {
    // Has to come before the first notice, whose interval and starting time are taken from the
    // clock in place at that moment.
    vi.useFakeTimers();
    service = TestBed.inject(ToasterService);
  });

  afterEach(() => {
    service.destroy();
    vi.useRealTimers();
  });

  it('gives each toaster its full time, however the one before it ended', () => {
    service.init({ content: 'first' });
    vi.advanceTimersByTime(1000);
    service.init({ content: 'second' });
    expect(texts()).toEqual(['second']);
    vi.advanceTimersByTime(2000);
    document.querySelector<HTMLElement>('rk-toaster .content')!.click();
    expect(texts()).toEqual([]);
    // A duration of 0 falls back to 8000 ms. The times of the first two would have run out 5000
    // and 6000 ms from here, within the wait below, and must not touch this one.
    service.init({ content: 'third', duration: 0 });
    service.init(null);
    vi.advanceTimersByTime(7999);
    expect(texts()).toEqual(['third']);
    vi.advanceTimersByTime(1);
    expect(texts()).toEqual([]);
  });

  it('stays as long as asked, whatever else is said meanwhile', () => {
    service.init({ content: 'money', duration: 15000 });
    service.init({ content: 'copied' });
    service.init({ content: 'wrong code', type: ToasterType.ERROR });
    expect(texts()).toEqual(['money', 'wrong code']);
    // Only 'wrong code' goes: 15000 is more than 8000, so 'money' counts as lasting.
    service.destroy();
    vi.advanceTimersByTime(14999);
    expect(texts()).toEqual(['money']);
    vi.advanceTimersByTime(1);
    expect(texts()).toEqual([]);
  });

  it('waits for whoever is elsewhere, and then has its whole time left', () => {
    const visibility = vi.spyOn(document, 'visibilityState', 'get');
    // Registered before the first expectation, so the real getter comes back even if the test
    // fails.
    onTestFinished(() => visibility.mockRestore());
    service.init({ content: 'your order is done' });
    vi.advanceTimersByTime(3000);
    visibility.mockReturnValue('hidden');
    // The 120 looks in this minute take nothing off: 8000 - 3000 leaves 5000, which ten visible
    // looks then use up.
    vi.advanceTimersByTime(60_000);
    visibility.mockReturnValue('visible');
    vi.advanceTimersByTime(4999);
    expect(texts()).toEqual(['your order is done']);
    vi.advanceTimersByTime(1);
    expect(texts()).toEqual([]);
  });

  it('takes an old failure away when a new try starts, but not with the tap that has brought it', () => {
    const field = document.body.appendChild(document.createElement('input'));
    service.init({ content: 'sent', duration: 15000 });
    service.init({ content: 'wrong code', type: ToasterType.ERROR });
    field.click();
    expect(texts()).toEqual(['sent', 'wrong code']);
    // The first tap came 0 ms after the failure, within its 700 ms of reading time; from here on
    // only the kind of target decides.
    vi.advanceTimersByTime(1000);
    document.body.click();
    expect(texts()).toEqual(['sent', 'wrong code']);
    field.click();
    expect(texts()).toEqual(['sent']);
    field.remove();
    // 'sent' still has 14000 ms left, and the destroy after the test would not close it.
    vi.advanceTimersByTime(15000);
  });

  it('is not what a tap on a plain notice closes, nor is the drawer around that', () => {
    // The service has already been injected from the test module, which cannot be configured any
    // more without a reset.
    TestBed.resetTestingModule().configureTestingModule({ providers: [provideTranslateService()] });
    const drawers = TestBed.inject(DrawerService);
    drawers.init(TermsComponent);
    document.querySelector<HTMLElement>('rk-toaster')!.click();
    expect(texts()).toEqual(['Terms']);
    drawers.dismiss();
  });

  it('shows markup without anything that could run code, and announces errors', () => {
    service.init({ type: ToasterType.ERROR, content: '<b>No</b> money<img src="x" onerror="steal()">' });
    const toaster = document.querySelector('rk-toaster')!;
    expect(toaster.querySelector('b')?.textContent).toBe('No');
    expect(toaster.innerHTML).not.toContain('onerror');
    expect(toaster.getAttribute('role')).toBe('alert');
  });
});
