import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  concat,
  concatMap,
  defer,
  filter,
  map,
  merge,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { timeSince } from '../../core/common/dates';
import { readPrice } from '../../core/common/readers';
import { DAY_MS } from '../../core/common/times';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { PermissionStatus } from '../../device/tables/permission';

/** The reminders that wait on the phone. */
interface LongAbsenceRecord {
  readonly createdAt?: number;
  readonly notificationIds?: readonly number[];
}

const TEXTS = [
  LinkKey.LAST_AUTHORIZATION_TEXT_1,
  LinkKey.LAST_AUTHORIZATION_TEXT_2,
  LinkKey.LAST_AUTHORIZATION_TEXT_3,
];

/**
 * Reminds whoever has not opened the app for a month, and again every month. Each look at the dashboard moves the
 * reminders forward, so that nobody who comes regularly ever sees one.
 */
@Service()
export class LongAbsenceReminderService {
  private readonly catalog = inject(CatalogService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly permissions = inject(PermissionService);
  private readonly push = inject(PushNotificationService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);
  private readonly wording = inject(WordingService);

  /** Looks now, and whenever the subscriber was asked whether the app may notify them. */
  handleNotifications(): Observable<void> {
    return defer(() => {
      let allowedAt = 0;
      return merge(this.catalog.whenLoaded(), this.push.permissionSettled$).pipe(
        // at most once a day, as each check registers the phone, and that settles the permission again
        filter(() => timeSince(allowedAt) > DAY_MS),
        concatMap(() => this.check(() => (allowedAt = Date.now()))),
      );
    });
  }

  private check(onAllowed: () => void): Observable<void> {
    return defer(() =>
      this.isDue() ? this.permissions.getPushNotificationAuthorizationStatus(true) : EMPTY,
    ).pipe(
      filter((status) => status === PermissionStatus.GRANTED),
      tap(onAllowed),
      switchMap(() => this.cancel()),
      // who has signed out meanwhile wants no reminders
      filter(() => this.tokens.isParentTokenExist),
      map(() => this.schedule()),
      catchError((error: unknown) => of(console.warn('There will be no reminders', error))),
    );
  }

  private isDue(): boolean {
    const { createdAt } = this.storage.get<LongAbsenceRecord>(StorageKey.LONG_ABSENCE_REMINDER) ?? {};
    return !createdAt || Date.now() > createdAt + DAY_MS;
  }

  private cancel(): Observable<unknown> {
    return defer(() => {
      const { notificationIds } = this.storage.get<LongAbsenceRecord>(StorageKey.LONG_ABSENCE_REMINDER) ?? {};
      if (!notificationIds?.length) return of(undefined);
      return this.notifications
        .cancelScheduledNotificationByIds(notificationIds)
        .pipe(map(() => this.storage.remove(StorageKey.LONG_ABSENCE_REMINDER)));
    });
  }

  private schedule(): void {
    const now = new Date();
    const count = this.numberOf(SettingKey.LAST_AUTHORIZATION_ITERATION, 12);
    const step = this.numberOf(SettingKey.DAYS_SINCE_LAST_AUTHORIZATION, 30);
    const start = this.numberOf(SettingKey.LAST_AUTHORIZATION_START_PUSH_TIME, 10);
    const end = this.numberOf(SettingKey.LAST_AUTHORIZATION_END_PUSH_TIME, 19);
    const reminders = Array.from({ length: count }, (_, index) => {
      const hour = Math.floor(start + Math.random() * (end - start));
      const day = now.getDate() + step * (index + 1);
      const { name, link } = this.wording.getWording(TEXTS[Math.floor(Math.random() * TEXTS.length)]);
      return {
        id: now.getFullYear() + index + 1,
        at: new Date(now.getFullYear(), now.getMonth(), day, hour),
        name,
        link,
      };
    });
    // the texts are not there yet: the next look at the dashboard plans them
    if (reminders.some(({ name, link }) => !name && !link)) return;
    // one after the other: each may have to ask the phone
    concat(
      ...reminders.map(({ name, link, id, at }) =>
        this.notifications.generateLocalNotification(name, link, id, at),
      ),
    ).subscribe();
    this.storage.set(StorageKey.LONG_ABSENCE_REMINDER, {
      createdAt: now.getTime(),
      notificationIds: reminders.map(({ id }) => id),
    } satisfies LongAbsenceRecord);
  }

  private numberOf(key: SettingKey, initial: number): number {
    return readPrice(this.catalog.settings()[key]) ?? initial;
  }
}
