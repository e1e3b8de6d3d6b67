/*
 * Puts the directive on three radio buttons, focuses one, and sends it a synthetic keydown. The
 * focus is then read from the document. Such an event has no default action, so for Tab the result
 * is the directive's own jump to the end of the group, not the browser's step out of it.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkRadioGroupDirective } from './rk-radio-group.directive';

@Component({
  imports: [RkRadioGroupDirective],
  template: `
    <div rkRadioGroup>
      @for (option of [1, 2, 3]; track option) {
        <button role="radio" aria-checked="false">{{ option }}</button>
      }
    </div>
  `,
})
class TestPage {}

it.each([
  ['ArrowDown', '1', '2'],
  ['ArrowDown', '3', '1'],
  ['ArrowUp', '1', '3'],
  ['Tab', '1', '3'],
  ['Shift+Tab', '2', '1'],
  ['Enter', '2', '2'],
])('%s leads who goes by keys from option %s to %s', (keys, from, to) => {
  const fixture = TestBed.createComponent(TestPage);
  fixture.detectChanges();
  const page: HTMLElement = fixture.nativeElement;
  // Elements outside the document cannot take the focus.
  document.body.append(page);
  const option = [...page.querySelectorAll('button')].find(({ textContent }) => textContent === from);
  option?.focus();
  // Reversing puts the key first: 'Shift+Tab' gives key 'Tab' and modifier 'Shift', while 'Enter'
  // leaves the modifier undefined and shiftKey false.
  const [key = '', modifier] = keys.split('+').reverse();
  option?.dispatchEvent(new KeyboardEvent('keydown', { key, shiftKey: !!modifier, bubbles: true }));
  expect(document.activeElement?.textContent).toBe(to);
});
