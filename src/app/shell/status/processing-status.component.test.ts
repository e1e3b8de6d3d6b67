/*
 * Runs the waiting texts against a fake clock and reads which one stands in the description after
 * each stretch of time. `open` sets the inputs, renders once and hands back functions that move
 * the clock, read the text and begin again. The clock runs on between calls, so the seconds add
 * up.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ProcessingStatusComponent } from './processing-status.component';

describe('ProcessingStatusComponent', () => {
  beforeEach(() => {
    // Comes before the component is created, whose timers start in ngOnInit and would otherwise
    // run in real time.
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });
  afterEach(() => vi.useRealTimers());

  function open(inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(ProcessingStatusComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const text = () => {
      fixture.detectChanges();
      return fixture.nativeElement.querySelector('.description')?.textContent;
    };
    const after = (seconds: number) => {
      vi.advanceTimersByTime(seconds * 1000);
      return text();
    };
    return { after, text, again: () => fixture.componentInstance.initInterval() };
  }

  it('gives each text the same time, keeps the last one, and can begin again', () => {
    const { after, again, text } = open({
      descriptionArray: ['a', 'b', 'c', 'd'],
      descriptionPeriodTime: 120,
    });
    // Four texts in 120 seconds get 30 each, so the changes come at 30, 60 and 90.
    expect([text(), after(29), after(1), after(30), after(30), after(600)]).toEqual([
      'a',
      'a',
      'b',
      'c',
      'd',
      'd',
    ]);
    again();
    expect([text(), after(30)]).toEqual(['a', 'b']);
  });

  it('follows times of its own, and lets a single text stand', () => {
    const { after } = open({ descriptionArray: ['a', 'b', 'c'], descriptionTimes: [10, 30, 90] });
    // The times count from the start: 9 still gives a, 10 gives b, 29 still b, 30 gives c. The 90
    // has no effect, as three texts change only twice.
    expect([after(9), after(1), after(19), after(1), after(600)]).toEqual(['a', 'b', 'b', 'c', 'c']);
    expect(open({ descriptionArray: ['only'] }).after(600)).toBe('only');
  });
});
