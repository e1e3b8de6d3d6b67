/*
 * Feeds links to `RedirectionService` and compares what opens with one line of text such as `plans
 * +tariff-details=P1`. `create` builds the service on stubs for session, tokens, analytics and
 * storage, while `Opening` stands in for the router and records what the navigator does. A typical
 * test sets the shared stubs, calls `create`, moves `opening.router.url` to put the user on a
 * page, follows a link and awaits `opening.tell()`. The clock is faked, because `tell` has to run
 * out the delays and timeouts between a link and its page.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationEnd } from '@angular/router';
import { Subject } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { SharedService } from '../../core/bus/shared.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideKeysAsWords } from '../../core/settings/testing/keys-as-words';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AnalyticsService } from '../analytics/analytics.service';
import { APP } from '../plugins/app';
import { RedirectionService } from './redirection.service';
import { Opening } from './testing/opening';

/**
 * With this prefix a link is parsed as a web address and cut down to its path and query; without
 * it, it counts as a path within the app.
 */
const WEB = 'https://my.tarnello.example';

/**
 * Each pair is a link and the line that `tell` gives for it; an empty line means that nothing
 * opens. In the first pair `%2523` is decoded twice, to `%23` and then to `#`, and the part from
 * the slash on is dropped, which leaves `X#Y`. A top-up without a usable amount or number reads
 * `null undefined`. Two tests run through this table, so a new pair must hold both for a link
 * followed at once and for one that waited.
 */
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
  ['/top-up?amount=-50', 'home !top-up null undefined'],
  ['/top-up?amount=50&msisdn=06712345', 'home !top-up null undefined'],
  // Campaign tags beside what the link names change nothing.
  ['/story?id=17&utm_source=push', 'home !story 17'],
  ['/services-details?ABC&utm_source=push&utm_medium=x', 'addons +services-details=ABC'],
  ['/tariff-details?utm_source=push', 'plans +tariff-details='],
  ['/refill?utm_source=push&amount=50', 'home !top-up 50 undefined'],
  // Exact paths.
  ['/widgets/', 'widgets-onboarding'],
  ['/auth', ''],
  ['/home', 'home'],
  ['/report', 'email'],
  ['/invoice', 'email'],
  ['/offers', 'offers'],
  ['/my-tariff', 'products'],
  ['/my-tariff/services-details?ABC/x', 'products #plan +tariff-services-details=ABC'],
  ['/change-tariff', 'plans'],
  ['/tariff-details?P1', 'plans +tariff-details=P1'],
  ['/my-services', 'products #add-ons'],
  ['/expenses', 'products #expenses'],
  ['/all-services', 'addons'],
  ['/services-details?ABC/x', 'addons +services-details=ABC'],
  ['/entertainments', 'addons?data=CONTENT'],
  ['/roaming', 'addons?data=ROAMING'],
  ['/allowances', 'products #allowances'],
  ['/allowances-ukr', 'products?data=home #allowances/home'],
  ['/allowances-abr', 'products?data=abroad #allowances/abroad'],
  ['/allowances-roam', 'products?data=roaming #allowances/roaming'],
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
  // Backs the storage of the service, so its size tells whether a link was kept for later.
  const stored = new Map<string, unknown>();
  const logEvent = vi.fn();
  const toaster = vi.fn();
  // The service holds this same object, so a test can change the sign-in state after `create` too.
  const tokens = { isParentTokenExist: true };
  let segment: string | null;
  const session = {
    isPOP: false,
    accountNumber: '12',
    // The same digits come back in the expected target of `/profile`.
    getSession: () => '671234567',
    getSessionSegment: () => segment,
  };
  // Emits only when a test says so. Until then a link to an add-on waits if the segment is null.
  const product$ = new Subject<void>();
  let opening: Opening;
  // Set once `startListener` has registered its listener; calling it plays the phone handing over
  // a link.
  let openedBy: (event: { url: string }) => void;

  function create(): RedirectionService {
    opening = new Opening();
    TestBed.configureTestingModule({
      providers: [
        ...opening.providers,
        provideKeysAsWords(),
        { provide: TokenService, useValue: tokens },
        { provide: SessionService, useValue: session },
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: MarketingCategoryService, useValue: { get: () => product$ } },
        { provide: ToasterService, useValue: { init: toaster } },
        { provide: CatalogService, useValue: { settings: () => ({}), links: () => ({}) } },
        {
          provide: APP,
          useValue: { addListener: async (_: string, listener: typeof openedBy) => (openedBy = listener) },
        },
        provideMemoryStorage(stored),
      ],
    });
    // Has to follow `configureTestingModule`, since it injects services, and to precede the first
    // link, so that nothing goes by unrecorded.
    opening.watch();
    return TestBed.inject(RedirectionService);
  }

  beforeEach(() => {
    // Comes before `create`, so that timers started by the services run on the fake clock.
    vi.useFakeTimers();
    stored.clear();
    logEvent.mockClear();
    tokens.isParentTokenExist = true;
    session.isPOP = false;
    segment = 'PRP';
  });

  afterEach(() => vi.useRealTimers());

  it.each(links)('opens for %s: %s', async (link, target) => {
    create().checkRedirectUrl(link);
    expect(await opening.tell()).toBe(target);
    // A signed-in user on a main page needs no waiting, so the link never passes through storage.
    expect(stored.size).toBe(0);
  });

  // `/diia-registration` is left out because it is followed even before the sign-in and so has
  // nothing to wait for.
  it.each(links.filter(([link]) => link !== '/auth' && link !== '/diia-registration'))(
    'lets %s wait for the sign-in',
    async (link, target) => {
      tokens.isParentTokenExist = false;
      const redirection = create();
      opening.router.url = '/primary/auth/sign-in';
      redirection.checkRedirectUrl(link);
      expect(await opening.tell()).toBe('');
      // A token alone is not enough. The router is still on the sign-in page, so the call returns
      // before it touches storage and the link stays kept.
      tokens.isParentTokenExist = true;
      redirection.checkRedirectUrl();
      expect(await opening.tell()).toBe('');
      opening.router.url = '/primary/main/z-ez';
      redirection.checkRedirectUrl();
      expect(await opening.tell()).toBe(target);
      // Reading the kept link also removed it, so a further call finds nothing and the page does
      // not open twice.
      redirection.checkRedirectUrl();
      expect(await opening.tell()).toBe('');
    },
  );

  // The path is compared without host and query, which is why the full web address is recognised
  // as well.
  it('lets guests come back from Diia, and keeps nothing of it', async () => {
    tokens.isParentTokenExist = false;
    create().checkRedirectUrl(`${WEB}/diia-registration`);
    expect(await opening.tell()).toBe('!diia-return ');
    expect(stored.size).toBe(0);
  });

  it('opens the other add-on of the link for a postpaid number', async () => {
    // The flag reaches `linkTarget` as `isPostpaid`. With it false, the table expects `A` for the
    // same link.
    session.isPOP = true;
    create().checkRedirectUrl('/services/A/B');
    expect(await opening.tell()).toBe('addons/details +service-description=B');
  });

  it('waits until it is known whether the number has a contract, and says when that cannot be known', async () => {
    segment = null;
    create().checkRedirectUrl('/services/A/B');
    // Half of the ten seconds that the service is willing to wait, so the link is still pending
    // here.
    await vi.advanceTimersByTimeAsync(5000);
    // Both values must be set before `product$` emits, because the service reads the segment again
    // at that moment.
    [segment, session.isPOP] = ['POP', true];
    product$.next();
    expect(await opening.tell()).toBe('addons/details +service-description=B');

    segment = null;
    // This time `product$` stays silent. `tell` runs the clock past the ten seconds, the segment
    // is still null, and an error is shown instead of a page. One toaster call in total also shows
    // that the first link raised none.
    TestBed.inject(RedirectionService).checkRedirectUrl('/services/A/B');
    expect(await opening.tell()).toBe('');
    expect(toaster).toHaveBeenCalledOnce();
  });

  it('stays on a page that is shown already', async () => {
    const redirection = create();
    // `create` makes a new `Opening`, so the page can only be set after it. From another page the
    // same link opens `plans`.
    opening.router.url = '/primary/main/plans';
    redirection.checkRedirectUrl('/change-tariff');
    expect(await opening.tell()).toBe('');
  });

  // The query is split at its slashes and the word `website` is looked for in second place.
  // `website/u1` has only two parts, so an empty one is put in front to bring it there.
  it.each([
    ['/x?ok/website/u1', ['ok', 'website', 'u1']],
    ['/x?website/u1', ['', 'website', 'u1']],
  ])('knows by %s that the web site opened the app', (link, params) => {
    create().checkRedirectUrl(link);
    const seen = vi.fn();
    // Subscribes after the link was followed, so the bus must still hand over the last
    // redirection.
    TestBed.inject(SharedService).getWebsiteRedirection().subscribe(seen);
    expect(seen).toHaveBeenCalledWith({ url: link, baseUrl: '/x', params });
    // The source is read from a flag in storage, which has to be set before the opening is logged.
    expect(logEvent.mock.lastCall?.[1]).toMatchObject({ source: 'website', link: '/x' });
  });

  it('tells the analytics what was opened, not for whose number', () => {
    // Logging happens within this call, so there is no need to await `tell`. The digits after
    // `msisdn=` are masked up to the next `&`, while the amount stays readable.
    create().checkRedirectUrl('/refill?amount=50&msisdn=0671234567');
    expect(logEvent.mock.lastCall?.[1]).toMatchObject({ link: '/refill', code: 'amount=50&msisdn=***' });
  });

  it('follows the link that opened the app once the signed-in screens are there', async () => {
    const redirection = create();
    redirection.startListener();
    // There is a token already, but this page is not one of the signed-in screens, so the link is
    // kept and the first `NavigationEnd` opens nothing.
    opening.router.url = '/primary/biometric';
    openedBy({ url: `${WEB}/expenses` });
    opening.router.events.next(new NavigationEnd(1, '', ''));
    expect(await opening.tell()).toBe('');
    opening.router.url = '/primary/main/home';
    opening.router.events.next(new NavigationEnd(2, '', ''));
    expect(await opening.tell()).toBe('products #expenses');
    // Later navigations must not bring the link back; it left storage when it was followed.
    opening.router.events.next(new NavigationEnd(3, '', ''));
    expect(await opening.tell()).toBe('');
  });

  it('keeps the answer of the identity provider to who asked for it', async () => {
    const redirection = create();
    const answer = vi.fn();
    // Subscribed before the link arrives, because a plain `Subject` does not repeat an answer to
    // latecomers.
    redirection.identityAnswer$.subscribe(answer);
    redirection.startListener();
    redirection.isExpectedRedirect = true;
    openedBy({ url: `${WEB}/bankid?state=S&code=C` });
    expect(answer).toHaveBeenCalledExactlyOnceWith({ code: 'C', state: 'S' });
    expect(await opening.tell()).toBe('');

    // nobody waits for the answer any more: it opens nothing, and is not stored until the next sign-in
    redirection.isExpectedRedirect = false;
    // Having both `code` and `state` is enough to keep a link from being followed, whether or not
    // the answer is expected.
    openedBy({ url: `${WEB}/bankid?state=S&code=C` });
    // For a guest an ordinary link would now be stored; this one must not be, as it carries the
    // code.
    tokens.isParentTokenExist = false;
    openedBy({ url: `${WEB}/bankid?state=S&code=C` });
    expect(await opening.tell()).toBe('');
    expect(answer).toHaveBeenCalledOnce();
    expect(stored.size).toBe(0);
    // Looks through all logged calls for `state=S` or `code=C`, since the whole link is also given
    // to the campaign analytics.
    expect(JSON.stringify(logEvent.mock.calls)).not.toMatch(/=[SC]/);
  });
});
