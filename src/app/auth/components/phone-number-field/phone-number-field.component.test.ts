/*
 * Checks which typed numbers the field hands over, and what it does to a copied number on Android.
 * Text goes in through the real input, and the result is read from the component's output after a
 * click on the button. The clipboard is a stub over one variable, which a test fills before the
 * focus and reads afterwards.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BRIDGE } from '../../../device/plugins/bridge';
import { CLIPBOARD } from '../../../device/plugins/clipboard';
import { PhoneNumberFieldComponent } from './phone-number-field.component';

describe('PhoneNumberFieldComponent', () => {
  let fixture: ComponentFixture<PhoneNumberFieldComponent>;
  let copied: string;
  const submitted: string[] = [];

  const find = <T extends Element>(selector: string) =>
    (fixture.nativeElement as HTMLElement).querySelector<T>(selector)!;

  function type(text: string): void {
    const field = find<HTMLInputElement>('input');
    field.value = text;
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
    fixture.detectChanges();
  }

  // Empties the list first, so undefined means that this very click handed over nothing.
  function submit(): string | undefined {
    submitted.length = 0;
    find<HTMLElement>('#submit-sign-in button').click();
    return submitted[0];
  }

  beforeEach(() => {
    const clipboard = {
      read: async () => ({ type: 'text/plain', value: copied }),
      write: async ({ string = '' }) => void (copied = string),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: BRIDGE, useValue: { platform: 'android' } },
        { provide: CLIPBOARD, useValue: clipboard },
      ],
    });
    fixture = TestBed.createComponent(PhoneNumberFieldComponent);
    fixture.componentInstance.formHandle.subscribe((number) => submitted.push(number));
    fixture.detectChanges();
  });

  // Country code and leading zero are dropped, so three spellings give the same nine digits. A
  // lone 1 is no error yet, because a valid code may begin with it, whereas 12 already is. The
  // text 38 is taken for the country code and leaves nothing.
  it.each([
    ['501112233', '501112233', false],
    ['0501112233', '501112233', false],
    ['+380 (50) 111-22-33', '501112233', false],
    ['50111223', undefined, false],
    ['1', undefined, false],
    ['38', undefined, false],
    ['12', undefined, true],
    ['121112233', undefined, true],
    ['', undefined, false],
  ])('takes "%s" as %s', (text, number, isWrongCode) => {
    type(text);
    expect(submit()).toBe(number);
    expect(fixture.nativeElement.textContent.includes('errors.operator')).toBe(isWrongCode);
  });

  // The same wrong code 12 is accepted when set from outside and refused after typing.
  it('trusts a number from elsewhere until it is edited', () => {
    fixture.componentRef.setInput('value', '121112233');
    fixture.detectChanges();
    expect(submit()).toBe('121112233');
    type('121112234');
    expect(submit()).toBeUndefined();
  });

  it.each([
    ['+380 (50) 111-22-33', '501112233'],
    ['50111223', '50111223'],
    ['Pay 501112233 to account 26001234567890', 'Pay 501112233 to account 26001234567890'],
  ])('leaves of the copied "%s" only what fits, when it is a number', async (text, expected) => {
    copied = text;
    find('input').dispatchEvent(new FocusEvent('focus'));
    // Reading and writing the clipboard are asynchronous; a timer runs only after their promises
    // have settled.
    await new Promise((resolve) => setTimeout(resolve));
    expect(copied).toBe(expected);
  });
});
