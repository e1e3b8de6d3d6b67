import { Service, inject } from '@angular/core';
import { kyivClock, momentInKyiv } from '../../core/common/kyiv-time';
import { readPrice } from '../../core/common/readers';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import {
  LocalNotificationService,
  ServiceReminder,
} from '../../device/notifications/local-notification.service';
import { SimChangeProductCode } from '../../sim/tables/sim-product-code';
import { warningTime } from './warning-time';

/** Add-ons that belong to a change of SIM card. They end by themselves, and nobody needs to hear of it. */
const EXCLUDED = Object.values(SimChangeProductCode).join();

/** Tells of active add-ons that are about to end. */
@Service()
export class AddonNotificationService {
  private readonly catalog = inject(CatalogService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  generateLocalNotificationForAvailableServices({ myServices = [] }: Partial<AddonServices>): void {
    const excluded = String(this.catalog.settings()[SettingKey.EXCLUDED_ADDONS_FROM_PUSH] || EXCLUDED);
    const known = this.storage.get<ServiceReminder[]>(StorageKey.SERVICE_NOTIFICATION) ?? [];
    // the texts are not there yet: the next look at the add-ons plans them
    if (!this.wording.getWording(LinkKey.END_OF_SERVICE).link) return;
    const added: ServiceReminder[] = [];
    for (const addon of myServices) {
      const { dateTo } = addon.productCharacteristics;
      const templateId = Number(addon.templateId);
      if (!dateTo || isOver(dateTo) || !templateId || excluded.includes(addon.id)) continue;
      if (known.some((reminder) => reminder.templateId === templateId && isStillTrue(reminder, dateTo)))
        continue;
      added.push({ id: addon.id, templateId, isRead: false, dateTo });
      this.schedule(addon, templateId, kyivClock(dateTo));
    }
    const isReplaced = ({ templateId }: ServiceReminder) =>
      added.some((one) => one.templateId === templateId);
    const isDone = ({ isRead, dateTo }: ServiceReminder) => isRead && (!dateTo || isOver(dateTo));
    const kept = known.filter((reminder) => !isDone(reminder) && !isReplaced(reminder));
    this.storage.set(StorageKey.SERVICE_NOTIFICATION, [...added, ...kept]);
  }

  private schedule({ name: serviceName }: AddonItem, id: number, end: Date): void {
    const endsToday = end.toDateString() === kyivClock(new Date()).toDateString();
    const { name, link } = this.wording.getWording(
      endsToday ? LinkKey.END_OF_SERVICE_TODAY : LinkKey.END_OF_SERVICE,
    );
    const text = link.replace('{serviceName}', () => serviceName);
    const window = [
      this.hourOf(SettingKey.END_OF_SERVICE_START_TIME, 10),
      this.hourOf(SettingKey.END_OF_SERVICE_END_TIME, 19),
    ] as const;
    this.notifications
      .generateLocalNotification(name, text, id, warningTime(end, endsToday, window))
      .subscribe();
  }

  private hourOf(key: SettingKey, initial: number): number {
    return readPrice(this.catalog.settings()[key]) || initial;
  }
}

/** A reminder stays known until the last day is over, or whoever has read it would get it again. */
function isOver(dateTo: string): boolean {
  return momentInKyiv(dateTo, 1).getTime() <= Date.now();
}

/**
 * Not true after the add-on was prolonged: it then needs a new reminder. Other kinds of reminders have no
 * end.
 */
function isStillTrue({ dateTo: end }: ServiceReminder, dateTo: string): boolean {
  return end === undefined || end === dateTo;
}
