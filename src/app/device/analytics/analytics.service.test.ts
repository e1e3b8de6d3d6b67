import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { BRIDGE } from '../plugins/bridge';
import { MOBILE_ANALYTICS } from '../plugins/mobile-analytics';
import { AnalyticsService, SentEvent } from './analytics.service';

describe('AnalyticsService', () => {
  const logEvent = vi.fn((_event: { name: string; params: object }) => Promise.resolve());
  let sent: SentEvent[];

  function create(isSettingOn = false): AnalyticsService {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: BRIDGE, useValue: { isPluginAvailable: () => true } },
        { provide: MOBILE_ANALYTICS, useValue: { logEvent } },
        { provide: CatalogService, useValue: { isFeatureAvailable: () => isSettingOn } },
        { provide: SessionService, useValue: { getSession: () => '671234567' } },
      ],
    });
    const analytics = TestBed.inject(AnalyticsService);
    sent = [];
    analytics.event$.subscribe((event) => sent.push(event));
    return analytics;
  }

  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    ['R_main_extra account_swipe', 'R_main_extra_account_swipe'],
    ["a b-c'd/e.f\u00a0g🇺🇦h", 'a_b_c_d_e_f_g_h'],
    ['x'.repeat(55), 'x'.repeat(40)],
  ])('sends %s as %s', (name, key) => {
    create().logEvent(name);
    expect(sent.map((event) => event.key)).toEqual([key]);
  });

  it('takes a quick second tap for the same one, unless it is told that it is not', () => {
    const analytics = create();
    analytics.logEvent('home');
    vi.advanceTimersByTime(150);
    analytics.logEvent('home');
    analytics.logEvent('home', {}, true);
    analytics.logEvent('other');
    analytics.logEvent('home');
    vi.advanceTimersByTime(200);
    analytics.logEvent('home');
    expect(sent.map((event) => event.key)).toEqual(['home', 'home', 'other', 'home', 'home']);
  });

  it('sends empty values as such, and the page in place of a "route" of the caller', () => {
    create().logEvent('offer', { count: 0, title: 'Gift', route: 'mine' });
    expect(logEvent.mock.lastCall?.[0].params).toEqual({ count: 'emptyProperty', title: 'Gift', route: '' });
  });

  it('gives the id of the subscriber only when the operator asks for it', async () => {
    expect(await firstValueFrom(create(false).getUuid())).toBe('');
    TestBed.resetTestingModule();
    // The first 30 digits of the SHA3-256 of the number, without a salt in this build.
    expect(await firstValueFrom(create(true).getUuid())).toBe('2fa8de528fee215979d66579e20b52');
  });
});
