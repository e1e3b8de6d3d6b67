/*
 * Drives the panel for adding a number through its rendered DOM, with stubbed account and device
 * services and a fake clock. The create helper builds the component for a given list of numbers,
 * lets chosen calls fail, and returns small helpers that type, tap and move the clock. A step that
 * succeeds appears only after a delay, so a test must let that time pass before it looks for the
 * next field. The spies live as long as the suite: their calls are forgotten before each test, and
 * create sets the answers that a test may have changed.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Observable, of, throwError } from 'rxjs';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { SessionService } from '../../../core/session/session.service';
import { TokenService } from '../../../core/session/token.service';
import { CatalogService } from '../../../core/settings/catalog.service';
import { provideKeysAsWords } from '../../../core/settings/testing/keys-as-words';
import { DbService } from '../../../core/storage/db.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { CameraService } from '../../../device/camera/camera.service';
import { KeyboardService } from '../../../device/keyboard.service';
import { SmsRetrieverService } from '../../../device/sms-retriever.service';
import { WidgetsService } from '../../../device/widgets/widgets.service';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { AddAccountComponent } from './add-account.component';

const OWNER = '671112233';
const NEW = '671112266';
const refused = () => throwError(() => ({ status: 500 }));

describe('AddAccountComponent', () => {
  const toaster = vi.fn();
  const changeNumberMA = vi.fn();
  // Successful answers by default. They are functions, so each call gets its own observable.
  const answers: Record<'code' | 'add' | 'name' | 'photo', () => Observable<unknown>> = {
    code: () => of({ id: 1 }),
    add: () => of({ id: OWNER }),
    name: () => of({ id: OWNER }),
    photo: () => of('data:'),
  };
  // The new number's data is fixed and does not follow what is typed, so tests that check the name
  // or the switch have to enter NEW.
  const relatedParty = {
    newPhoneData: { id: `380${NEW}`, role: 'MA' },
    getPhoneOtp: vi.fn(() => answers.code()),
    setPhoneData: vi.fn((..._order: unknown[]) => answers.add()),
    setPhoneName: vi.fn((..._entry: unknown[]) => answers.name()),
  };

  function create(list: readonly RelatedPartyEntry[] = [], failing: Partial<typeof answers> = {}) {
    const calls = { ...answers, ...failing };
    // Clearing the mocks forgets their calls but not their implementations, so a refusal set by
    // one test would last into the next if it were not replaced here.
    relatedParty.getPhoneOtp.mockImplementation(calls.code);
    relatedParty.setPhoneData.mockImplementation(calls.add);
    // The list arrives synchronously, so the component knows it before the first tap.
    const relatedParty$ = { ...relatedParty, getParentData: () => of({ id: OWNER, relatedParty: list }) };
    TestBed.configureTestingModule({
      providers: [
        provideKeysAsWords(),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        {
          provide: CameraService,
          useValue: { loadingPictureProcess: () => of(false), handleCamera: calls.photo },
        },
        { provide: CatalogService, useValue: { links: () => ({}), settings: () => ({}) } },
        { provide: DbService, useValue: { insert: () => of(null) } },
        {
          provide: KeyboardService,
          useValue: { close: () => of(undefined), keyboardHeight$: new BehaviorSubject(0) },
        },
        { provide: RelatedPartyService, useValue: relatedParty$ },
        { provide: SmsRetrieverService, useValue: { init: () => of([]) } },
        { provide: ToasterService, useValue: { init: toaster, destroy: () => {} } },
        { provide: TokenService, useValue: { removeToken: vi.fn() } },
        { provide: WidgetsService, useValue: { changeNumberMA } },
      ],
    });
    const fixture = TestBed.createComponent(AddAccountComponent);
    fixture.detectChanges();
    const flow: HTMLElement = fixture.nativeElement;
    // Rendering comes after the timers, because the steps change inside them. Without a time, only
    // timers that are already due run.
    const pass = (time = 0) => {
      vi.advanceTimersByTime(time);
      fixture.detectChanges();
    };
    const tap = (selector: string) => {
      flow.querySelector<HTMLElement>(selector)!.click();
      pass();
    };
    // Setting the value from code fires no event, so the input event is sent by hand.
    const type = (text: string) => {
      const field = flow.querySelector('input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      pass();
    };
    const enterNumber = (number = NEW) => {
      type(number);
      tap('rk-button[rk-primary] button');
    };
    return { fixture, flow, pass, tap, type, enterNumber };
  }

  beforeEach(() => {
    localStorage.clear();
    vi.clearAllMocks();
    vi.useFakeTimers();
  });
  afterEach(() => vi.useRealTimers());

  // The owner and the listed number are stored with 380 in front and typed without it, yet count
  // as the same number. Twenty entries already fill the account. In the last row the id equals the
  // typed digits exactly, which marks the number in use, and that one may be added.
  it.each([
    ['the owner', [{ id: `380${OWNER}`, text: 'Me' }], OWNER, 'multi-account.number-exist'],
    ['a listed number', [{ id: `380${NEW}`, role: 'MA' as const }], NEW, 'multi-account.number-exist'],
    ['the 21st', Array.from({ length: 20 }, () => ({ id: '' })), NEW, 'multi-account.error'],
    ['an active number that is not listed', [{ id: NEW }], NEW, undefined],
  ])('knows without asking whether %s can be added', (_which, list, number, error) => {
    create(list).enterNumber(number);
    expect(toaster.mock.lastCall?.[0].content).toBe(error);
    // A refused number costs no SMS: no request with an error, exactly one without.
    expect(relatedParty.getPhoneOtp).toHaveBeenCalledTimes(error ? 0 : 1);
  });

  it('goes from the number to the switch, and tells the widgets', () => {
    const { fixture, flow, pass, tap, type, enterNumber } = create();
    const switched = vi.fn();
    TestBed.inject(SessionService).changeSessionTrigger$.subscribe(switched);
    enterNumber();
    // Lets the two seconds pass for which the spinner stays after the code was requested.
    pass(2000);
    type('1234');
    // The fourth digit sends the code without a tap. The unused kind of proof goes along as false.
    expect(relatedParty.setPhoneData).toHaveBeenCalledExactlyOnceWith('add', {
      phone: NEW,
      otp: '1234',
      puk: false,
      type: 'otp',
    });
    pass(2000);
    type('Мама');
    tap('rk-button[rk-primary] button');
    expect(relatedParty.setPhoneName).toHaveBeenCalledWith({ id: `380${NEW}`, role: 'MA', text: 'Мама' });
    // The first of these buttons is the camera, whose stub answers at once with a picture.
    tap('app-action-buttons button');
    expect(flow.querySelector('app-action-card')).not.toBeNull();
    tap('#submit-button button');
    expect(switched).toHaveBeenCalledWith({ id: `380${NEW}`, role: 'MA' });
    // The widgets are told on destruction, so the panel has to be gone before this can be checked.
    fixture.destroy();
    expect(changeNumberMA).toHaveBeenCalledOnce();
  });

  // No time has to pass here: the delay holds back values but lets errors through at once, so the
  // number field is already back. The field shows the digits with spaces, hence the replacement
  // before comparing.
  it('keeps the number when no code could be sent', () => {
    const { flow, enterNumber } = create([], { code: refused });
    enterNumber();
    expect(flow.querySelector('input')?.value.replace(/\D/g, '')).toBe(NEW);
  });

  it('lets another code be typed after a wrong one, and asks for a new one for the same number', () => {
    const { fixture, flow, pass, tap, type, enterNumber } = create([], { add: refused });
    enterNumber();
    pass(2000);
    type('0000');
    // After this wait the primary button asks for a new code. The refusal itself had brought the
    // code step back at once.
    pass(30_000);
    expect(flow.textContent).toContain('profile.enter-otp');
    tap('rk-button[rk-primary] button');
    expect(relatedParty.getPhoneOtp.mock.calls).toEqual([[NEW], [NEW]]);
    fixture.destroy();
    // No code was accepted, so nothing has changed that the widgets would have to know.
    expect(changeNumberMA).not.toHaveBeenCalled();
  });

  it('offers the photo again when it could not be stored', () => {
    const { flow, pass, tap, type, enterNumber } = create([], { photo: refused });
    enterNumber();
    pass(2000);
    type('1234');
    pass(2000);
    type('Мама');
    tap('rk-button[rk-primary] button');
    tap('app-action-buttons button');
    // The failed photo is the only thing that went wrong, so there is exactly one message. The
    // buttons are still there, and the last of them skips the photo.
    expect(toaster).toHaveBeenCalledOnce();
    tap('app-action-buttons button:last-child');
    expect(flow.querySelector('app-action-card')).not.toBeNull();
  });

  it('goes back to the numbers from its first step', () => {
    const { tap } = create();
    const modules = TestBed.inject(ModuleInjectorService);
    const opened = vi.fn();
    // Subscribed before the tap, so that the one value sent by it is seen.
    modules.openNavPanel$.subscribe(opened);
    tap('rk-sheet-header > button');
    expect(opened).toHaveBeenCalledExactlyOnceWith('numbers');
  });
});
