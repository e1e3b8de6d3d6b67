import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, of, switchMap } from 'rxjs';
import { readPrice } from '../../../core/common/readers';
import { MINUTE_MS } from '../../../core/common/times';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { SettingKey } from '../../../core/tables/setting-key';
import { LocalNotificationService } from '../../../device/notifications/local-notification.service';
import { ESimReminderService } from '../finish/e-sim-reminder.service';

/** The number of a SIM card begins with the operator's digits. The rest is short enough for an id. */
const OPERATOR_DIGITS = 10;

/** The reminders: after how many minutes, unless the operator has set another time, and with which text. */
const reminders = {
  [SettingKey.NEW_SALE_PUSH_DELAY]: { minutes: 120, wording: LinkKey.NEW_SALE_PUSH_MESSAGE },
  [SettingKey.NEW_SALE_PUSH_ACCOUNT_DELAY]: { minutes: 5, wording: LinkKey.NEW_SALE_PUSH_ACCOUNT },
  [SettingKey.NEW_SALE_PUSH_UNBLOCK_DELAY]: { minutes: 32, wording: LinkKey.NEW_SALE_PUSH_UNBLOCK },
  [SettingKey.NEW_SALE_PUSH_UNBLOCK_DELAY_PRP]: { minutes: 32, wording: LinkKey.NEW_SALE_PUSH_UNBLOCK },
  [SettingKey.NEW_SALE_PUSH_PAYMENT_DELAY]: { minutes: 32, wording: LinkKey.NEW_SALE_PUSH_PAYMENT },
} as const;
export type NewSaleReminder = keyof typeof reminders;

/** Reminders for the time at which the number should work. */
const ARRIVALS: readonly NewSaleReminder[] = [
  SettingKey.NEW_SALE_PUSH_UNBLOCK_DELAY,
  SettingKey.NEW_SALE_PUSH_UNBLOCK_DELAY_PRP,
];

/** Reminds of a sale that waits to be continued. There is one reminder at a time; of an eSIM, only once it is paid for. */
@Service()
export class NewSaleNotificationService {
  private readonly catalog = inject(CatalogService);
  private readonly eSim = inject(ESimReminderService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly wording = inject(WordingService);

  /** Sets a reminder, unless the sale has one already. Never fails. */
  handleNotification(externalId: string, reminder: NewSaleReminder): Observable<unknown> {
    return defer(() => {
      const id = reminderId(externalId);
      const { minutes, wording } = reminders[reminder];
      const delay = (readPrice(this.catalog.settings()[reminder]) ?? minutes) * MINUTE_MS;
      if (!id) {
        if (externalId && ARRIVALS.includes(reminder)) this.eSim.set(delay);
        return of(null);
      }
      const { name, link } = this.wording.getWording(wording);
      const at = new Date(Date.now() + delay);
      return this.notifications
        .getNotificationById(id)
        .pipe(
          switchMap((waiting) =>
            waiting ? of(null) : this.notifications.generateLocalNotification(name, link, id, at),
          ),
        );
    }).pipe(catchError(() => of(null)));
  }

  /** Replaces the reminder of the sale, as its buyer has done what the old one was about. */
  replaceNotification(externalId: string, reminder: NewSaleReminder): Observable<unknown> {
    return this.cancelNotification(externalId).pipe(
      switchMap(() => this.handleNotification(externalId, reminder)),
    );
  }

  cancelNotification(externalId: string): Observable<unknown> {
    const id = reminderId(externalId);
    if (id) return this.notifications.cancelScheduledNotification(id);
    if (externalId) this.eSim.forget();
    return of(null);
  }
}

/** The id of the reminder: the last digits of the SIM card, by which a tap on it finds the sale. */
function reminderId(externalId: string): number {
  return Number(externalId.split(':')[1]?.slice(OPERATOR_DIGITS)) || 0;
}
