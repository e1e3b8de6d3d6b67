/*
 * Drives `PushNotificationService` through a fake plugin: the listeners that the service adds are
 * kept by event name, and a case raises an event by calling one of them. `create` builds the
 * service and has it listen for taps, so it runs before any event is raised. Results are read from
 * `opening` as text, from the spies, from `pushState$` and from the map that serves as storage.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavigationEnd } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { PushIdOperationService } from '../../core/account/push-id-operation.service';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AnalyticsService } from '../analytics/analytics.service';
import { Opening } from '../links/testing/opening';
import { PUSH_NOTIFICATIONS } from '../plugins/push-notifications';
import { PushNotificationService } from './push-notification.service';

/** What a tap on each push opens, when its payload names all that a payload can name. */
const pushes: [string, string][] = [
  ['MobAppMA', 'home !MobAppMA'],
  ['MobAppAddAcc', 'home !MobAppAddAcc'],
  ['MobAppNubo', 'home !MobAppNubo'],
  ['MobAppToChild', 'home !MobAppToChild 672222222'],
  ['ChatPush', 'home !ChatPush'],
  ['MobAppAllowances', 'products #allowances'],
  ['MobAppAllowancesUkr', 'products #allowances/home'],
  ['MobAppAllowancesAbr', 'products #allowances/abroad'],
  ['MobAppAllowancesRoam', 'products #allowances/roaming/ROAMING'],
  ['MobAppExpenses', 'products #expenses'],
  ['MobAppMyService', 'products #add-ons'],
  ['MobAppMyTariff', 'products #plan'],
  ['MobAppServices', 'addons #add-ons +services-details=ID'],
  ['MobAppTariffsList', 'plans +tariff-details=ID'],
  ['MobAppTariffs', '!plan FINISHED'],
  ['MobAppBonuses', 'bonuses +bonus-details=ID'],
  ['MobAppBonusesPartner', 'bonuses/partners'],
  ['MobAppBonusesPromocodes', 'bonuses/promocode'],
  ['MobAppOffers', 'offers !MobAppToChild 672222222'],
  ['MobAppInbox', 'offers'],
  ['MobAppPA', 'personal-account'],
  ['MobAppPD', 'profile?phone=671234567'],
  ['MobAppSettings', 'settings'],
  ['MobAppRoaming', 'addons?data=ROAMING'],
  ['MobAppEndSession', 'end-sessions'],
  ['MobAppTopUp', '!top-up null undefined'],
  ['MobAppUpdate', '!store'],
  ['MobAppUpdateNY', '!store'],
  ['MobAppNewStories', '!story ID'],
  ['MobAppAutoPayment', '!auto-payment '],
  ['MobAppTemplateNY', ''],
  ['MobAppStories', ''],
  ['constructor', ''],
];

/**
 * The payload is `unknown` because it comes as JSON text, as an object, as text that is no JSON,
 * or not at all.
 */
interface Push {
  title?: string;
  body?: string;
  data?: { additionalData: unknown };
}

describe('PushNotificationService', () => {
  const stored = new Map<string, unknown>();
  const tokens = { isParentTokenExist: true };
  const chat = { operatorStatus: 'offline', isChatHidden: false };
  const isCovered = signal(false);
  const logEvent = vi.fn();
  const toaster = vi.fn();
  const register = vi.fn(async () => {});
  const patch = vi.fn((): Observable<unknown> => of({}));
  const sendPushResponse = vi.fn(() => of({}));
  const removeDelivered = vi.fn(async () => {});
  // Holds one listener for each event, so a second one for the same event would replace the first
  // unnoticed. `heard` keeps the duplicates.
  const listeners = new Map<string, (event: unknown) => void>();
  /** The names of the events that the service listens to, once for each listener. */
  let heard: string[];
  // Read at the moment of the request, so a case can change the answer without building the
  // service again. `owner` works in the same way.
  let receive: string;
  let owner: string;
  let opening: Opening;

  function create(): PushNotificationService {
    opening = new Opening();
    const push = {
      requestPermissions: async () => ({ receive }),
      register,
      addListener: async (event: string, listener: (event: unknown) => void) => {
        heard.push(event);
        listeners.set(event, listener);
      },
      removeAllListeners: async () => {
        heard = [];
        listeners.clear();
      },
      getDeliveredNotifications: async () => ({ notifications: [{ title: 'Sale' }, { title: 'Other' }] }),
      removeDeliveredNotifications: removeDelivered,
      removeAllDeliveredNotifications: async () => {},
    };
    TestBed.configureTestingModule({
      providers: [
        ...opening.providers,
        provideTranslateService(),
        { provide: PUSH_NOTIFICATIONS, useValue: push },
        { provide: PushIdOperationService, useValue: { patch, sendPushResponse } },
        { provide: TokenService, useValue: tokens },
        {
          provide: SessionService,
          useValue: { getSession: () => '671234567', getParentSession: () => owner },
        },
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: ToasterService, useValue: { init: toaster } },
        { provide: ChatStoreService, useValue: { get: (key: keyof typeof chat) => chat[key], isCovered } },
        provideMemoryStorage(stored),
      ],
    });
    opening.watch();
    const service = TestBed.inject(PushNotificationService);
    service.handlePushNotificationActionPerformed();
    return service;
  }

  const tap = (notification: Push) => listeners.get('pushNotificationActionPerformed')?.({ notification });

  // The service finds the code under `channal`, so the key has to stay as it is spelt. The payload
  // carries an id and a number for every code, also for those that use neither.
  const pushOf = (channal: string): Push => ({
    title: 'Sale',
    data: { additionalData: JSON.stringify({ channal, id: 'ID', childNumber: 672222222 }) },
  });

  beforeEach(() => {
    vi.useFakeTimers();
    stored.clear();
    listeners.clear();
    heard = [];
    tokens.isParentTokenExist = true;
    chat.operatorStatus = 'offline';
    receive = 'granted';
    owner = '671234567';
    for (const spy of [logEvent, toaster, register, removeDelivered]) spy.mockClear();
  });

  afterEach(() => vi.useRealTimers());

  // The table also holds codes that open nothing, and their taps are still logged. One of them is
  // `constructor`, a name that plain objects inherit, so a bare lookup by the code would find
  // something there.
  it.each(pushes)('opens for a tap on %s: %s', async (code, target) => {
    create();
    tap(pushOf(code));
    expect(await opening.tell()).toBe(target);
    expect(logEvent.mock.lastCall?.[0]).toBe('pushOpened');
  });

  it.each(pushes)('lets a tap on %s wait for the sign-in and the PIN', async (code, target) => {
    const arrive = (url: string) => {
      opening.router.url = url;
      opening.router.events.next(new NavigationEnd(1, url, url));
      return opening.tell();
    };
    tokens.isParentTokenExist = false;
    create();
    opening.router.url = '/primary/auth/sign-in';
    tap(pushOf(code));
    // The two update codes open the store without a sign-in. Everything else is held back.
    expect(await opening.tell()).toBe(code.startsWith('MobAppUpdate') ? '!store' : '');
    tokens.isParentTokenExist = true;
    expect(await arrive('/primary/biometric')).toBe('');
    // The next page after the PIN releases the target. For the two update codes this is the second
    // time that the store opens. The page after it brings nothing, so a target is not kept once it
    // has been opened.
    expect(await arrive('/primary/main/z-ez')).toBe(target);
    expect(await arrive('/primary/main/home')).toBe('');
  });

  // An offer id takes the place of `id` for an add-on, but not for a bonus, which opens its page
  // without details. Text that is no JSON and a missing payload open nothing.
  it.each([
    [{ channal: 'MobAppBonuses', rtmOfferId: 'OFFER' }, 'bonuses'],
    [{ channal: 'MobAppBonuses' }, 'bonuses'],
    [{ channal: 'MobAppServices', rtmOfferId: 'OFFER' }, 'addons #add-ons +services-details=OFFER'],
    ['no JSON', ''],
    [undefined, ''],
  ])('reads the payload %o', async (additionalData, target) => {
    create();
    tap({ title: 'Sale', data: { additionalData } });
    expect(await opening.tell()).toBe(target);
  });

  it('clears the tray of a push that leads nowhere, and tells the marketing of the tap', async () => {
    create();
    tap({ title: 'Sale', data: { additionalData: { channal: 'MobAppStories', rtmContactId: 'C' } } });
    await opening.tell();
    expect(sendPushResponse).toHaveBeenCalledWith('APP_OPEN_WITH_PUSH', 'C');
    // The tray holds `Sale` and `Other`; only the one with the title of the tapped push goes.
    expect(removeDelivered).toHaveBeenCalledWith({ notifications: [{ title: 'Sale' }] });
  });

  it('registers the phone once, and again after a visit to the settings', async () => {
    const service = create();
    // Subscribes before it asks, and counts with a new spy each time. One call means that the
    // request was settled once and that no earlier answer was replayed to the new subscriber.
    const ask = async () => {
      const settled = vi.fn();
      service.permissionSettled$.subscribe(settled);
      service.getPushNotificationPermissions().subscribe();
      await vi.runAllTimersAsync();
      expect(settled).toHaveBeenCalledOnce();
    };
    await ask();
    // The token comes with an event, not as the result of `register`, so the case has to raise it.
    listeners.get('registration')?.({ value: 'token' });
    expect(service.pushState$.value).toEqual({ operation: 'add', token: 'token', system: 'middleware' });
    await ask();
    expect(register).toHaveBeenCalledTimes(1);
    service.markRedirectedToPushSettings();
    await ask();
    expect(register).toHaveBeenCalledTimes(2);
    receive = 'denied';
    await ask();
    expect(service.pushState$.value?.operation).toBe('remove');
    expect(stored.has('pushId')).toBe(false);
  });

  it('listens once to each push, also when the permission is asked for twice at the same moment', async () => {
    const service = create();
    // Neither request waits for the other, so both are under way before the plugin has answered.
    for (let request = 0; request < 2; request++) service.getPushNotificationPermissions().subscribe();
    await vi.runAllTimersAsync();
    // Without this, the comparison below would also hold if the requests had added no listener.
    expect(heard).toContain('pushNotificationReceived');
    expect(heard).toEqual([...new Set(heard)]);
  });

  it('sends the token again until the operator has taken it, and for every owner', async () => {
    const service = create();
    const start = async () => {
      // Forgets the last state, so a token that is read afterwards comes from this start.
      service.pushState$.next(null);
      service.getPushNotificationPermissions().subscribe();
      await vi.runAllTimersAsync();
      return service.pushState$.value?.token;
    };
    stored.set('pushId', 'token');
    // A failure and an empty answer both leave the phone unregistered, so the next start offers
    // the token again. Only the object in the third round counts as taken. The check comes before
    // each answer and thus tells the outcome of the round before.
    for (const answer$ of [throwError(() => ({ status: 500 })), of(null), of({})]) {
      expect(await start()).toBe('token');
      expect(service.isRegistered).toBe(false);
      patch.mockReturnValueOnce(answer$);
      // RxJS throws an error that has no handler later, outside the test, so the failing round
      // needs this one.
      service.savePushIdMW('add', 'token').subscribe({ error: () => undefined });
    }
    expect(service.isRegistered).toBe(true);
    expect(await start()).toBeUndefined();
    // The registration counts for one owner only, so the same token is offered again for another.
    owner = '501234567';
    expect(await start()).toBe('token');
  });

  // Emoji, percent and exclamation marks, angle brackets and slashes are dropped, so the bold tags
  // leave a `b` on each side of `today`. The line break between title and body is put in by the
  // service. A body with nothing left shows no toast, even with a title. An operator who is online
  // keeps the push away, unless `isCovered` is true.
  it.each([
    { push: { title: 'Sale 🎉', body: '-50% <b>today</b>!' }, shows: 'Sale <br>-50 btodayb' },
    { push: { body: 'Hello' }, shows: 'Hello' },
    { push: { title: 'Sale', body: '🎉!!!' }, shows: undefined },
    { push: { body: 'Hello' }, operatorStatus: 'online', shows: undefined },
    { push: { body: 'Hello' }, operatorStatus: 'online', covered: true, shows: 'Hello' },
  ])(
    'shows a push within the open app: $shows',
    async ({ push, operatorStatus = 'offline', covered = false, shows }) => {
      isCovered.set(covered);
      chat.operatorStatus = operatorStatus;
      create();
      listeners.get('pushNotificationReceived')?.(push);
      await vi.advanceTimersByTimeAsync(4000);
      // `lastCall` is undefined when there was no toast, which is what an undefined `shows`
      // expects.
      expect(toaster.mock.lastCall?.[0].content).toBe(shows);
      expect(logEvent).toHaveBeenCalledTimes(shows ? 1 : 0);
    },
  );

  it('shows nothing of a push before the PIN is right', async () => {
    create();
    opening.router.url = '/primary/biometric/pin-touch';
    listeners.get('pushNotificationReceived')?.({ body: 'Hello' });
    await vi.runAllTimersAsync();
    expect(toaster).not.toHaveBeenCalled();
    opening.router.url = '/primary/main/home';
    // The push was kept, not dropped: the end of the navigation to a page behind the PIN shows it.
    opening.router.events.next(new NavigationEnd(1, opening.router.url, opening.router.url));
    await vi.runAllTimersAsync();
    expect(toaster).toHaveBeenCalledOnce();
  });
});
