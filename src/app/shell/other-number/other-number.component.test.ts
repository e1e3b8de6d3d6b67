/*
 * Tests the number form by firing the events of its input field and reading back the error, the
 * button and the contacts sent. Phone book and drawer are stubs backed by subjects, so each test
 * decides when access is granted and when a contact is chosen. All of these are made afresh before
 * each test, except the drawer mock, whose calls are cleared.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { By } from '@angular/platform-browser';
import { TopUpContact } from '../../core/account/refill.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { RkOutlinedInputComponent } from '../../kit/outlined-input/rk-outlined-input.component';
import { PhonebookService } from '../phone-book/phonebook.service';
import { OtherNumberComponent } from './other-number.component';

describe('OtherNumberComponent', () => {
  let fixture: ComponentFixture<OtherNumberComponent>;
  let sent: TopUpContact[];
  let access: Subject<boolean>;
  let chosen: Subject<unknown>;
  // Reads `chosen` only when called, so this one mock returns the subject of the current test.
  const init = vi.fn(() => chosen);

  const field = () => fixture.debugElement.query(By.directive(RkOutlinedInputComponent));
  // Calls the handler in the template directly, past the mask of the field; the tick then brings
  // the bindings up to date.
  const type = (digits: string) => {
    field().triggerEventHandler('valueChange', digits);
    TestBed.tick();
  };
  const next = () => fixture.nativeElement.querySelector('rk-button[rk-primary] button') as HTMLButtonElement;
  const error = () => field().componentInstance.error();
  const openPhonebook = () => field().triggerEventHandler('triggerSuffix', 'calls_contacts');

  beforeEach(() => {
    init.mockClear();
    sent = [];
    access = new Subject();
    chosen = new Subject();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: DrawerService, useValue: { init } },
        {
          provide: PhonebookService,
          useValue: {
            requestAccess: () => access,
            // For these tests, 67 is the only operator code that is accepted.
            checkOperators: (digits: string) => digits.startsWith('67'),
          },
        },
      ],
    });
    fixture = TestBed.createComponent(OtherNumberComponent);
    fixture.componentInstance.sendContact.subscribe((contact) => sent.push(contact));
    TestBed.tick();
  });

  // The columns are the digits, whether the field was left, the error and whether the button is
  // enabled. No translations are loaded, so the error is the bare key. Five digits are faulted
  // only once the field is left, nine digits with a wrong operator at once, and an empty field not
  // at all.
  it.each([
    ['671234567', false, '', true],
    ['111234567', false, 'errors.operator', false],
    ['67123', false, '', false],
    ['67123', true, 'errors.incorrect', false],
    ['', true, '', false],
  ])('judges the digits "%s" (field left: %s)', (digits, hasLeft, message, isValid) => {
    type(digits);
    if (hasLeft) field().triggerEventHandler('triggerBlur');
    TestBed.tick();
    expect(error()).toBe(message);
    expect(next().disabled).toBe(!isValid);
  });

  it('hands over no number that was cleared', () => {
    type('671234567');
    field().triggerEventHandler('triggerClear');
    TestBed.tick();
    expect(next().disabled).toBe(true);
    expect(field().componentInstance.value()).toBe('');
  });

  // The second tap comes while access is still pending and is ignored, so the drawer opens once.
  // The picked number is sent with its name; after its last digit changes from 7 to 8, the name is
  // undefined.
  it('takes a contact once for two taps, and gives its name to no other number', () => {
    openPhonebook();
    openPhonebook();
    access.next(true);
    access.complete();
    expect(init).toHaveBeenCalledTimes(1);
    chosen.next({ event: 0, data: { displayName: 'Mom', phoneNumber: '0671234567' } });
    chosen.complete();
    TestBed.tick();
    next().click();
    type('671234568');
    next().click();
    expect(sent).toEqual([
      { phoneNumber: '0671234567', displayName: 'Mom' },
      { phoneNumber: '0671234568', displayName: undefined },
    ]);
  });
});
