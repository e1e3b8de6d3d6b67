import { Service, inject } from '@angular/core';
import { Observable, catchError, ignoreElements, merge, of } from 'rxjs';
import { SessionService } from '../../core/session/session.service';
import { AddonServices } from '../../core/tables/addon-services';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { AddonNotificationService } from './addon-notification.service';
import { LongAbsenceReminderService } from './long-absence-reminder.service';

/** The id of the notification about a birthday gift. It is removed, as home shows the gift. */
const BIRTHDAY = 0;

/** Keeps what the phone reminds of by itself in line with what the subscriber knows already. */
@Service()
export class HomeRemindersService {
  private readonly addons = inject(AddonNotificationService);
  private readonly longAbsence = inject(LongAbsenceReminderService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly session = inject(SessionService);

  /** Goes on for as long as home is open. */
  follow(): Observable<never> {
    return merge(
      this.notifications.cancelScheduledNotification(BIRTHDAY),
      this.longAbsence.handleNotifications(),
    ).pipe(
      catchError(() => of(null)),
      ignoreElements(),
    );
  }

  /** Only for the owner's add-ons, as the phone with its notifications is the owner's. */
  remindOfAddons(services: AddonServices): void {
    if (this.session.isParentSession) this.addons.generateLocalNotificationForAvailableServices(services);
  }
}
