/*
 * Groups the messages by day in a reversed scroll area and tells the messages service whether they
 * are being read. That depends on whether the list is near its end, which scrolling changes, and
 * on whether something covers the chat, which is asked after each navigation. Copying a text and
 * sending it again are handed on to services.
 */
import { Component, ElementRef, OnDestroy, computed, inject, output, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { formatDay } from '../../../core/common/dates';
import { injectOnView } from '../../../core/common/on-view';
import { ClipboardService } from '../../../device/clipboard.service';
import { PermissionService } from '../../../device/permissions/permission.service';
import { ClockIcon, RefreshIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ScrollButtonComponent } from '../../../shell/scroll-button/scroll-button.component';
import { ChatBayeuxService } from '../../services/chat-bayeux.service';
import { ChatMessagesService } from '../../services/chat-messages.service';
import { ChatPhotoService } from '../../services/chat-photo.service';
import { ChatMessage, ChatSender } from '../../tables/chat-message';
import { positionOf } from '../chat-message/message-position';
import { RkChatMessageComponent } from '../chat-message/rk-chat-message.component';

/** Pixels from the end within which the list follows new messages. Further up it stays where it is. */
const END = 100;

/** The conversation, day by day. It stays at its end unless somebody reads further up. */
@Component({
  selector: 'app-chat-message-list',
  imports: [RkChatMessageComponent, RkSpinnerComponent, ScrollButtonComponent, TranslatePipe],
  templateUrl: './chat-message-list.component.html',
  styleUrl: './chat-message-list.component.scss',
})
export class ChatMessageListComponent implements OnDestroy {
  readonly triggerRate = output();
  readonly triggerClose = output();

  private readonly clipboard = inject(ClipboardService);
  private readonly messages = inject(ChatMessagesService);
  private readonly permissions = inject(PermissionService);
  private readonly store = inject(ChatStoreService);

  protected readonly chat = inject(ChatBayeuxService);
  protected readonly isImageSelected = inject(ChatPhotoService).isImageSelected;
  protected readonly isTyping = this.messages.isTyping;
  protected readonly unread = this.store.unread;
  /**
   * True at first because a reversed list starts at its end, with `scrollTop` at 0.
   */
  protected readonly isAtEnd = signal(true);
  /**
   * The map keeps the days in the order of their first message, and the messages of a day in the
   * order they came. `positionOf` needs this, as it compares neighbours. Two messages of one day
   * and one of the next give two groups, of two and of one.
   */
  protected readonly days = computed(() => {
    const days = new Map<string, ChatMessage[]>();
    for (const message of this.messages.messages()) {
      const day = formatDay(new Date(message.utcTime));
      days.set(day, [...(days.get(day) ?? []), message]);
    }
    return [...days].map(([day, messages]) => ({ day, messages }));
  });
  protected readonly positionOf = positionOf;

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  constructor() {
    inject(IconRegistry).registerIcon([ClockIcon, RefreshIcon]);
    this.messages.setRead(true);
    const isOnView = injectOnView();
    // Asked only once a navigation has ended, when it is settled which page is on view.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.follow(!isOnView()));
  }

  ngOnDestroy(): void {
    // The flag is kept in the store and not here: left at true, it would still say that the chat
    // is covered after the list is gone.
    this.store.isCovered.set(false);
    this.messages.setRead(false);
  }

  /** Scrolls without a motion, which would stop when the field below grows. */
  scrollToEnd(): void {
    this.area().nativeElement.scrollTo({ top: 0 });
  }

  protected leaveForEnd(): void {
    // the button is removed at the end of the list, and would take the focus with it
    if (document.activeElement?.closest('app-scroll-button')) this.focusList();
    this.scrollToEnd();
  }

  protected resend(message: ChatMessage): void {
    // the button is removed with the failed message, and would take the focus with it
    this.focusList();
    this.chat.handleResendingMessage(message);
  }

  /** The list is reversed: `scrollTop` is 0 at its end, and negative further up. */
  protected onScroll({ scrollTop }: HTMLElement): void {
    // With `END` at 100, a `scrollTop` of -40 still counts as the end, while -100 does not.
    const isAtEnd = scrollTop > -END;
    // Scroll events come in quick succession. Only those that cross the border go any further.
    if (isAtEnd === this.isAtEnd()) return;
    this.isAtEnd.set(isAtEnd);
    this.messages.setRead(isAtEnd);
  }

  private follow(isCovered: boolean): void {
    this.store.isCovered.set(isCovered);
    // Coming back to the chat marks it as read only if the list is at its end, since newer
    // messages may be out of sight for somebody who had scrolled up.
    this.messages.setRead(!isCovered && this.isAtEnd());
  }

  private focusList(): void {
    // Focus alone could make the browser scroll, and the reader would lose his place.
    this.area().nativeElement.focus({ preventScroll: true });
  }

  protected copy({ text, sender }: ChatMessage): void {
    // The subscriber's own text is taken literally, as parsing would swallow words that he put
    // between angle brackets. Texts from other senders are read as HTML, and only their words are
    // kept. In both, each run of spaces and line breaks becomes one space.
    const isPlain = sender === ChatSender.CLIENT;
    const words = isPlain ? text : new DOMParser().parseFromString(text, 'text/html').body.textContent;
    this.clipboard.copy(words.replace(/\s+/g, ' '), 'clipboard-chat-message');
  }

  protected allowNotifications(): void {
    // The answer is not used here. The empty handler keeps a failure from being thrown as an
    // unhandled error.
    this.permissions.getPushNotificationAuthorizationStatus().subscribe({ error: () => undefined });
  }
}
