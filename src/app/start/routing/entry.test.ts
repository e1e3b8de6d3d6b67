/*
 * Checks where a start ends up, given what the phone and the server know about the sign-in and the
 * PIN. set() builds one such phone from flags, with the real guard, PIN gate, PIN state and splash
 * on top of faked services. pageOf() then plays the router: it asks the guard or the gate, and
 * follows the address that the faked NavController noted in "wanted". Fake timers let the gate's
 * waiting pass at once. set() has to run before pageOf(), as it configures the injector that both
 * checks use.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, firstValueFrom, of, throwError } from 'rxjs';
import { PinGateService } from '../../auth/services/pin-gate.service';
import { FirstActivityService } from '../../core/account/first-activity.service';
import { PinApiService } from '../../core/account/pin-api.service';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { SplashService } from '../../core/account/splash.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { WordingService } from '../../core/settings/wording.service';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { KeyboardService } from '../../device/keyboard.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { BiometricService } from '../../device/permissions/biometric.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { mainGuard } from './main.guard';

const signIn = Routes.auth.pages.signIn.url;
const home = Routes.main.pages.home.url;
const pinPage = Routes.biometric.pages.pinTouch.url;

/**
 * Each case names only what differs from the defaults in set(): signed in, no PIN on the server,
 * nothing learnt about it, the offer already answered and notifications already asked for. An
 * empty object is therefore a valid phone, and ends at home.
 */
interface Phone {
  hasToken?: boolean;
  /** What the server answers about the PIN; "down" means that it fails. */
  presence?: boolean | 'down';
  /**
   * Null means that this phone has never learnt whether there is a PIN, which is not the same as
   * false.
   */
  isPinUsed?: boolean | null;
  isPinEnter?: boolean;
  isOwnerShown?: boolean;
  isPinAsked?: boolean;
  isBiometricOn?: boolean;
  doesPromptSucceed?: boolean;
  isOfferAccepted?: boolean;
  isPushAsked?: boolean;
}

describe('the way from a start to the home page', () => {
  // The address last passed to navigateRoot, or undefined if there was no redirect since pageOf()
  // reset it.
  let wanted: string | undefined;

  // set() writes to the real localStorage, so a flag for the finger would otherwise leak into the
  // next case.
  beforeEach(() => {
    localStorage.clear();
    vi.useFakeTimers();
  });
  afterEach(() => vi.useRealTimers());

  function set({
    hasToken = true,
    presence = false,
    isPinUsed = null,
    isPinEnter = false,
    isOwnerShown = true,
    isPinAsked = true,
    isBiometricOn = false,
    doesPromptSucceed = true,
    isOfferAccepted = false,
    isPushAsked = true,
  }: Phone): void {
    // Stands for a prompt that either completes with a value or fails with an error.
    const answer = (isGood: boolean): Observable<unknown> =>
      isGood ? of(undefined) : throwError(() => new Error());
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: NavController, useValue: { navigateRoot: (url: string) => (wanted = url) } },
        { provide: TokenService, useValue: { isParentTokenExist: hasToken } },
        {
          provide: SessionService,
          useValue: { getParentSession: () => '671112233', isParentSession: isOwnerShown },
        },
        { provide: FirstActivityService, useValue: { send: () => of(true) } },
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        {
          provide: PushNotificationService,
          useValue: { checkPermissionsPushNotification: () => of(!isPushAsked) },
        },
        {
          provide: PinApiService,
          useValue: {
            // 'down' fails the request itself, while true and false are proper answers, so the
            // tests can tell "no PIN" from "not known".
            getPinValidation: () =>
              presence === 'down' ? throwError(() => new Error()) : of({ pinIsPresent: presence }),
          },
        },
        { provide: BiometricService, useValue: { handleBiometricIdentity: () => answer(doesPromptSucceed) } },
        { provide: DrawerService, useValue: { init: () => of({ data: isOfferAccepted }) } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
        { provide: ToasterService, useValue: { init: () => undefined } },
        { provide: KeyboardService, useValue: {} },
      ],
    });
    const pin = TestBed.inject(PinPresentationService);
    // Null skips the assignment, so that the service keeps the state it has when nothing was ever
    // stored.
    if (isPinUsed !== null) pin.isPinUsed = isPinUsed;
    pin.isPinEnter = isPinEnter;
    pin.isPinAsked = isPinAsked;
    pin.isBiometricUsed = isBiometricOn;
    // Using the finger takes both the field above and this stored key, so they are set together.
    if (isBiometricOn) localStorage.setItem('isHandlePin', 'true');
  }

  /** Follows every redirect until a page lets the subscriber stay. */
  async function pageOf(start: string): Promise<string> {
    let page = start;
    // Five rounds are the limit. If home sends to the gate and the gate sends back each time, the
    // loop runs out and the text below is returned, which equals no page and fails the test
    // instead of hanging it.
    for (let redirects = 0; redirects < 5; redirects++) {
      // Cleared in every round, so that a refusal without a redirect shows up as 'nowhere' and not
      // as the address of the round before.
      wanted = undefined;
      // Addresses under the biometric route ask the gate and home asks the guard. Any other page,
      // such as the sign-in, counts as an end.
      const isAllowed = page.startsWith(Routes.biometric.url)
        ? await enterGate()
        : page === home
          ? enterHome()
          : true;
      // Being let into the biometric route at its root counts as standing on the PIN page, so both
      // ways there compare equal.
      if (isAllowed) return page === Routes.biometric.url ? pinPage : page;
      page = wanted ?? 'nowhere';
    }
    return `a ring around ${page}`;
  }

  // Only a plain true counts as being let in. The guard gets empty snapshots, so it must decide
  // without looking at the route.
  const enterHome = (): boolean =>
    TestBed.runInInjectionContext(() =>
      mainGuard({} as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
    ) === true;

  async function enterGate(): Promise<boolean> {
    // Subscribed to first and awaited last: the clock stands still until the next line moves it,
    // so awaiting here would hang on any timer within the gate.
    const isAllowed = firstValueFrom(TestBed.inject(PinGateService).enter());
    await vi.advanceTimersByTimeAsync(2600);
    return isAllowed;
  }

  // Each row holds a title, the phone and the page where a start at home must end.
  it.each<[string, Phone, string]>([
    ['nobody is signed in', { hasToken: false }, signIn],
    ['no PIN', { isPinUsed: false }, home],
    ['first sign-in, no PIN, offer answered before', {}, home],
    ['first sign-in, the offer is declined', { isPinAsked: false }, home],
    ['first sign-in, the offer is accepted', { isPinAsked: false, isOfferAccepted: true }, pinPage],
    ['a PIN, not entered', { presence: true, isPinUsed: true }, pinPage],
    ['a PIN, entered', { presence: true, isPinUsed: true, isPinEnter: true }, home],
    ['a PIN that was set on another phone', { presence: true }, pinPage],
    ['a PIN that was removed on another phone', { presence: false, isPinUsed: true }, home],
    ['a recognised finger', { presence: true, isPinUsed: true, isBiometricOn: true }, home],
    [
      'a finger that is not recognised',
      { presence: true, isPinUsed: true, isBiometricOn: true, doesPromptSucceed: false },
      pinPage,
    ],
    ['the server cannot say, first sign-in', { presence: 'down' }, home],
    ['the server cannot say, a PIN is known', { presence: 'down', isPinUsed: true }, pinPage],
    ['another number is shown, never learnt', { isOwnerShown: false }, home],
    ['another number is shown, the PIN is gone', { isOwnerShown: false, isPinUsed: true }, home],
    ['another number is shown, a PIN', { isOwnerShown: false, presence: true }, pinPage],
    ['notifications were never asked for', { isPushAsked: false }, Routes.pushNotification.url],
  ])('%s', async (_, phone, page) => {
    set(phone);
    expect(await pageOf(home)).toBe(page);
  });

  it.each<[string, Phone, boolean]>([
    ['the page for the PIN comes in from under the splash', { presence: true, isPinUsed: true }, true],
    ['the offer of a PIN ends the splash', { isPinAsked: false }, false],
    ['a finger ends the splash', { presence: true, isPinUsed: true, isBiometricOn: true }, false],
  ])('%s, and nobody waits for its end', (_, phone, isSplash) => {
    // No time is advanced here, unlike in enterGate(), so the gate has to answer during the
    // subscribe call itself. The splash state is read only afterwards, and must arrive on
    // subscribing as well.
    set(phone);
    const answered = vi.fn();
    TestBed.inject(PinGateService).enter().subscribe(answered);
    expect(answered).toHaveBeenCalled();
    const shown = vi.fn();
    TestBed.inject(SplashService).getSplashAnimationState().subscribe(shown);
    expect(shown).toHaveBeenCalledWith(isSplash);
  });

  // Tries 3 × 3 × 2⁵ = 288 phones, all signed in, with the offer declined if it is made and
  // notifications already asked for, as those flags keep their defaults.
  it('never rings, whatever the phone and the server know', async () => {
    const flags = [true, false];
    for (const presence of [true, false, 'down'] as const)
      for (const isPinUsed of [true, false, null])
        for (const isPinEnter of flags)
          for (const isOwnerShown of flags)
            for (const isPinAsked of flags)
              for (const isBiometricOn of flags)
                for (const doesPromptSucceed of flags) {
                  // beforeEach runs once for the whole loop, so each combination clears the
                  // storage and the injector itself. Without the reset the services created for
                  // the phone before would stay in use.
                  localStorage.clear();
                  TestBed.resetTestingModule();
                  const phone = {
                    presence,
                    isPinUsed,
                    isPinEnter,
                    isOwnerShown,
                    isPinAsked,
                    isBiometricOn,
                    doesPromptSucceed,
                  };
                  set(phone);
                  // The phone is passed as the message, so a failure names the combination.
                  // 'nowhere' and a ring both fail, as neither is in the list.
                  expect([home, pinPage], JSON.stringify(phone)).toContain(await pageOf(home));
                }
  });
});
