import { Service, inject } from '@angular/core';
import type {
  ActionPerformed,
  DeliveredNotifications,
  LocalNotificationSchema,
  PendingResult,
} from '@capacitor/local-notifications';
import { BehaviorSubject, Observable, defer, forkJoin, map } from 'rxjs';
import { ESimMemoryService } from '../../core/account/e-sim-memory.service';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../analytics/analytics.service';
import { NavigatorService } from '../links/navigator.service';
import { Target } from '../links/target';
import { LOCAL_NOTIFICATIONS } from '../plugins/local-notifications';
import { PushActionCode } from './tables/push-action-code';

/** The reminder of an eSIM that waits to be installed. */
export const ID_LOCAL_NOTIFICATION_E_SIM = 112233;

/** A reminder about an add-on. */
export interface ServiceReminder {
  /** The notification's id. */
  readonly templateId: number;
  /** The add-on's code. */
  readonly id: string;
  readonly isRead: boolean;
  /** Opens the add-on's own page. */
  readonly isServiceDetail?: boolean;
  /** When the add-on ends, if that is what the reminder is about. */
  readonly dateTo?: string;
  readonly [field: string]: unknown;
}

/** The page that a tap on a notification opens, and what `NavigationDataService` hands it. */
export interface NotificationRedirection {
  readonly id: number | string;
  readonly redirection?: { readonly url: string; readonly urlParams?: unknown };
}

const { addons, home, products } = Routes.main.pages;
const addOnsTab = { tab: 'products.tabs.add-ons' };
/** Opens the support chat over the home page. */
const assistant: Target = { url: home.url, steps: [{ do: 'assistant' }], delay: 0 };

/** A moment in milliseconds has this many digits, which is too long for the id of a notification. */
const MOMENT_DIGITS = 13;

/** Reminders that the phone shows by itself. */
@Service()
export class LocalNotificationService {
  private readonly notifications = inject(LOCAL_NOTIFICATIONS);
  private readonly analytics = inject(AnalyticsService);
  private readonly navigationData = inject(NavigationDataService);
  private readonly navigator = inject(NavigatorService);
  private readonly eSim = inject(ESimMemoryService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** Notifications that wait for the phone's permission. */
  private readonly awaited = new Set<LocalNotificationSchema>();

  /** The last notification that was tapped. */
  readonly action$ = new BehaviorSubject<ActionPerformed | null>(null);

  /** Shows the notification at that moment. Does nothing if it is not allowed or has no text. */
  generateLocalNotification(
    title: string,
    body: string,
    id = Date.now(),
    at = new Date(),
    actionTypeId?: string,
  ): Observable<void> {
    return defer(async () => {
      if (!title && !body) return;
      const notification: LocalNotificationSchema = {
        title,
        body,
        id: this.getID(id),
        autoCancel: true,
        schedule: { at, allowWhileIdle: true },
        actionTypeId,
      };
      this.awaited.add(notification);
      try {
        const isAllowed = await this.isAllowed();
        // the notification may have been cancelled while the phone asked for the permission
        const isWanted = this.awaited.delete(notification);
        if (isAllowed && isWanted) await this.notifications.schedule({ notifications: [notification] });
      } catch (error) {
        this.awaited.delete(notification);
        console.warn('There will be no reminder', error);
      }
    });
  }

  getPending(): Observable<PendingResult> {
    return defer(() => this.notifications.getPending());
  }

  getDelivered(): Observable<DeliveredNotifications> {
    return defer(() => this.notifications.getDeliveredNotifications());
  }

  getAll(): Observable<[PendingResult, DeliveredNotifications]> {
    return forkJoin([this.getPending(), this.getDelivered()]);
  }

  /** The scheduled or shown notification with exactly this id. */
  getNotificationById(id: number): Observable<{ id: number; title: string; body: string } | undefined> {
    return this.getAll().pipe(
      map(([pending, delivered]) =>
        [...pending.notifications, ...delivered.notifications].find((notification) => notification.id === id),
      ),
    );
  }

  /** Cancels the notification with this id; without an id, all of them. */
  cancelScheduledNotification(id?: number): Observable<void> {
    return defer(async () => {
      try {
        await this.cancel((pending) => id === undefined || pending === this.getID(id));
      } catch (error) {
        console.warn('A reminder stays', error);
      }
    });
  }

  cancelScheduledNotificationByIds(ids: readonly number[]): Observable<void> {
    return defer(() => this.cancel((pending) => ids.includes(pending)));
  }

  /** Follows taps on notifications. */
  listenNotifications(): void {
    this.notifications
      .addListener('localNotificationActionPerformed', (action) => this.tap(action))
      .catch((error: unknown) => console.warn('Taps on reminders are not followed', error));
  }

  /** A moment is too long for an id, so its last four digits stand for it. */
  getID(id: number | string): number {
    const digits = String(id);
    return Number(digits.length === MOMENT_DIGITS ? digits.slice(-4) : digits);
  }

  private async isAllowed(): Promise<boolean> {
    const { display } = await this.notifications.checkPermissions();
    return display === 'granted' || (await this.notifications.requestPermissions()).display === 'granted';
  }

  private async cancel(isMeant: (id: number) => boolean): Promise<void> {
    for (const notification of this.awaited) {
      if (isMeant(notification.id)) this.awaited.delete(notification);
    }
    const { notifications } = await this.notifications.getPending();
    const meant = notifications.filter(({ id }) => isMeant(id)).map(({ id }) => ({ id }));
    if (meant.length) await this.notifications.cancel({ notifications: meant });
  }

  private tap(action: ActionPerformed): void {
    const { id, body, actionTypeId } = action.notification;
    this.analytics.logEvent('localPushOpened', { push_body: body });
    const targets = [
      this.toReminder(id),
      this.toESim(id),
      this.toRedirection(id),
      this.toNewSale(id),
      actionTypeId === PushActionCode.CHAT ? assistant : null,
    ];
    this.open(targets.filter((target) => target !== null)).catch((error: unknown) =>
      console.warn('The reminder was not followed', error),
    );
    this.action$.next(action);
  }

  /** Opens the pages one after the other: the last one is on top. */
  private async open(targets: readonly Target[]): Promise<void> {
    for (const target of targets) {
      // a guest needs no sign-in to buy a number; everybody else signs in and enters the PIN first
      const isForGuest = !this.tokens.isParentTokenExist && target.url?.startsWith(Routes.connections.url);
      if (!isForGuest) await this.navigator.whenReady();
      await this.navigator.open(target);
    }
  }

  private toReminder(tapped: number): Target | null {
    const reminders = this.storage.get<ServiceReminder[]>(StorageKey.SERVICE_NOTIFICATION) ?? [];
    const reminder = reminders.find(({ templateId }) => templateId === tapped);
    if (!reminder) return null;
    this.storage.set(
      StorageKey.SERVICE_NOTIFICATION,
      reminders.map((entry) => (entry.templateId === tapped ? { ...entry, isRead: true } : entry)),
    );
    if (reminder.isServiceDetail) {
      return { url: addons.url, tab: addOnsTab, redirect: { name: reminder.id, value: reminder.id } };
    }
    this.navigationData.set(products.url, reminder);
    return { url: products.url, tab: addOnsTab };
  }

  /**
   * After the change to the eSIM is done, its reminder may still be in the phone's tray. It then opens
   * nothing, or a tap would start another change.
   */
  private toESim(tapped: number): Target | null {
    const isWaiting = tapped === ID_LOCAL_NOTIFICATION_E_SIM && !!this.eSim.get(StorageKey.E_SIM_RESERVE_ID);
    return isWaiting ? { url: addons.pages.esim.url } : null;
  }

  private toRedirection(tapped: number): Target | null {
    const entries = this.storage.get<NotificationRedirection[]>(StorageKey.NOTIFICATIONS) ?? [];
    const isTapped = ({ id }: NotificationRedirection) => this.getID(id) === tapped;
    const redirection = entries.find(isTapped)?.redirection;
    if (entries.some(isTapped)) {
      this.storage.set(
        StorageKey.NOTIFICATIONS,
        entries.filter((entry) => !isTapped(entry)),
      );
    }
    if (!redirection) return null;
    const { url, urlParams } = redirection;
    this.navigationData.set(url, urlParams);
    return { url };
  }

  /** The order of a new number ends with the id of its reminder, after a colon and ten other characters. */
  private toNewSale(tapped: number): Target | null {
    const order = this.storage.get<string>(StorageKey.NEW_SALE_EXTERNAL_ID)?.split(':')[1];
    if (!order || Number(order.slice(10)) !== tapped) return null;
    return { url: Routes.connections.pages.newSale.url, queryParams: { state: 'return' } };
  }
}
