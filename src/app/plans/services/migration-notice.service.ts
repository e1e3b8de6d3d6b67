/*
 * Turns the blockers of a number into one notice, held in a signal, and carries out what its
 * button offers: the chat during grace barring, or a reminder for the first day after billing.
 * `follow` has to come before `accept`, which decides by the notice that is showing. Once a
 * reminder is set, its moment is kept in storage, so that a later `follow` in the same billing
 * period shows the promise instead of the button.
 */
import { Service, inject, signal } from '@angular/core';
import { Observable, filter, map, switchMap } from 'rxjs';
import { kyivClock } from '../../core/common/kyiv-time';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { RedirectionService } from '../../device/links/redirection.service';
import {
  LocalNotificationService,
  NotificationRedirection,
} from '../../device/notifications/local-notification.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { PermissionStatus } from '../../device/tables/permission';
import { MigrationBlockers, afterBilling, readBillingPeriod } from './migration-blockers';

const NOTIFY_CARD_STATE = 'migration_notify_card_state';
const CHAT = '/chat';

/** Why a contract has to wait, and what can be done about it. Texts are translation keys or markup. */
export interface MigrationNotice {
  readonly title: string;
  readonly content: string;
  /** Missing where the subscriber can only wait. */
  readonly buttonText?: string;
}

/** What a reminder hands to the plans page. */
export interface PlansOpening {
  readonly prpToPopMigration?: boolean;
}

const GRACE: MigrationNotice = {
  title: 'plans.notify-card.grace-barring.title',
  content: 'plans.notify-card.grace-barring.content',
  buttonText: 'plans.notify-card.grace-barring.button-text',
};
const WE_WILL_INFORM: MigrationNotice = { title: '', content: 'plans.notify-card.we-will-inform' };

/** Tells why a contract is not to be had today, and offers a reminder or help. */
@Service()
export class MigrationNoticeService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly permissions = inject(PermissionService);
  private readonly redirection = inject(RedirectionService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  private readonly current = signal<MigrationNotice | null>(null);
  readonly notice = this.current.asReadonly();

  /**
   * Null clears the notice but keeps the stored moment, so a reminder that was set is still known
   * when the blockers come back.
   */
  follow(blockers: MigrationBlockers | null): void {
    this.current.set(this.noticeOf(blockers));
    // a new reminder can be set in the next billing period
    if (blockers && !blockers.isBilling) this.storage.remove(NOTIFY_CARD_STATE);
  }

  accept(): void {
    // Compared by identity: `noticeOf` hands out the constant itself, and a copy of it would fall
    // through to the reminder.
    if (this.notice() === GRACE) {
      this.analytics.logEvent(PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_BLOCKED_HELP);
      return this.redirection.checkRedirectUrl(CHAT);
    }
    this.analytics.logEvent(PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_REMIND_OK);
    // Unless the permission is granted, the filter lets nothing through: no reminder is set,
    // nothing is stored, and the notice keeps its button.
    this.permissions
      .getPushNotificationAuthorizationStatus()
      .pipe(
        filter((status) => status === PermissionStatus.GRANTED),
        switchMap(() => {
          const setting = this.catalog.settings()[SettingKey.PRP_TO_POP_MIGRATION_BILLING_PERIOD];
          // The day is taken from the clock in Kyiv. With "1,2,3,-5" on 30 January the end of the
          // month counts, so the reminder falls on 4 February.
          const at = afterBilling(readBillingPeriod(String(setting ?? '')), kyivClock(new Date()));
          return this.remind(at).pipe(map(() => at));
        }),
      )
      .subscribe((at) => {
        // Reached only after the notification call has emitted, so a reminder that failed is not
        // promised. Milliseconds are stored because `noticeOf` compares them with Date.now().
        this.storage.set(NOTIFY_CARD_STATE, at.getTime());
        this.current.set(WE_WILL_INFORM);
      });
  }

  /**
   * The order matters. A number that is too new or has an excluded plan gets no notice, even on a
   * billing day, and grace barring goes before billing when both hold.
   */
  private noticeOf(blockers: MigrationBlockers | null): MigrationNotice | null {
    if (!blockers || blockers.isExperience || blockers.isPlan) return null;
    if (blockers.isGrace) return GRACE;
    if (!blockers.isBilling) return null;
    // a reminder was set for this billing period
    if (Date.now() < (this.storage.get<number>(NOTIFY_CARD_STATE) ?? 0)) return WE_WILL_INFORM;
    return {
      title: 'plans.notify-card.billing-period.title',
      content: this.wording.getWording(LinkKey.PRP_TO_POP_MIGRATION_BILLING_PERIOD_ERROR).link,
      buttonText: 'plans.notify-card.billing-period.button-text',
    };
  }

  /** A tap on the reminder opens the contracts. */
  private remind(at: Date): Observable<void> {
    const { name, link } = this.wording.getWording(LinkKey.PRP_TO_POP_MIGRATION_PUSH_REMINDER);
    // The stored entry and the notification share this id, which links the reminder to its
    // redirection. The earlier entries are written back too, as `set` gets the whole list.
    const id = Date.now();
    const entries = this.storage.get<NotificationRedirection[]>(StorageKey.NOTIFICATIONS) ?? [];
    const urlParams: PlansOpening = { prpToPopMigration: true };
    this.storage.set(StorageKey.NOTIFICATIONS, [
      ...entries,
      { id, redirection: { url: Routes.main.pages.plans.url, urlParams } },
    ]);
    return this.notifications.generateLocalNotification(name, link, id, at);
  }
}
