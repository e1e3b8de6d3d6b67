/*
 * Runs WidgetsService against maps and a list in place of the phone, and checks what it writes,
 * removes and tells the widgets. The stubs are shared by the tests: beforeEach empties the
 * collections and restores the token stubs, and a test then changes a stub to set its scene.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { MwAuthService } from '../../core/middleware/mw-auth.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { LanguageService } from '../appearance/language.service';
import { PREFERENCES } from '../plugins/preferences';
import { WIDGETS } from '../plugins/widgets';
import { WidgetsService } from './widgets.service';

const TOKEN = { access_token: 'A', refresh_token: 'R', expires_in: 5, refresh_token_expires_in: 9 };

describe('WidgetsService', () => {
  const preferences = new Map<string, string>();
  const stored = new Map<string, unknown>();
  // The events in the order in which the widgets were told.
  const told: string[] = [];
  const tokens = { isWidgetTokenExpired: true, getWidgetToken: () => TOKEN, removeWidgetToken: () => {} };
  const auth = { getWidgetTokenRequest: () => of<unknown>(TOKEN) };
  const session = {
    current: '671234567',
    // Reads `current` at each call, so a test can switch the number after the service was created.
    getSession: () => session.current,
    getParentSession: () => '671234567',
  };

  function create(): WidgetsService {
    TestBed.configureTestingModule({
      providers: [
        {
          provide: PREFERENCES,
          useValue: {
            // An async function runs synchronously up to its first await. The map is therefore
            // filled when the call returns, and the tests need not wait.
            set: async ({ key, value }: { key: string; value: string }) => preferences.set(key, value),
            remove: async ({ key }: { key: string }) => preferences.delete(key),
          },
        },
        {
          provide: WIDGETS,
          useValue: { onUpdateWidget: async ({ value }: { value: string }) => told.push(value) },
        },
        { provide: MwAuthService, useValue: auth },
        { provide: TokenService, useValue: tokens },
        { provide: SessionService, useValue: session },
        { provide: LanguageService, useValue: { getLanguage: () => 'uk' } },
        provideMemoryStorage(stored),
      ],
    });
    return TestBed.inject(WidgetsService);
  }

  beforeEach(() => {
    preferences.clear();
    stored.clear();
    told.length = 0;
    tokens.isWidgetTokenExpired = true;
    auth.getWidgetTokenRequest = () => of(TOKEN);
  });

  afterEach(() => vi.useRealTimers());

  it('signs the widgets in once, follows a switch of the number, and signs them out', () => {
    const widgets = create();
    widgets.login().subscribe();
    // The second login now takes the branch of the token that is still valid. The first one left
    // its mark in the storage, so nothing is written again and 'login' is told once.
    tokens.isWidgetTokenExpired = false;
    widgets.login().subscribe();
    session.current = '672222222';
    widgets.setCurrentRegion('home');
    widgets.changeNumberMA();
    // The region is stored under 380 and the active number, 672222222, while parentSession stays
    // with 671234567.
    expect(Object.fromEntries(preferences)).toEqual({
      'widget.rkAccessToken': 'A',
      'widget.rkRefreshToken': 'R',
      'widget.rkAccessTokenTTL': '5',
      'widget.rkRefreshTokenTTL': '9',
      'widget.parentSession': '671234567',
      'widget.language': 'uk',
      'widget.region.380672222222': 'home',
    });
    widgets.logout();
    // Signing out removes the five keys of the login data; the language and the region stay.
    expect([...preferences.keys()]).toEqual(['widget.language', 'widget.region.380672222222']);
    expect(told).toEqual(['login', 'counters_changed_region', 'change_number_ma', 'logout']);
  });

  it('signs the widgets out when they get no token', () => {
    const failure = vi.fn();
    // The request fails at once, so both the error and the sign-out can be checked without
    // waiting.
    auth.getWidgetTokenRequest = () => throwError(() => ({ status: 1001 }));
    create().login().subscribe({ error: failure });
    expect(failure).toHaveBeenCalledExactlyOnceWith({ status: 1001 });
    expect(told).toEqual(['logout']);
  });

  it('gives them a balance for ten minutes', () => {
    // With the clock held at 12:00, validFor must be exactly 12:10.
    vi.useFakeTimers({ now: new Date(2026, 0, 5, 12) });
    create().updateBalance(125.5, '380671234567');
    const balance = JSON.parse(preferences.get('widget.balance.380671234567') ?? '');
    expect(balance).toEqual({ value: '125.5', validFor: new Date(2026, 0, 5, 12, 10).getTime() });
  });

  it('tells them of the language only when it was changed', () => {
    const widgets = create();
    widgets.setLanguage();
    // Without the argument the language is written, but no event goes out.
    expect([preferences.get('widget.language'), told]).toEqual(['uk', []]);
    widgets.setLanguage(true);
    expect(told).toEqual(['locale_changed']);
  });
});
