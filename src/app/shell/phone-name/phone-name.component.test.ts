import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PhoneNameComponent } from './phone-name.component';

describe('PhoneNameComponent', () => {
  it.each([
    ['Дачний 2', 'Дачний 2', ''],
    ['Ґанок & Їжак', 'Ґанок & Їжак', ''],
    ['Мама'.repeat(8), 'Мама'.repeat(8).slice(0, 30), ''],
    ['Мама_1', undefined, 'error-add-name'],
    ['<b>', undefined, 'error-add-name'],
    ['', undefined, ''],
  ])('makes of "%s" the name "%s"', (typed, name, error) => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(PhoneNameComponent);
    fixture.componentRef.setInput('editValue', 'Тато');
    fixture.detectChanges();
    let submitted: string | undefined;
    fixture.componentInstance.handleSubmit.subscribe((text) => (submitted = text));
    const element: HTMLElement = fixture.nativeElement;
    const field = element.querySelector('input')!;
    field.value = typed;
    field.dispatchEvent(new Event('input'));
    fixture.detectChanges();
    element.querySelector<HTMLElement>('rk-button button')!.click();
    expect(submitted).toBe(name);
    submitted = undefined;
    const press = (event: string) => field.dispatchEvent(new KeyboardEvent(event, { key: 'Enter' }));
    // the key press that opened the drawer ends in it, and must not send the name
    press('keyup');
    expect(submitted).toBeUndefined();
    press('keydown');
    press('keyup');
    expect(submitted).toBe(name);
    expect(element.textContent.includes('error-add-name')).toBe(error !== '');
  });
});
