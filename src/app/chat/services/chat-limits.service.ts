import { Service, inject } from '@angular/core';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { LinkEntry, LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PushActionCode } from '../../device/notifications/tables/push-action-code';
import { PermissionService } from '../../device/permissions/permission.service';
import { PermissionStatus } from '../../device/tables/permission';
import { ChatSender } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';

const MINUTE = 60_000;
/** The subscriber is warned this many minutes before the chat ends. */
const WARNING = 2;
/** The phone reminds a little later than the chat itself. */
const REMINDER_DELAY = 5000;

/** How long a chat may take, how much may be written in it, and what is said when nobody comes. */
@Service()
export class ChatLimitsService {
  private readonly catalog = inject(CatalogService);
  private readonly messages = inject(ChatMessagesService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly permissions = inject(PermissionService);
  private readonly store = inject(ChatStoreService);

  private timeLimit?: ReturnType<typeof setTimeout>;
  private waiting?: ReturnType<typeof setTimeout>;
  private reminder?: Date;
  private start = 0;
  private texts = 0;

  isAppActive = true;

  begin(): void {
    this.end();
    this.start = Date.now();
    this.texts = 0;
    const minutes = this.setting(SettingKey.CHAT_TIME_LIMIT);
    if (minutes > WARNING) {
      const end = this.start + minutes * MINUTE;
      this.timeLimit = setTimeout(
        // a phone that has slept may wake up after the end
        () => Date.now() < end && this.say(this.wording(LinkKey.CHAT_TIME_LIMIT)?.link),
        (minutes - WARNING) * MINUTE,
      );
    }
    this.waitForOperator(this.setting(SettingKey.CHAT_WAITING_OPERATOR_TIME) * MINUTE);
  }

  end(): void {
    clearTimeout(this.timeLimit);
    this.stopWaiting();
  }

  /** An agent is there, or will not come any more. */
  stopWaiting(): void {
    clearTimeout(this.waiting);
    if (this.reminder) {
      this.notifications.cancelScheduledNotification(this.reminder.getTime()).subscribe();
    }
    this.reminder = undefined;
  }

  countText(): void {
    this.texts++;
    if (this.texts === this.setting(SettingKey.CHAT_MESSAGE_LIMIT)) {
      this.say(this.wording(LinkKey.CHAT_MESSAGE_LIMIT)?.link);
    }
  }

  /** Who waited in vain is told so. */
  farewell(): string {
    const patience = this.setting(SettingKey.CHAT_TIME_OUT) * MINUTE;
    const isInVain = this.isWaiting && Date.now() >= this.start + patience;
    return (
      (isInVain ? this.wording(LinkKey.CHAT_TIME_OUT)?.link : this.wording(LinkKey.CHAT_BYE)?.name) ?? ''
    );
  }

  isRateAllowed(agentMessages: number): boolean {
    return !this.isWaiting && agentMessages >= this.setting(SettingKey.RATE_AFTER_CHAT_MESSAGE);
  }

  private get isWaiting(): boolean {
    return this.store.get('operatorStatus') === ChatConnectionState.CONNECTION;
  }

  private waitForOperator(patience: number): void {
    if (Number.isNaN(patience)) return;
    const text = this.wording(LinkKey.CHAT_WAITING_OPERATOR_TEXT)?.name ?? '';
    const reminder = new Date(Date.now() + patience + REMINDER_DELAY);
    this.reminder = reminder;
    this.notifications
      .generateLocalNotification('', text, reminder.getTime(), reminder, PushActionCode.CHAT)
      .subscribe();
    if (!patience) return;
    this.waiting = setTimeout(() => {
      if (!this.isWaiting) return;
      this.say(text);
      if (this.isAppActive) this.stopWaiting();
      this.offerNotifications();
    }, patience);
  }

  private offerNotifications(): void {
    const text = this.wording(LinkKey.CHAT_WAITING_OPERATOR_PUSH)?.name;
    if (!text) return;
    this.permissions.getPushNotificationAuthorizationStatus(true).subscribe({
      next: (status) => {
        const isWanted = status !== PermissionStatus.GRANTED && this.isWaiting;
        if (isWanted) this.messages.add({ sender: ChatSender.SYSTEM_PUSH, text });
      },
      error: (error: unknown) => console.warn('The permission for notifications is not known', error),
    });
  }

  private say(text: string | undefined): void {
    if (text) this.messages.add({ sender: ChatSender.SYSTEM, text });
  }

  /** Not a number where the operator has set none: whatever depends on it is off. */
  private setting(key: SettingKey): number {
    const value = this.catalog.settings()[key];
    return value === undefined || value === '' ? NaN : Number(value);
  }

  private wording(key: LinkKey): LinkEntry | undefined {
    return this.catalog.links()[key];
  }
}
