/*
 * Wraps three side tasks of a registration, each returned as an observable for the caller to
 * subscribe to. The statistic and the add-on's state are handed on to other services. The reminder
 * lives in two places, as a planned local notification and as an entry in storage, tied together
 * by one id.
 */
import { Injector, Service, inject } from '@angular/core';
import { Observable, defer, switchMap, tap } from 'rxjs';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { Environment } from '../../core/common/environment';
import { MINUTE_MS } from '../../core/common/times';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChannelId } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { ServiceActionState } from '../../core/tables/service-order';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import {
  LocalNotificationService,
  ServiceReminder,
} from '../../device/notifications/local-notification.service';
import { DiiaAddon } from '../tables/diia';

/**
 * The table holds the id as text. It is converted once, because the strict comparison in `remind`
 * would never match a string with a stored number.
 */
const REMINDER_ID = Number(DiiaAddon.TEMPLATE_ID);
const REMINDER_DELAY = 10 * MINUTE_MS;

/** What goes along with the registration of a number: the statistic, its add-on in the catalogue, and a reminder. */
@Service()
export class RegistrationSideWorkService {
  private readonly injector = inject(Injector);
  private readonly notifications = inject(LocalNotificationService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  setStatistic(operationId: StatisticOperation, details: StatisticRecord = {}): Observable<boolean> {
    // `details` comes last, so it can add fields such as `serviceCode` and also replace the
    // defaults before it.
    return this.statistic.set([
      { operationId, imei: Environment.version, pageId: ChannelId.CHANNEL_ID, ...details },
    ]);
  }

  /** Shows at the add-on in the catalogue whether the registration can be continued. */
  markAddon(isBegun: boolean): Observable<unknown> {
    const process = isBegun ? ServiceActionState.CONTINUE : ServiceActionState.DISABLE;
    // `defer` holds the import back until somebody subscribes. The service's class is known only
    // after loading, when `inject()` can no longer be used, hence the stored injector.
    return defer(() => import('../../addons/services/addons-activation.service')).pipe(
      switchMap(({ AddonsActivationService }) =>
        this.injector.get(AddonsActivationService).setActivationProcess(process, DiiaAddon.DIIA),
      ),
    );
  }

  /** Plans a reminder for somebody who leaves before the last step. */
  remind(): Observable<unknown> {
    const { name, link } = this.wording.getWording(LinkKey.PERSONAL_CONFIRM_PUSH);
    // Counted from the call, not from the subscription: called at 12:00, it gives 12:10.
    const at = new Date(Date.now() + REMINDER_DELAY);
    return this.notifications.generateLocalNotification(name, link, REMINDER_ID, at).pipe(
      tap(() => {
        const reminders = this.storage.get<ServiceReminder[]>(StorageKey.SERVICE_NOTIFICATION) ?? [];
        // An older entry with the same id is dropped first, so repeated reminders leave one unread
        // entry, at the end of the list.
        this.storage.set(StorageKey.SERVICE_NOTIFICATION, [
          ...reminders.filter(({ templateId }) => templateId !== REMINDER_ID),
          { id: DiiaAddon.DIIA, templateId: REMINDER_ID, isRead: false, isServiceDetail: true },
        ]);
      }),
    );
  }

  cancelReminder(): Observable<unknown> {
    return this.notifications.cancelScheduledNotification(REMINDER_ID);
  }
}
