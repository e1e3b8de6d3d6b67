/*
 * Checks on a fake clock when two kinds of reminders are planned on the phone: those for a long
 * absence and those for add-ons about to end. Both services work against the same in-memory plugin
 * and storage, so a test reads the outcome from `waiting` and `stored`. Settings, permission and
 * texts are looked up at the time of use, which lets a test change them between two visits. A
 * birthday message with id 0 waits from the start and shows that foreign notifications are left
 * alone.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, defer, of } from 'rxjs';
import { DAY_MS } from '../../core/common/times';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AddonItem } from '../../core/tables/addon-item';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { Opening } from '../../device/links/testing/opening';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { LOCAL_NOTIFICATIONS } from '../../device/plugins/local-notifications';
import { AddonNotificationService } from './addon-notification.service';
import { LongAbsenceReminderService } from './long-absence-reminder.service';

interface Reminder {
  readonly id: number;
  readonly body: string;
  readonly schedule: { readonly at: Date };
}

describe('reminders', () => {
  /** What waits on the phone. */
  let waiting: Map<number, Reminder>;
  let stored: Map<string, unknown>;
  let settings: Record<string, string>;
  let permission: string;
  let settled$: Subject<void>;
  // Counts how often the permission was asked for, which exposes a service that keeps asking.
  let checks: number;
  /** What the operator says in them. */
  let text: string;

  // Keeps notifications by id, as the services rely on: scheduling a known id replaces the entry,
  // and cancelling removes it from `waiting`.
  const phone = {
    checkPermissions: async () => ({ display: 'granted' }),
    getPending: async () => ({ notifications: [...waiting.values()] }),
    schedule: async ({ notifications }: { notifications: Reminder[] }) =>
      notifications.forEach((reminder) => waiting.set(reminder.id, reminder)),
    cancel: async ({ notifications }: { notifications: { id: number }[] }) =>
      notifications.forEach(({ id }) => waiting.delete(id)),
  };
  // The birthday message is at index 0 unless a test has cleared the map, so the first planned
  // reminder is mostly at index 1.
  const times = () => [...waiting.values()].map(({ schedule }) => schedule.at);

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
    waiting = new Map([[0, { id: 0, body: 'Happy birthday', schedule: { at: new Date(2026, 5, 1) } }]]);
    stored = new Map();
    settings = {};
    permission = 'GRANTED';
    settled$ = new Subject();
    checks = 0;
    text = '{serviceName} ends';
    // The defer evaluates the permission anew for each subscription. A granted one also fires
    // settled$ a microtask later, so a service that started over on each signal would loop;
    // `checks` would then exceed 1.
    const status$ = defer(() => {
      checks++;
      // with the permission the phone is registered, which settles the permission again
      if (permission === 'GRANTED') void Promise.resolve().then(() => settled$.next());
      return of(permission);
    });
    TestBed.configureTestingModule({
      providers: [
        ...new Opening().providers,
        provideTranslateService(),
        provideMemoryStorage(stored),
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        {
          provide: CatalogService,
          useValue: { settings: () => settings, links: () => ({}), whenLoaded: () => of(true) },
        },
        { provide: LOCAL_NOTIFICATIONS, useValue: phone },
        {
          provide: PermissionService,
          useValue: { getPushNotificationAuthorizationStatus: () => status$ },
        },
        { provide: PushNotificationService, useValue: { permissionSettled$: settled$ } },
        { provide: TokenService, useValue: { isParentTokenExist: true } },
        {
          provide: WordingService,
          useValue: { getWording: (key: string) => ({ name: text && key, link: text }) },
        },
      ],
    });
  });

  afterEach(() => vi.useRealTimers());

  describe('of a long absence', () => {
    // Plays one visit: the 100 ms let pending promises and timers finish, and unsubscribing stands
    // for leaving home. Within a test the service instance stays the same.
    async function openHome(): Promise<void> {
      const visit = TestBed.inject(LongAbsenceReminderService).handleNotifications().subscribe();
      await vi.advanceTimersByTimeAsync(100);
      visit.unsubscribe();
    }

    it('come every 30 days by day, and move on with each day on which home opens', async () => {
      await openHome();
      // Twelve reminders by default, with the ids 2027 to 2038, behind the birthday message.
      expect([...waiting.keys()]).toEqual([0, ...Array.from({ length: 12 }, (_, index) => 2027 + index)]);
      const [, first, second] = times();
      // 30 days after 10 March is 9 April, and another 30 lead to 9 May. The hour is checked as a
      // range from 10 to 18, on the full hour.
      expect(first.toDateString()).toBe(new Date(2026, 3, 9).toDateString());
      expect(second.toDateString()).toBe(new Date(2026, 4, 9).toDateString());
      for (const at of times().slice(1))
        expect([at.getHours() >= 10 && at.getHours() < 19, at.getMinutes()]).toEqual([true, 0]);

      // Half a day later the clock is just past midnight on 11 March, yet the plan stays, down to
      // the hour: a new date alone does not move it.
      vi.setSystemTime(Date.now() + DAY_MS / 2);
      await openHome();
      expect(times()[1]).toEqual(first);

      // Now it is 12 March, more than a day after the plan was made, so the first reminder moves
      // to 11 April. The setting of 2 also shortens the plan, and the ids from 2029 on have to
      // disappear.
      vi.setSystemTime(Date.now() + DAY_MS);
      settings = { LastAuthorizationIteration: '2' };
      await openHome();
      expect([...waiting.keys()]).toEqual([0, 2027, 2028]);
      expect(times()[1].getDate()).toBe(11);
    });

    it.each([
      ['the operator has emptied their texts', () => (text = '')],
      [
        'the phone cannot say what waits on it',
        () => stored.set('longAbsenceReminder', { createdAt: 0, notificationIds: [1] }),
      ],
    ])('are looked at once where %s', async (_, prepare) => {
      // The rows hold functions because the table is built before beforeEach runs; a value set
      // there would be overwritten.
      prepare();
      vi.spyOn(console, 'warn').mockImplementation(() => {});
      const pending = vi.spyOn(phone, 'getPending').mockRejectedValue(new Error());
      await openHome();
      // `phone` is shared by the tests, so its getPending has to be put back for those that
      // follow.
      pending.mockRestore();
      expect([checks, waiting.size]).toEqual([1, 1]);
    });

    it('wait until the phone may show them', async () => {
      permission = 'denied';
      const visit = TestBed.inject(LongAbsenceReminderService).handleNotifications().subscribe();
      await vi.advanceTimersByTimeAsync(100);
      expect(waiting.size).toBe(1);

      // The visit is still subscribed, so the signal alone must lead to planning: 12 reminders and
      // the birthday message make 13.
      permission = 'GRANTED';
      settled$.next();
      await vi.advanceTimersByTimeAsync(100);
      expect(waiting.size).toBe(13);
      visit.unsubscribe();
    });
  });

  describe('of add-ons that end', () => {
    const addon = (id: string, templateId: string, dateTo?: string) =>
      ({ id, name: id, templateId, productCharacteristics: { dateTo } }) as AddonItem;

    async function show(...myServices: AddonItem[]): Promise<void> {
      // The call gives nothing to wait for, so the clock is moved on by 10 ms to let the planning
      // finish.
      TestBed.inject(AddonNotificationService).generateLocalNotificationForAvailableServices({ myServices });
      await vi.advanceTimersByTimeAsync(10);
    }

    it('come the day before, or at once when that is today', async () => {
      // Two minutes from now is what "at once" means. The day before TODAY is already past and the
      // day before TOMORROW is 10 March itself, so both get this time. LATER ends on 15 March and
      // is planned for the 14th, between 12 and 19 o'clock.
      const soon = new Date(Date.now() + 120_000);
      await show(
        addon('TODAY', '1', '2026-03-10T22:15:00'),
        addon('TOMORROW', '2', '2026-03-11T22:15:00'),
        addon('LATER', '3', '2026-03-15T22:15:00'),
        addon('ENDLESS', '4'),
        addon('PRPWAESIM', '5', '2026-03-15T22:15:00'),
      );
      const [, today, tomorrow, later, ...others] = [...waiting.values()];
      expect([today.schedule.at, tomorrow.schedule.at]).toEqual([soon, soon]);
      expect([today.body, later.schedule.at.toDateString()]).toEqual([
        'TODAY ends',
        new Date(2026, 2, 14).toDateString(),
      ]);
      expect(later.schedule.at.getHours()).toBeGreaterThanOrEqual(12);
      expect(later.schedule.at.getHours()).toBeLessThan(19);
      // Neither the add-on without an end nor PRPWAESIM gets a reminder, although the latter ends
      // on the same day as LATER.
      expect(others).toEqual([]);
    });

    it('are planned once, and anew when the add-on was prolonged', async () => {
      await show(addon('FILMS', '3', '2026-03-15T22:15:00'));
      // The phone forgets everything but the storage does not, so the same end date plans nothing.
      // A new end date does, and replaces the stored entry instead of adding a second.
      waiting.clear();
      await show(addon('FILMS', '3', '2026-03-15T22:15:00'));
      expect(waiting.size).toBe(0);
      await show(addon('FILMS', '3', '2026-04-15T22:15:00'));
      expect(times()[0].toDateString()).toBe(new Date(2026, 3, 14).toDateString());
      expect(stored.get('servicesNotification')).toEqual([
        { id: 'FILMS', templateId: 3, isRead: false, dateTo: '2026-04-15T22:15:00' },
      ]);
    });

    it('do not come again when they were read, until the add-on is over and also after that', async () => {
      const films = addon('FILMS', '3', '2026-03-11T08:00:00');
      await show(films);
      waiting.clear();
      // The entry written by the service is kept and just marked as read, as if the subscriber had
      // opened the reminder.
      const [reminder] = stored.get('servicesNotification') as object[];
      stored.set('servicesNotification', [{ ...reminder, isRead: true }]);
      // The add-on ends on the 11th at 8:00, so the visits at 13:00 fall before the end on the
      // 10th and after it from the 11th on. Repeated days check that a second visit does not plan
      // again what the first one cleared away.
      for (const day of [10, 10, 11, 12, 12]) {
        vi.setSystemTime(new Date(2026, 2, day, 13));
        await show(films);
      }
      expect(waiting.size).toBe(0);
      expect(stored.get('servicesNotification')).toEqual([]);
    });
  });
});
