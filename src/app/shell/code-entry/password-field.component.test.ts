import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { KeyboardService } from '../../device/keyboard.service';
import { NetworkService } from '../../device/network.service';
import { SmsRetrieverService } from '../../device/sms-retriever.service';
import { CodeType, EnteredCode, PasswordFieldComponent } from './password-field.component';
import { injectSmsCode } from './sms-code';

@Component({
  imports: [PasswordFieldComponent],
  template: `
    @if (isShown()) {
      <app-password-field
        [type]="type()"
        [smsTime]="smsTime()"
        [retrievedSms]="sms.digits()"
        [clearValue]="isCleared()"
        [showFloatBtn]="hasButton()"
        [isInputFocused]="isFocused()"
        (submitForm)="submitted.push($event)"
        (resendOtp)="sms.listen()"
      />
    }
  `,
})
class CodePage {
  readonly type = signal<CodeType>('otp');
  readonly smsTime = signal<number | undefined>(30_000);
  readonly isCleared = signal(false);
  readonly isFocused = signal(false);
  readonly isShown = signal(true);
  readonly hasButton = signal(true);
  readonly submitted: EnteredCode[] = [];
  readonly sms = injectSmsCode();
}

describe('PasswordFieldComponent', () => {
  let fixture: ComponentFixture<CodePage>;
  let page: CodePage;
  let messages: Subject<string[]>[];

  const field = () => fixture.nativeElement.querySelector('input') as HTMLInputElement;
  const boxes = () => [...fixture.nativeElement.querySelectorAll('.box')].map((box) => box.textContent);
  const button = () => fixture.nativeElement.querySelector('button') as HTMLButtonElement;
  const values = () => page.submitted.map(({ value }) => value);
  const pass = (time: number) => {
    vi.advanceTimersByTime(time);
    TestBed.tick();
  };
  /** Types as a phone's keyboard does: the text is in the field before a script can stop it. */
  const type = (text: string) => {
    for (const character of text) {
      field().value = character === '<' ? field().value.slice(0, -1) : field().value + character;
      field().dispatchEvent(new InputEvent('input'));
    }
    TestBed.tick();
  };
  const paste = (text: string) => {
    const event = new Event('paste', { cancelable: true });
    Object.assign(event, { clipboardData: { getData: () => text } });
    field().dispatchEvent(event);
    TestBed.tick();
  };
  const receive = (text: string) => {
    messages.at(-1)!.next(text.split(''));
    TestBed.tick();
    pass(500);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    messages = [];
    const init = () =>
      new Observable<string[]>((subscriber) => {
        const message = new Subject<string[]>();
        messages.push(message);
        return message.subscribe(subscriber);
      });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SmsRetrieverService, useValue: { init } },
        { provide: KeyboardService, useValue: { keyboardHeight$: new BehaviorSubject(0) } },
      ],
    });
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en', { otp: { 'receive-sms': 'Resend{{value}}' } });
    translate.use('en');
    fixture = TestBed.createComponent(CodePage);
    page = fixture.componentInstance;
    TestBed.tick();
  });
  afterEach(() => vi.useRealTimers());

  it('hands over what is typed as soon as it is complete, and again after a correction', () => {
    type('12a3');
    expect(values()).toEqual([]);
    type('45');
    expect(page.submitted).toEqual([{ value: '1234', type: 'otp' }]);
    type('<5');
    expect(values()).toEqual(['1234', '1235']);
  });

  it('empties the boxes also when the code is refused before they are drawn', () => {
    field().value = '1234';
    field().dispatchEvent(new InputEvent('input'));
    page.isCleared.set(true);
    TestBed.tick();
    expect([field().value, ...boxes()]).toEqual(['', '', '', '', '']);
  });

  it('begins another code for whoever taps a wrong one and types', () => {
    type('1234');
    field().click();
    type('5678');
    expect(values()).toEqual(['1234', '5678']);
    field().click();
    type('<9');
    expect(values().at(-1)).toBe('5679');
  });

  it.each([
    ['12-34', ['1234']],
    [' 12 ', []],
  ])('takes "%s" from the clipboard', (text, submitted) => {
    paste(text);
    expect(values()).toEqual(submitted);
    expect(boxes().join('')).toBe(text.replace(/\D/g, ''));
  });

  it('lets a pasted code take the place of a wrong one', () => {
    type('1234');
    paste('5678');
    expect(values()).toEqual(['1234', '5678']);
  });

  it('shows half a PUK in boxes of two', () => {
    page.type.set('puk');
    TestBed.tick();
    type('1234567');
    expect(boxes()).toEqual(['12', '34', '56', '7']);
    expect(button().disabled).toBe(true);
    type('8');
    expect(page.submitted).toEqual([{ value: '12345678', type: 'puk' }]);
    button().click();
    expect(page.submitted).toHaveLength(2);
  });

  it.each([
    ['otp', '5678', '5678', ['5678']],
    ['otp', '567890', '5678', []],
    ['otp', '', '1', []],
    ['puk', '5678', '1', []],
  ] as const)(
    'fills a field for the %s from an SMS with the digits "%s"',
    (kind, digits, shown, submitted) => {
      page.type.set(kind);
      TestBed.tick();
      type('1');
      receive(digits);
      expect(boxes().join('')).toBe(shown);
      expect(values()).toEqual(submitted);
    },
  );

  it('offers another SMS when the time is over, and reads that one too', () => {
    expect(button().textContent).toBe('Resend: 00:30');
    pass(29_000);
    expect(button().textContent).toBe('Resend: 00:01');
    expect(button().disabled).toBe(true);
    pass(1000);
    expect(button().textContent).toBe('Resend');
    type('12');
    button().click();
    TestBed.tick();
    expect(button().textContent).toBe('Resend: 00:30');
    expect(boxes().join('')).toBe('');
    receive('5678');
    expect(values()).toEqual(['5678']);
  });

  it('hands an SMS over once, also when it is drawn anew or for another number', () => {
    const drawAnew = () => {
      page.isShown.set(false);
      TestBed.tick();
      page.isShown.set(true);
      TestBed.tick();
      pass(500);
    };
    receive('5678');
    drawAnew();
    expect(values()).toEqual(['5678']);

    page.sms.listen();
    page.isShown.set(false);
    TestBed.tick();
    receive('1234');
    page.sms.listen();
    drawAnew();
    expect(values()).toEqual(['5678']);
  });

  it('offers another SMS after a while where it was drawn without a connection, too', () => {
    TestBed.inject(NetworkService).isNetworkConnected$.next(false);
    page.isShown.set(false);
    TestBed.tick();
    page.isShown.set(true);
    TestBed.tick();
    pass(30_000);
    expect(button().disabled).toBe(false);
  });

  it('takes the focus, but not from the page to which somebody has gone on', () => {
    for (const isLeft of [true, false]) {
      page.isFocused.set(false);
      TestBed.tick();
      page.isFocused.set(true);
      TestBed.tick();
      if (isLeft) void TestBed.inject(Router).navigateByUrl('/');
      pass(500);
      expect(document.activeElement === field()).toBe(!isLeft);
    }
  });

  it('knows how long the subscriber was away in another app', () => {
    vi.setSystemTime(Date.now() + 60_000);
    pass(1000);
    expect(button().disabled).toBe(false);
  });

  it('is emptied by its page, and works without a button', () => {
    page.hasButton.set(false);
    type('12');
    page.isCleared.set(true);
    TestBed.tick();
    expect(boxes().join('')).toBe('');
    expect(button()).toBeNull();
    type('1234');
    expect(values()).toEqual(['1234']);
  });
});
