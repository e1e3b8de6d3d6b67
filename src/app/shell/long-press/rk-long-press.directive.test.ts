/*
 * Plays sequences of presses and pauses against the directive on a host paragraph, under fake
 * timers. In both tables a number lets that many milliseconds pass and a string is sent as an
 * event. The first table counts how often the output fires, the second how many clicks still reach
 * the body after a press.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkLongPressDirective } from './rk-long-press.directive';

@Component({
  selector: 'app-host',
  imports: [RkLongPressDirective],
  template: '<p rkLongPress [longPressDisabled]="isDisabled()" (longPressTrigger)="held()"></p>',
})
class HostComponent {
  readonly isDisabled = signal(false);
  readonly held = vi.fn();
}

describe('RkLongPressDirective', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  // The last column is the expected number of triggers. For the held finger, 699 ms are not
  // enough, 1 ms more makes the 700, and the next 5000 add nothing.
  it.each([
    ['a tap', false, ['touchstart', 650, 'touchend', 500], 0],
    ['a held finger, once however long', false, ['touchstart', 699, 1, 5000], 1],
    ['a held mouse that is let go elsewhere', false, ['mousedown', 300, 'mouseup', 1000], 0],
    ['a finger that scrolls', false, ['touchstart', 100, 'pointercancel', 1000], 0],
    ['two presses', false, ['mousedown', 700, 'mouseup', 'mousedown', 700], 2],
    ['another press before the end of the first', false, ['touchstart', 700, 'mousedown', 1000], 1],
    ['a press while disabled', true, ['mousedown', 5000], 0],
  ])('%s', (_, isDisabled, steps, times) => {
    const fixture = TestBed.createComponent(HostComponent);
    fixture.componentInstance.isDisabled.set(isDisabled);
    fixture.detectChanges();
    // The directive listens for `mouseup` on the window, so that step goes there; the other events
    // go to the paragraph.
    for (const step of steps) {
      if (typeof step === 'number') vi.advanceTimersByTime(step);
      else if (step === 'mouseup') window.dispatchEvent(new Event(step));
      else fixture.nativeElement.querySelector('p').dispatchEvent(new Event(step));
    }
    expect(fixture.componentInstance.held).toHaveBeenCalledTimes(times);
  });

  // The last column counts the clicks that get through. After 700 ms the first click is swallowed,
  // but a `pointerdown` ends that, so the click after it counts.
  it.each([
    ['the release of a held finger', false, [700, 'click'], 0],
    ['only that one', false, [700, 'click', 'pointerdown', 'click'], 1],
    ['no tap where a release made none', false, [700, 'pointerdown', 'click'], 1],
    ['no release of a short press', false, [300, 'click'], 1],
    ['no release where nothing is held', true, [700, 'click'], 1],
  ])('keeps from what lies under the finger %s', (_, isDisabled, steps, taps) => {
    const fixture = TestBed.createComponent(HostComponent);
    fixture.componentInstance.isDisabled.set(isDisabled);
    fixture.detectChanges();
    const tapped = vi.fn();
    document.body.addEventListener('click', tapped);
    fixture.nativeElement.querySelector('p').dispatchEvent(new Event('touchstart'));
    for (const step of steps) {
      // The click is sent to the body and not to the paragraph, as the release may land on
      // something else.
      if (typeof step === 'number') vi.advanceTimersByTime(step);
      else document.body.dispatchEvent(new MouseEvent(step, { detail: 1 }));
    }
    // Removed before the assertion, so that a failing row leaves no listener behind for the next
    // one.
    document.body.removeEventListener('click', tapped);
    expect(tapped).toHaveBeenCalledTimes(taps);
  });
});
