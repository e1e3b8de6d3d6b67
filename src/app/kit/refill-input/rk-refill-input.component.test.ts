/*
 * Drives the refill field through a small host screen that stores each reported amount and hands
 * it back formatted. Typing and pasting are imitated with DOM events, and the tests wait for the
 * fixture to settle so that the formatted value has come back. They then compare two things: the
 * digits told to the screen and the text and caret left in the field.
 */
import { Component, computed, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkRefillInputComponent } from './rk-refill-input.component';

/** Writes the amount back with a blank between the thousands, as the money screens do. */
@Component({
  imports: [RkRefillInputComponent],
  template: `<rk-refill-input
    aria-label="Сума"
    [value]="shown()"
    (valueChange)="told.push($event); amount.set($event)"
  />`,
})
class MoneyScreenComponent {
  readonly amount = signal('');
  readonly told: string[] = [];
  /**
   * A blank goes wherever the digits left to the end number a multiple of three, except at the
   * start: '1000' becomes '1 000', but '100' stays as it is.
   */
  protected readonly shown = computed(() => this.amount().replace(/(?=(\d{3})+$)(?!^)/g, ' '));
}

describe('RkRefillInputComponent', () => {
  async function draw() {
    const fixture = TestBed.createComponent(MoneyScreenComponent);
    document.body.append(fixture.nativeElement);
    await fixture.whenStable();
    const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
    return {
      field,
      told: fixture.componentInstance.told,
      // Gives the whole text of the field after the keystroke, not just the new character; the
      // caret stands at its end unless told otherwise.
      type: async (text: string, caret = text.length) => {
        field.value = text;
        field.setSelectionRange(caret, caret);
        field.dispatchEvent(new InputEvent('input', { bubbles: true }));
        await fixture.whenStable();
      },
      paste: async (text: string) => {
        // A plain event with a clipboardData object is enough, as the field calls nothing on it
        // but getData.
        field.dispatchEvent(
          Object.assign(new Event('paste', { bubbles: true, cancelable: true }), {
            clipboardData: { getData: () => text },
          }),
        );
        await fixture.whenStable();
      },
    };
  }

  // A leading zero empties the whole amount, so '0050' is told as '' and not as 50.
  it.each([
    ['0', '', ''],
    ['100', '100', '100'],
    ['1000', '1000', '1 000'],
    ['12a', '12', '12'],
    ['0050', '', ''],
  ])('takes "%s" as "%s" and shows "%s"', async (typed, amount, shown) => {
    const { field, told, type } = await draw();
    await type(typed);
    expect(told).toEqual([amount]);
    expect(field.value).toBe(shown);
  });

  it('keeps the caret behind the digit that was typed', async () => {
    const { field, type } = await draw();
    // Without the focus the field leaves the caret alone, and the positions below would prove
    // nothing.
    field.focus();
    await type('1000');
    await type('12 000', 2);
    expect([field.value, field.selectionStart]).toEqual(['12 000', 2]);
    // The blank was deleted but the amount is still 12000, so the screen has nothing new to
    // format. The field has to put the blank back itself.
    await type('12000', 2);
    expect([field.value, field.selectionStart]).toEqual(['12 000', 2]);
  });

  it('takes nobody who types kopecks for a hundred times the amount', async () => {
    const { field, type } = await draw();
    // The dot after '50' announces two kopecks. The next 5 and 0 are dropped one by one, and the
    // field reads '50' after each.
    for (const key of '50.50') await type(field.value + key);
    expect(field.value).toBe('50');
    await type('505');
    expect(field.value).toBe('505');
    // The dot announces kopecks again, but leaving the field forgets them, so the 0 typed next
    // makes 505 into 5050.
    await type('505.');
    field.dispatchEvent(new Event('blur'));
    await type('5050');
    expect(field.value).toBe('5 050');
  });

  // A separator with three digits behind it divides thousands, so '1,234' is 1234, while ',5' in
  // '1 234,5' is cut off. Eight digits are cut to the six that fit.
  it.each([
    ['+ 10 000 грн', '10000'],
    ['100.50', '100'],
    ['1 234,5 грн', '1234'],
    ['1,234', '1234'],
    ['12345678', '123456'],
  ])('keeps the whole hryvnias of a pasted "%s"', async (text, amount) => {
    const { told, paste } = await draw();
    await paste(text);
    expect(told).toEqual([amount]);
  });

  it('takes no pasted digits beyond its length', async () => {
    const { told, type, paste } = await draw();
    // Shown as '12 345', the amount fills six characters with its blank, which leaves room for
    // none of the pasted digits.
    await type('12345');
    await paste('67');
    expect(told.at(-1)).toBe('12345');
  });
});
