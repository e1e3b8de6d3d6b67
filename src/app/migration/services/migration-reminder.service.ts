/*
 * Keeps at most one reminder per stored contract. `schedule` takes back the earlier one, then
 * stores the id of the new one in the memory service, where `cancel` finds it again. So `cancel`
 * has to run before the stored contract is cleared, as the id goes with it.
 */
import { Service, inject } from '@angular/core';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { generateNotificationId } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';
import { MINUTE_MS } from '../../core/common/times';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { SettingKey } from '../../core/tables/setting-key';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';

/**
 * Minutes to wait if the settings give no readable number.
 */
const DELAY = 10;

/** Reminds of a contract that was left on the way. A tap opens the app, which knows where to go on. */
@Service()
export class MigrationReminderService {
  private readonly catalog = inject(CatalogService);
  private readonly memory = inject(MigrationMemoryService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly wording = inject(WordingService);

  schedule(step: PrpToPopMigrationStep): void {
    this.cancel();
    const isPaymentDue = step === PrpToPopMigrationStep.REFILL;
    const key = isPaymentDue
      ? LinkKey.PRP_TO_POP_NEED_TOP_UP_PUSH_REMINDER
      : LinkKey.PRP_TO_POP_PUSH_REMINDER;
    const { name, link } = this.wording.getWording(key);
    // Only a missing value falls back to `DELAY`; a 0 would be kept. With 10 minutes the
    // notification is due 600,000 milliseconds from now.
    const minutes =
      readPrice(this.catalog.settings()[SettingKey.PRP_TO_POP_MIGRATION_TIME_LIMIT_PUSH]) ?? DELAY;
    const pushId = generateNotificationId();
    const at = new Date(Date.now() + minutes * MINUTE_MS);
    this.memory.update({ pushId });
    this.notifications.generateLocalNotification(name, link, pushId, at).subscribe();
  }

  cancel(): void {
    const id = this.memory.info?.pushId;
    // Compared with `undefined`, so that an id of 0 would be cancelled, too.
    if (id === undefined) return;
    // The id is dropped at once, so a second call returns early.
    this.memory.update({ pushId: undefined });
    this.notifications.cancelScheduledNotification(id).subscribe();
  }
}
