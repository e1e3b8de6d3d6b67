/*
 * Runs `LocalNotificationService` against a fake plugin and a storage that is a plain map.
 * `create` sets up both, has the service listen for taps and keeps its listener as `tap`, so a
 * case can play the phone. What a tap opens is read back from `opening` as a short text, which is
 * empty when nothing new was opened.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationEnd } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { TokenService } from '../../core/session/token.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../analytics/analytics.service';
import { Opening } from '../links/testing/opening';
import { LOCAL_NOTIFICATIONS } from '../plugins/local-notifications';
import { LocalNotificationService } from './local-notification.service';

describe('LocalNotificationService', () => {
  const stored = new Map<string, unknown>();
  const tokens = { isParentTokenExist: true };
  const schedule = vi.fn(async (_options: { notifications: { id: number }[] }) => {});
  const cancel = vi.fn(async (_options: { notifications: { id: number }[] }) => {});
  let opening: Opening;
  let tap: (action: { notification: object }) => void;

  // Each question about the permission takes the next word from `permissions`: the check first,
  // then the request if the check was not granted. When the list is used up, the answer is
  // `undefined`, which counts as a refusal.
  function create(permissions: string[] = ['granted']): LocalNotificationService {
    opening = new Opening();
    const answer = async () => ({ display: permissions.shift() });
    const notifications = {
      checkPermissions: answer,
      requestPermissions: answer,
      schedule,
      cancel,
      getPending: async () => ({ notifications: [{ id: 0 }, { id: 123 }, { id: 112233 }] }),
      addListener: async (_: string, listener: typeof tap) => (tap = listener),
    };
    TestBed.configureTestingModule({
      providers: [
        ...opening.providers,
        provideTranslateService(),
        { provide: LOCAL_NOTIFICATIONS, useValue: notifications },
        { provide: TokenService, useValue: tokens },
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        provideMemoryStorage(stored),
      ],
    });
    opening.watch();
    const service = TestBed.inject(LocalNotificationService);
    service.listenNotifications();
    return service;
  }

  beforeEach(() => {
    vi.useFakeTimers();
    stored.clear();
    tokens.isParentTokenExist = true;
    schedule.mockClear();
    cancel.mockClear();
  });

  afterEach(() => vi.useRealTimers());

  // A moment of 13 digits is cut to its last four: 1700000000123 gives 0123, which is the number
  // 123. The shorter 112233 stays whole. After two refusals `schedule` is not called, so there are
  // no ids to compare.
  it.each([
    { id: 1700000000123, permissions: ['granted'], ids: [123] },
    { id: 112233, permissions: ['denied', 'granted'], ids: [112233] },
    { id: 112233, permissions: ['denied', 'denied'], ids: undefined },
  ])('schedules $ids for $id when the permission is $permissions', async ({ id, permissions, ids }) => {
    create(permissions).generateLocalNotification('Title', 'Body', id).subscribe();
    await vi.runAllTimersAsync();
    expect(schedule.mock.lastCall?.[0].notifications.map((notification) => notification.id)).toEqual(ids);
  });

  it('plans no reminder that was cancelled while the phone asked for the permission', async () => {
    const service = create(['granted', 'granted']);
    service.generateLocalNotification('Title', 'Body', 5).subscribe();
    service.generateLocalNotification('Title', 'Body', 6).subscribe();
    // All three calls start before the phone has answered. This one takes 5 out of `awaited`, so
    // the first call finds its notification gone and does not schedule it.
    service.cancelScheduledNotification(5).subscribe();
    await vi.runAllTimersAsync();
    expect(schedule.mock.calls.map(([{ notifications }]) => notifications[0].id)).toEqual([6]);
  });

  it('reminds of nothing without words', async () => {
    create().generateLocalNotification('', '').subscribe();
    await vi.runAllTimersAsync();
    expect(schedule).not.toHaveBeenCalled();
  });

  // Only ids that the plugin reports as pending are cancelled. No id means all of them, while 0 is
  // an id like any other; 1700000000000 is cut to 0000 and so means 0 too. Nothing pending has the
  // id 5, so the plugin's `cancel` is not called.
  it.each([
    { id: undefined, cancelled: [0, 123, 112233] },
    { id: 0, cancelled: [0] },
    { id: 1700000000000, cancelled: [0] },
    { id: 5, cancelled: undefined },
  ])('cancels $cancelled for $id', async ({ id, cancelled }) => {
    create().cancelScheduledNotification(id).subscribe();
    await vi.runAllTimersAsync();
    expect(cancel.mock.lastCall?.[0].notifications.map((notification) => notification.id)).toEqual(cancelled);
  });

  it('opens the add-on of a reminder once it is read', async () => {
    const other = { id: 'OTHER', templateId: 7, isRead: false };
    stored.set('servicesNotification', [
      { id: 'PRPDIIASIM', templateId: 30099124, isRead: false, isServiceDetail: true },
      other,
    ]);
    create();
    tap({ notification: { id: 30099124 } });
    expect(await opening.tell()).toBe('addons #add-ons +PRPDIIASIM=PRPDIIASIM');
    // Has to be checked before the next tap, which marks the other reminder as read too.
    expect(stored.get('servicesNotification')).toEqual([expect.objectContaining({ isRead: true }), other]);
    tap({ notification: { id: 7 } });
    expect(await opening.tell()).toBe('products #add-ons');
  });

  it('opens the page that was kept for the notification, once', async () => {
    // The entry is found although the tap only knows 123, because the stored id is shortened in
    // the same way. The first tap removes it from storage, so the second finds nothing.
    stored.set('notifications', [{ id: '1700000000123', redirection: { url: '/primary/main/plans' } }]);
    create();
    tap({ notification: { id: 123 } });
    expect(await opening.tell()).toBe('plans');
    tap({ notification: { id: 123 } });
    expect(await opening.tell()).toBe('');
  });

  // The sale is found by its order: the part between the colons, 1700000000456, without its first
  // ten characters is 456. The eSIM opens only because a reservation is stored for the session,
  // and the chat by its action type, whatever the id.
  it.each([
    [{ id: 456 }, '/primary/connections/new-sale?state=return'],
    [{ id: 112233 }, 'addons/esim'],
    [{ id: 1, actionTypeId: 'ChatPush' }, 'home !assistant'],
  ])('opens for a tap on %o: %s', async (notification, target) => {
    stored.set('newSaleExternalId', 'sale:1700000000456:x');
    stored.set('session', '671111111');
    stored.set('671111111.eSimReserveId', 'order');
    create();
    tap({ notification });
    expect(await opening.tell()).toBe(target);
  });

  // The id is that of the eSIM reminder, but without a stored reservation `toESim` gives no
  // target.
  it('begins no other eSIM for a reminder that was left in the tray', async () => {
    create();
    tap({ notification: { id: 112233 } });
    expect(await opening.tell()).toBe('');
  });

  it.each([
    ['an owner enters the PIN first', true, ''],
    ['a guest has none', false, '/primary/connections/new-sale?state=return'],
  ])('leads to the sale of a number: %s', async (_who, isOwner, atOnce) => {
    stored.set('newSaleExternalId', 'sale:1700000000456:x');
    tokens.isParentTokenExist = isOwner;
    create();
    opening.router.url = '/primary/biometric';
    tap({ notification: { id: 456 } });
    expect(await opening.tell()).toBe(atOnce);
    opening.router.url = '/primary/main/home';
    opening.router.events.next(new NavigationEnd(1, '', ''));
    // The guest's page was already told by the first look, so a second look is only taken for the
    // owner, whose page waits for the end of the navigation.
    expect(atOnce || (await opening.tell())).toBe('/primary/connections/new-sale?state=return');
  });
});
