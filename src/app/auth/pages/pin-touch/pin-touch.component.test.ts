/*
 * Runs the PIN page with its real template and presentation service, while the API, navigation and
 * session around it are stubs. open() sets the operation, builds the page and returns a type()
 * helper that clicks the rendered keys. The stubs record orders and visited pages in arrays shared
 * by the whole suite, and the cases compare these with what the typed digits should cause.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { PinApiService, PinValues } from '../../../core/account/pin-api.service';
import { PinPresentationService } from '../../../core/account/pin-presentation.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogService } from '../../../core/settings/catalog.service';
import { PinOperation } from '../../../core/tables/pin';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { RedirectionService } from '../../../device/links/redirection.service';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { AuthService } from '../../services/auth.service';
import { PinOffersService } from '../../services/pin-offers.service';
import { PinTouchComponent } from './pin-touch.component';

const { ADD, DELETE, ENTER, UPDATE } = PinOperation;
const CODE_PAGE = Routes.biometric.pages.pinOtp.url;
const SETTINGS = Routes.main.pages.settings.url;
/**
 * The page takes an operation as done only when the first characteristic has a value, so this
 * answer lets it run to the end.
 */
const PIN_IS_SET = { characteristic: [{ name: 'MYTL-APP-PIN', value: 'digest' }] };

describe('PinTouchComponent', () => {
  const endOtherSessions = vi.fn(() => of(null));
  const sent: [string, string, PinValues][] = [];
  const pages: string[] = [];

  // Without a second argument the server accepts every order; a case that needs a refusal passes
  // an observable that throws.
  function open(operation: PinOperation, answer: Observable<unknown> = of(PIN_IS_SET)) {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: { snapshot: { pathFromRoot: [] } } },
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: AuthService, useValue: { handleKillAll: endOtherSessions } },
        { provide: CatalogService, useValue: { links: () => ({}), settings: () => ({}) } },
        {
          provide: NavController,
          useValue: {
            navigateBack: (url: string) => pages.push(url),
            navigateForward: (url: string) => pages.push(url),
          },
        },
        {
          provide: PinApiService,
          useValue: {
            // Every check of the PIN on entry fails here, whatever digits are typed.
            getPinValidation: () => of({ pinIsMatch: false }),
            handlePinOperation: (...order: [string, string, PinValues]) => {
              sent.push(order);
              return answer;
            },
          },
        },
        // whoever is warned of an easy PIN wants another one
        { provide: PinOffersService, useValue: { handleWarning: () => of(false) } },
        { provide: RedirectionService, useValue: {} },
        { provide: SessionService, useValue: { getParentSession: () => '671112233' } },
        { provide: ToasterService, useValue: { init: () => undefined, destroy: () => undefined } },
      ],
    });
    // The operation must be set before the component is created, as its field initializers and
    // ionViewWillEnter() already read this service.
    const pin = TestBed.inject(PinPresentationService);
    pin.isSettingInitializer = true;
    pin.isBiometricUsed = true;
    pin.pinOperation = operation;
    const fixture = TestBed.createComponent(PinTouchComponent);
    // Ionic calls this hook in the app, but TestBed does not, so it is called by hand.
    fixture.componentInstance.ionViewWillEnter();
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const type = async (pins: string) => {
      // Each group between spaces is one PIN: '2907 4815 4815' makes twelve clicks and three
      // completed PINs.
      for (const pin of pins.split(' ')) {
        for (const digit of pin) {
          [...element.querySelectorAll('button')].find((key) => key.textContent.trim() === digit)?.click();
          fixture.detectChanges();
        }
        // The page ignores keys while it is busy, so the next PIN may only start when pending
        // imports and tasks have settled.
        await vi.dynamicImportSettled();
        await fixture.whenStable();
      }
    };
    return { pin, type };
  }

  beforeEach(() => {
    localStorage.clear();
    vi.clearAllMocks();
    // Setting the length empties both arrays in place, which matters because the stubs hold on to
    // these same arrays.
    sent.length = pages.length = 0;
  });

  // The columns are the name, the operation, the typed PINs, the expected orders and the expected
  // pages. In the second case 2907 is stored, 1111 brings a warning that is declined and clears
  // only the typed digits, and then 4815 twice completes the change. In the last case 2908 fails
  // as the repetition of 2907, so the second 2908 is the first step of a new round and no page
  // opens.
  it.each<[string, PinOperation, string, [string, PinValues][], string[]]>([
    ['changes the PIN', UPDATE, '2907 4815 4815', [['replace', { pin: '2907', newPin: '4815' }]], [SETTINGS]],
    [
      'keeps the current PIN when the new one is too easy',
      UPDATE,
      '2907 1111 4815 4815',
      [['replace', { pin: '2907', newPin: '4815' }]],
      [SETTINGS],
    ],
    ['changes nothing when the repetition differs', UPDATE, '2907 4815 4816 4815', [], []],
    ['removes the PIN', DELETE, '2907', [['remove', { pin: '2907', newPin: '' }]], [SETTINGS]],
    ['asks for an SMS code before a PIN is set', ADD, '1111 2907 2907', [], [CODE_PAGE]],
    ['begins anew when the repetition differs', ADD, '2907 2908 2908', [], []],
  ])('%s', async (_what, operation, digits, orders, shown) => {
    const { pin, type } = open(operation);
    await type(digits);
    // The middle argument of an order is left out of the comparison.
    expect(sent.map(([op, , values]) => [op, values])).toEqual(orders);
    expect(pages).toEqual(shown);
    // Other sessions end once for each accepted order, and not at all when nothing was sent.
    expect(endOtherSessions).toHaveBeenCalledTimes(orders.length);
    // open() has switched biometry on; removing the PIN is the one operation that switches it off.
    expect(pin.isBiometricUsed).toBe(operation !== DELETE);
  });

  it('begins with the current PIN again when the change is refused', async () => {
    const { pin, type } = open(
      UPDATE,
      throwError(() => ({ status: 400 })),
    );
    // The first three PINs make up the refused change. The refusal drops the stored 2907, so 2908
    // is taken as the current PIN and not as another new one.
    await type('2907 4815 4815 2908 4815 4815');
    expect(sent.map(([, , { pin: current }]) => current)).toEqual(['2907', '2908']);
    expect(endOtherSessions).not.toHaveBeenCalled();
    expect(pin.isPinEnter).toBe(false);
  });

  it('lets no finger open the app after a wrong PIN', async () => {
    const { pin, type } = open(ENTER);
    await type('2908');
    // The biometric key needs isUserEnteredWithPin, so that flag has to stay false along with
    // isPinEnter.
    expect([pin.isPinEnter, pin.isUserEnteredWithPin]).toEqual([false, false]);
  });
});
