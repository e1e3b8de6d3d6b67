import { Service, inject } from '@angular/core';
import { switchMap } from 'rxjs';
import { MINUTE_MS } from '../../../core/common/times';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import {
  LocalNotificationService,
  NotificationRedirection,
} from '../../../device/notifications/local-notification.service';

const ID = 112234;
const DELAY = 10 * MINUTE_MS;

/** Reminds of a bought eSIM that is not on the phone yet, and leads back to it. */
@Service()
export class ESimReminderService {
  private readonly notifications = inject(LocalNotificationService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  /**
   * Sets the reminder, `delay` milliseconds from now. After a payment it has to be longer, until the number
   * works.
   */
  set(delay = DELAY): void {
    const { name, link } = this.wording.getWording(LinkKey.NEW_SALE_ESIM_GREETING_FAIL);
    const redirection = { url: Routes.connections.pages.newSale.url };
    this.storage.set(StorageKey.NOTIFICATIONS, [...this.others, { id: ID, redirection }]);
    this.notifications
      .cancelScheduledNotification(ID)
      .pipe(
        switchMap(() =>
          this.notifications.generateLocalNotification(name, link, ID, new Date(Date.now() + delay)),
        ),
      )
      .subscribe();
  }

  forget(): void {
    this.storage.set(StorageKey.NOTIFICATIONS, this.others);
    this.notifications.cancelScheduledNotification(ID).subscribe();
  }

  private get others(): NotificationRedirection[] {
    const entries = this.storage.get<NotificationRedirection[]>(StorageKey.NOTIFICATIONS) ?? [];
    return entries.filter(({ id }) => id !== ID);
  }
}
