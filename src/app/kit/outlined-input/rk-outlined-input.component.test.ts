import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RkOutlinedInputComponent } from './rk-outlined-input.component';

const OUTPUTS = [
  'valueChange',
  'triggerValidity',
  'triggerClear',
  'triggerSuffix',
  'triggerSubmit',
  'triggerFocus',
  'triggerBlur',
] as const;

describe('RkOutlinedInputComponent', () => {
  async function draw(inputs: Record<string, unknown> = {}) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(RkOutlinedInputComponent);
    const told: unknown[][] = [];
    for (const name of OUTPUTS) {
      fixture.componentInstance[name].subscribe((value?: unknown) =>
        told.push([name, value].slice(0, value === undefined ? 1 : 2)),
      );
    }
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    document.body.append(fixture.nativeElement);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    const field = element.querySelector('input')!;
    return {
      fixture,
      element,
      field,
      told,
      type: async (text: string, key?: string) => {
        field.value = text;
        const typed = key ? { inputType: 'insertText', data: key } : {};
        field.dispatchEvent(new InputEvent('input', { bubbles: true, ...typed }));
        await fixture.whenStable();
      },
      paste: async (text: string) => {
        const event = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), {
          clipboardData: { getData: () => text },
        });
        field.dispatchEvent(event);
        await fixture.whenStable();
        return event.defaultPrevented;
      },
      tapAction: async () => {
        element.querySelector<HTMLElement>('rk-icon-button button')!.click();
        await fixture.whenStable();
      },
      action: () => element.querySelector('rk-icon-button button')?.ariaLabel?.split('.').pop(),
    };
  }

  const phone = { type: 'tel', mask: '00 000 00 00' };

  it('reports bare digits and shows them grouped', async () => {
    const { field, told, type } = await draw(phone);
    await type('67123');
    expect(field.value).toBe('67 123');
    expect(told).toEqual([
      ['valueChange', '67123'],
      ['triggerValidity', true],
    ]);
  });

  it('takes back what was typed when the screen says so, without telling of it', async () => {
    const { fixture, field, told, type } = await draw({ ...phone, value: '67' });
    const input = fixture.componentInstance;
    input.valueChange.subscribe(() => input.write('67'));
    await type('671');
    expect(field.value).toBe('67');
    await type('671');
    expect(field.value).toBe('67');
    expect(told.filter(([name]) => name === 'valueChange')).toHaveLength(2);
  });

  it('reports what the mask writes when asked to', async () => {
    const { told, type } = await draw({ ...phone, dropSpecialCharacters: false });
    await type('67123');
    expect(told[0]).toEqual(['valueChange', '67 123']);
  });

  it.each([
    ['a copied number with its country code', '+380 (67) 123-45-67', '671234567', '67 123 45 67'],
    ['a number with a zero in front', '067 123 45 67', '671234567', '67 123 45 67'],
    ['the start of a number', '67 12', '6712', '67 12'],
  ])('takes %s', async (_what, text, value, shown) => {
    const { field, told, paste } = await draw(phone);
    expect(await paste(text)).toBe(true);
    expect(field.value).toBe(shown);
    expect(told.filter(([name]) => name === 'valueChange')).toEqual([['valueChange', value]]);
  });

  it.each(['+48 501 234 567', '+49 1511 2345678'])(
    'makes no number of this country out of the copied %s',
    async (foreign) => {
      const { field, paste, type } = await draw(phone);
      await paste(foreign);
      expect(field.value).toBe('');
      await type(foreign);
      expect(field.value).toBe('');
    },
  );

  it('takes a number that the browser fills in with its country code, and tells of it once', async () => {
    const { told, type } = await draw(phone);
    await type('+380671234567');
    expect(told.filter(([name]) => name === 'valueChange')).toEqual([['valueChange', '671234567']]);
  });

  it('keeps its first digit when somebody types one too many', async () => {
    const { field, type } = await draw({ type: 'tel', mask: '0000 0000 0000' });
    await type('1234 5678 90123', '3');
    expect(field.value).toBe('1234 5678 9012');
  });

  it('leaves nine digits of a pasted number without a mask, and other texts alone', async () => {
    const plain = await draw({ type: 'tel' });
    await plain.paste('380 67 123 45 67');
    expect(plain.field.value).toBe('671234567');
    TestBed.resetTestingModule();
    const text = await draw({ type: 'text' });
    expect(await text.paste('380 67 123 45 67')).toBe(false);
  });

  it('counts one character as too short, and none as fine', async () => {
    const { told, type } = await draw();
    await type('a');
    await type('');
    expect(told.filter(([name]) => name === 'triggerValidity')).toEqual([
      ['triggerValidity', false],
      ['triggerValidity', true],
    ]);
  });

  it('offers to clear a text, then its own action again', async () => {
    const { fixture, field, told, type, tapAction, action } = await draw({
      suffix: 'camera',
      error: 'wrong',
    });
    expect(action()).toBe('camera');
    await tapAction();
    expect(told).toEqual([['triggerSuffix', 'camera']]);
    await type('12');
    expect(action()).toBe('close_outlined');
    told.length = 0;
    await tapAction();
    expect(told.map(([name]) => name)).toEqual(['triggerClear', 'triggerFocus']);
    expect([field.value, action(), document.activeElement]).toEqual(['', 'camera', field]);
    expect(fixture.nativeElement.textContent).not.toContain('wrong');
  });

  it('keeps the action of an empty field for a text that the screen sets', async () => {
    const { told, action } = await draw({ suffix: 'search', value: 'abc' });
    expect(action()).toBe('search');
    expect(told).toEqual([]);
  });

  it('shows no action in an empty field that can only be cleared', async () => {
    const { action } = await draw();
    expect(action()).toBeUndefined();
  });

  it('ties the error to the field', async () => {
    const { field, element } = await draw({ error: 'Wrong <b>code</b>', hint: 'a hint' });
    expect(element.querySelector(`#${field.getAttribute('aria-describedby')}`)?.textContent).toContain(
      'Wrong code',
    );
    expect(element.textContent).not.toContain('a hint');
    expect(field.getAttribute('aria-invalid')).toBe('true');
  });

  it('takes the focus when the page has arrived', () => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(RkOutlinedInputComponent);
    document.body.append(fixture.nativeElement);
    fixture.componentRef.setInput('isFocused', true);
    fixture.detectChanges();
    const field = fixture.nativeElement.querySelector('input');
    vi.advanceTimersByTime(499);
    expect(document.activeElement).not.toBe(field);
    vi.advanceTimersByTime(1);
    expect(document.activeElement).toBe(field);
    vi.useRealTimers();
  });
});
