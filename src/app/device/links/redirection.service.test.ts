import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { provideTranslateService } from '@ngx-translate/core';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { AnalyticsService } from '../analytics/analytics.service';
import { APP } from '../plugins/app';
import { FEATURE_TARGETS } from './feature-targets';
import { NavigatorService } from './navigator.service';
import { RedirectionService } from './redirection.service';

const WEB = 'https://my.tarnello.example';

/** What each link opens: the page below the main area, "#" its tab, "+" what the page opens, "!" what else happens. */
const links: [string, string][] = [
  // Links that contain one of six signs.
  ['/bonus/details?code=X%2523Y/z', 'bonuses/details +bonus-description=X#Y'],
  ['/bonus/details', 'bonuses/details +bonus-description='],
  ['/services/A/B', 'addons/details +service-description=A'],
  ['/services/TARNELLOTV', 'addons/tarnello-tv +service-description=TARNELLOTV'],
  ['/services/', ''],
  ['/bonus/food', 'bonuses +/bonus/=food'],
  ['/story?id=17=x', 'home !story 17'],
  ['/story', ''],
  ['/top-up/pa?status=ok', '!migration-top-up status=ok'],
  ['/refill?amount=50&msisdn=0671234567', 'home !top-up 50 0671234567'],
  ['/top-up', 'home !top-up null undefined'],
  // Exact paths.
  ['/widgets/', 'widgets-onboarding'],
  ['/auth', ''],
  ['/home', 'home'],
  ['/report', 'email'],
  ['/invoice', 'email'],
  ['/offers', 'offers'],
  ['/my-tariff', 'products'],
  ['/my-tariff/services-details?ABC/x', 'products #products.tabs.plan +tariff-services-details=ABC'],
  ['/change-tariff', 'plans'],
  ['/tariff-details?P1', 'plans +tariff-details=P1'],
  ['/my-services', 'products #products.tabs.add-ons'],
  ['/expenses', 'products #products.tabs.expenses'],
  ['/all-services', 'addons'],
  ['/services-details?ABC/x', 'addons +services-details=ABC'],
  ['/entertainments', 'addons?data=CONTENT'],
  ['/roaming', 'addons?data=ROAMING'],
  ['/allowances', 'products #products.tabs.allowances'],
  ['/allowances-ukr', 'products?data=home #products.tabs.allowances'],
  ['/allowances-abr', 'products?data=abroad #products.tabs.allowances'],
  ['/allowances-roam', 'products?data=roaming #products.tabs.allowances'],
  ['/bonus', 'bonuses'],
  ['/bonus-details?G7', 'bonuses +bonus-details=G7'],
  ['/bonus-history', 'bonuses/history'],
  ['/promocodes', 'bonuses/promocode'],
  ['/bonus-partner', 'bonuses/partners'],
  ['/settings', 'settings'],
  ['/pa', 'personal-account'],
  ['/end-sessions', 'end-sessions'],
  ['/diia-registration', '!diia-return '],
  ['/ma', 'home !MobAppMA'],
  ['/chat', 'home +chat= !assistant'],
  ['/nubo', 'home !assistant'],
  ['/profile', 'profile?phone=671234567&accountNumber=12'],
  ['/auto-payment', '!auto-payment '],
  ['/buy-number', 'home !buy-number '],
  ['/constructor', 'home'],
  [`${WEB}/services-details?ABC.ua/x`, 'addons +services-details=ABC.ua'],
];

describe('RedirectionService', () => {
  const stored = new Map<string, unknown>();
  const logEvent = vi.fn();
  const tokens = { isParentTokenExist: true };
  const router = { url: '/primary/main/z-ez' };
  const session = { isPOP: false, accountNumber: '12', getSession: () => '671234567' };
  let openedBy: (event: { url: string }) => void;
  let page: string;
  let happened: string[];

  function create(): RedirectionService {
    const open = (url: string, options?: { queryParams?: Record<string, string> }) => {
      const query = new URLSearchParams(options?.queryParams).toString();
      page = url.replace('/primary/main/', '') + (query && `?${query}`);
      return Promise.resolve(true);
    };
    const feature = (name: string) => async (value: string) => happened.push(`!${name} ${value}`);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: NavController, useValue: { navigateRoot: open, navigateForward: open } },
        { provide: Router, useValue: router },
        { provide: TokenService, useValue: tokens },
        { provide: SessionService, useValue: session },
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: CatalogService, useValue: { settings: () => ({}), links: () => ({}) } },
        {
          provide: APP,
          useValue: { addListener: async (_: string, listener: typeof openedBy) => (openedBy = listener) },
        },
        {
          provide: FEATURE_TARGETS,
          useValue: Object.fromEntries(
            ['auto-payment', 'buy-number', 'diia-return', 'migration-top-up'].map((name) => [
              name,
              feature(name),
            ]),
          ),
        },
        {
          provide: StorageService,
          useValue: {
            get: (key: string) => stored.get(key) ?? null,
            set: (key: string, value: unknown) => stored.set(key, value),
            remove: (key: string) => stored.delete(key),
          },
        },
      ],
    });
    const shared = TestBed.inject(SharedService);
    shared.getProductsTabData().subscribe((data) => data && happened.push(`#${data.tab}`));
    shared.getRedirectUrlData().subscribe((data) => data && happened.push(`+${data.name}=${data.value}`));
    shared.getStoryFromPush().subscribe((id) => id && happened.push(`!story ${id}`));
    shared.nuboRedirection$.subscribe(() => happened.push('!assistant'));
    TestBed.inject(RefillService)
      .getTopUpState()
      .subscribe(({ cost, contact }) => happened.push(`!top-up ${cost} ${contact?.phoneNumber}`));
    TestBed.inject(NavigatorService).homeAction$.subscribe(
      (action) => action && happened.push(`!${action.type}`),
    );
    return TestBed.inject(RedirectionService);
  }

  /** What was opened, in the words of the table above. */
  async function opened(): Promise<string> {
    await vi.runAllTimersAsync();
    const order = ['#', '+', '!'];
    happened.sort((one, other) => order.indexOf(one[0]) - order.indexOf(other[0]));
    return [page, ...happened].filter(Boolean).join(' ');
  }

  beforeEach(() => {
    vi.useFakeTimers();
    stored.clear();
    logEvent.mockClear();
    page = '';
    happened = [];
    tokens.isParentTokenExist = true;
    router.url = '/primary/main/z-ez';
    session.isPOP = false;
  });

  afterEach(() => vi.useRealTimers());

  it.each(links)('opens for %s: %s', async (link, target) => {
    create().checkRedirectUrl(link);
    expect(await opened()).toBe(target);
    expect(stored.size).toBe(0);
  });

  it.each(links.filter(([link]) => link !== '/auth'))(
    'lets %s wait for the sign-in',
    async (link, target) => {
      tokens.isParentTokenExist = false;
      router.url = '/primary/auth/sign-in';
      const redirection = create();
      redirection.checkRedirectUrl(link);
      expect(await opened()).toBe('');
      tokens.isParentTokenExist = true;
      redirection.checkRedirectUrl();
      expect(await opened()).toBe(target);
      page = '';
      happened = [];
      redirection.checkRedirectUrl();
      expect(await opened()).toBe('');
    },
  );

  it('opens the other add-on of the link for a postpaid number', async () => {
    session.isPOP = true;
    create().checkRedirectUrl('/services/A/B');
    expect(await opened()).toBe('addons/details +service-description=B');
  });

  it('stays on a page that is shown already', async () => {
    router.url = '/primary/main/plans';
    create().checkRedirectUrl('/change-tariff');
    expect(await opened()).toBe('');
  });

  it.each([
    ['/x?ok/website/u1', ['ok', 'website', 'u1']],
    ['/x?website/u1', ['', 'website', 'u1']],
  ])('knows by %s that the web site opened the app', (link, params) => {
    create().checkRedirectUrl(link);
    const seen = vi.fn();
    TestBed.inject(SharedService).getWebsiteRedirection().subscribe(seen);
    expect(seen).toHaveBeenCalledWith({ url: link, baseUrl: '/x', params });
    expect(logEvent.mock.lastCall?.[1]).toMatchObject({ source: 'website', link: '/x' });
  });

  it('keeps the answer of the identity provider to who asked for it', async () => {
    const redirection = create();
    const answer = vi.fn();
    redirection.identityAnswer$.subscribe(answer);
    redirection.startListener();
    redirection.isExpectedRedirect = true;
    openedBy({ url: `${WEB}/bankid?state=S&code=C` });
    expect(answer).toHaveBeenCalledExactlyOnceWith({ code: 'C', state: 'S' });
    expect(await opened()).toBe('');

    redirection.isExpectedRedirect = false;
    openedBy({ url: `${WEB}/bankid?state=S&code=C` });
    expect(await opened()).toBe('home');
    expect(JSON.stringify(logEvent.mock.calls)).not.toMatch(/=[SC]/);
  });
});
