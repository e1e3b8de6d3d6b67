import { Service, inject } from '@angular/core';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { MINUTE_MS } from '../../core/common/times';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PushActionCode } from '../../device/notifications/tables/push-action-code';
import { PermissionService } from '../../device/permissions/permission.service';
import { PermissionStatus } from '../../device/tables/permission';
import { ChatSender } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';

/** The subscriber is warned this many minutes before the chat ends. */
const WARNING = 2;
/** Milliseconds by which the phone's reminder follows the message in the chat. */
const REMINDER_DELAY = 5000;

/** Limits the time of a chat and the number of its texts, and says something when no agent comes. */
@Service()
export class ChatLimitsService {
  private readonly catalog = inject(CatalogService);
  private readonly messages = inject(ChatMessagesService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly permissions = inject(PermissionService);
  private readonly store = inject(ChatStoreService);
  private readonly wording = inject(WordingService);

  private timeLimit?: ReturnType<typeof setTimeout>;
  private waiting?: ReturnType<typeof setTimeout>;
  private reminder?: Date;
  private start = 0;
  private texts = 0;
  private isRunning = false;
  private isCounting = false;
  /** Messages that were due while the line was broken. */
  private missed: (() => void)[] = [];

  isAppActive = true;

  begin(): void {
    this.end();
    this.start = Date.now();
    this.texts = 0;
    this.isCounting = false;
  }

  /** Messages about agents and the time left wait until the support centre can be reached. */
  setRunning(isRunning: boolean): void {
    this.isRunning = isRunning;
    if (!isRunning) return;
    if (!this.isCounting) this.count();
    for (const notice of this.missed.splice(0)) notice();
  }

  end(): void {
    clearTimeout(this.timeLimit);
    this.missed = [];
    this.stopWaiting();
  }

  private count(): void {
    this.isCounting = true;
    const minutes = this.setting(SettingKey.CHAT_TIME_LIMIT);
    if (minutes > WARNING) {
      const end = Date.now() + minutes * MINUTE_MS;
      // a phone that was asleep may run this only after the end
      const warn = () => Date.now() < end && this.say(this.wording.getWording(LinkKey.CHAT_TIME_LIMIT).link);
      this.timeLimit = setTimeout(() => this.whenRunning(warn), (minutes - WARNING) * MINUTE_MS);
    }
    // an agent may have arrived before the chat was known to have begun
    if (this.isWaiting) this.waitForOperator(this.setting(SettingKey.CHAT_WAITING_OPERATOR_TIME) * MINUTE_MS);
  }

  /** Stops waiting for an agent: one has come, or none will. */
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
      this.say(this.wording.getWording(LinkKey.CHAT_MESSAGE_LIMIT).link);
    }
  }

  /** The last message of the chat: an excuse if no agent has come in time, else a goodbye. */
  farewell(): string {
    const patience = this.setting(SettingKey.CHAT_TIME_OUT) * MINUTE_MS;
    const isInVain = this.isWaiting && Date.now() >= this.start + patience;
    return isInVain
      ? this.wording.getWording(LinkKey.CHAT_TIME_OUT).link
      : this.wording.getWording(LinkKey.CHAT_BYE).name;
  }

  isRateAllowed(agentMessages: number): boolean {
    return !this.isWaiting && agentMessages >= this.setting(SettingKey.RATE_AFTER_CHAT_MESSAGE);
  }

  private get isWaiting(): boolean {
    return this.store.get('operatorStatus') === ChatConnectionState.CONNECTION;
  }

  private waitForOperator(patience: number): void {
    if (Number.isNaN(patience)) return;
    const text = this.wording.getWording(LinkKey.CHAT_WAITING_OPERATOR_TEXT).name;
    const reminder = new Date(Date.now() + patience + REMINDER_DELAY);
    this.reminder = reminder;
    this.notifications
      .generateLocalNotification('', text, reminder.getTime(), reminder, PushActionCode.CHAT)
      .subscribe();
    if (!patience) return;
    const comfort = () => {
      if (!this.isWaiting) return;
      this.say(text);
      if (this.isAppActive) this.stopWaiting();
      this.offerNotifications();
    };
    this.waiting = setTimeout(() => this.whenRunning(comfort), patience);
  }

  private whenRunning(notice: () => void): void {
    if (this.isRunning) notice();
    else this.missed.push(notice);
  }

  private offerNotifications(): void {
    const text = this.wording.getWording(LinkKey.CHAT_WAITING_OPERATOR_PUSH).name;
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

  /** A limit that the operator has not set is NaN, which switches off whatever depends on it. */
  private setting(key: SettingKey): number {
    const value = this.catalog.settings()[key];
    return value === undefined || value === '' ? NaN : Number(value);
  }
}
