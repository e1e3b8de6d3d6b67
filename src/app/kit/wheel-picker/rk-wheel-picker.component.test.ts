/*
 * Tests the wheel picker through its elements: wheels are turned, tapped or sent keys, and the
 * choice is read from the call to a mocked `DrawerRef`. Fake timers decide how long a wheel has
 * rested, and a replaced `scrollTo` moves it at once. The tests share the helpers that `draw`
 * returns.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DrawerDismissEvent } from '../drawer/drawer-options';
import { DrawerRef } from '../drawer/drawer-ref';
import { PickerColumn, RkWheelPickerComponent } from './rk-wheel-picker.component';

/**
 * Has to match the component's row height: `turn` scrolls to option 2 by setting 80 px.
 */
const ROW = 40;
const month: PickerColumn = {
  name: 'month',
  options: ['Січень', 'Лютий', 'Березень'].map((text) => ({ text })),
};
const year: PickerColumn = { name: 'year', options: ['2026', '2027'].map((text) => ({ text })) };

describe('RkWheelPickerComponent', () => {
  const dismiss = vi.fn();

  beforeEach(() => {
    vi.useFakeTimers();
    dismiss.mockClear();
    // jsdom knows no scrolling
    Element.prototype.scrollTo = function (this: Element, options?: ScrollToOptions | number) {
      this.scrollTop = typeof options === 'object' ? (options.top ?? 0) : 0;
      // Takes the place of the event that a browser sends after scrolling.
      this.dispatchEvent(new Event('scroll'));
    };
  });
  afterEach(() => vi.useRealTimers());

  function draw(...columns: PickerColumn[]) {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: DrawerRef, useValue: { dismiss } }],
    });
    const fixture = TestBed.createComponent(RkWheelPickerComponent);
    fixture.componentRef.setInput('columns', columns);
    fixture.componentRef.setInput('buttonConfirmText', 'Готово');
    // The component's `afterNextRender` callback runs in here, so the wheels stand at their first
    // positions when `draw` returns.
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const wheel = (name: string) => element.querySelector<HTMLElement>(`#column__wheel_${name}`)!;
    return {
      wheel,
      turn: (name: string, option: number) => wheel(name).scrollTo({ top: option * ROW }),
      press: (name: string, key: string) => wheel(name).dispatchEvent(new KeyboardEvent('keydown', { key })),
      tap: (name: string, option: number) =>
        wheel(name).querySelectorAll<HTMLElement>('.option')[option].click(),
      confirm: () => {
        element.querySelector<HTMLElement>('.confirm')!.click();
        // The mock closes nothing, so a test can confirm several times; the last call is the
        // current answer.
        const [{ event, data }] = dismiss.mock.lastCall!;
        expect(event).toBe(DrawerDismissEvent.CLOSE_DISMISS);
        return Object.values<{ option?: { text: string } }>(data).map(({ option }) => option?.text);
      },
    };
  }

  it('starts with the given options and hands them back', () => {
    const picker = draw({ ...month, selectedOptionIndex: 2 }, year);
    expect(picker.wheel('month').scrollTop).toBe(2 * ROW);
    expect(picker.confirm()).toEqual(['Березень', '2026']);
  });

  // The second turn comes after 200 ms and starts the wait anew. At 249 ms the old choice still
  // holds, and one more millisecond makes it 250.
  it('counts only the option on which a wheel has rested', () => {
    const picker = draw(month);
    picker.turn('month', 1);
    vi.advanceTimersByTime(200);
    picker.turn('month', 2);
    vi.advanceTimersByTime(249);
    expect(picker.confirm()).toEqual(['Січень']);
    vi.advanceTimersByTime(1);
    expect(picker.confirm()).toEqual(['Березень']);
  });

  // Index -1 finds no option, hence undefined, until the first one has rested for 250 ms.
  it('has no choice at first when the screen does not know it', () => {
    const picker = draw({ ...month, selectedOptionIndex: -1 });
    expect(picker.confirm()).toEqual([undefined]);
    vi.advanceTimersByTime(250);
    expect(picker.confirm()).toEqual(['Січень']);
  });

  it('is turned by taps and keys', () => {
    const picker = draw(month);
    picker.tap('month', 2);
    vi.advanceTimersByTime(250);
    expect(picker.confirm()).toEqual(['Березень']);
    picker.press('month', 'ArrowUp');
    vi.advanceTimersByTime(250);
    expect(picker.confirm()).toEqual(['Лютий']);
    picker.press('month', 'End');
    // From the last option, 2, the key asks for 3, which is cut back to 2.
    picker.press('month', 'ArrowDown');
    vi.advanceTimersByTime(250);
    expect(picker.confirm()).toEqual(['Березень']);
  });
});
