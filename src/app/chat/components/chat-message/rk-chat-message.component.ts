/*
 * Draws one message from its inputs and reports what the subscriber does with it through outputs,
 * without acting on it. The sender decides the host's class by way of `sides`, and goes to
 * `toMarkup` together with the text.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ClockIcon, RefreshIcon } from '../../../kit/icons/app-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { RkLongPressDirective } from '../../../shell/long-press/rk-long-press.directive';
import { toMarkup } from '../../services/chat-markup';
import { ChatMessage, ChatSender, MessageDeliveryState } from '../../tables/chat-message';
import { ChatClockPipe } from './chat-clock.pipe';
import { MessagePosition } from './message-position';

/** One message: a bubble on the side of whoever speaks, a notice, or the card at the end of the chat. */
@Component({
  selector: 'rk-chat-message',
  imports: [ChatClockPipe, RkIconComponent, RkLongPressDirective, RkNotifyCardComponent, TranslatePipe],
  templateUrl: './rk-chat-message.component.html',
  styleUrl: './rk-chat-message.component.scss',
  host: { '[class]': 'side()' },
})
export class RkChatMessageComponent {
  readonly message = input.required<ChatMessage>();
  /**
   * `'first'` is also what `positionOf` gives for a message that stands alone.
   */
  readonly position = input<MessagePosition>('first');
  readonly canResend = input(false, { transform: booleanAttribute });

  readonly triggerClipboard = output();
  readonly triggerPush = output();
  readonly triggerResend = output();
  readonly triggerRate = output();
  readonly triggerClose = output();

  protected readonly senders = ChatSender;
  protected readonly states = MessageDeliveryState;
  protected readonly clockIcon = ClockIcon.name;
  protected readonly refreshIcon = RefreshIcon.name;
  /**
   * Computed, so that the text is converted again only when the message changes and not each time
   * the view is checked.
   */
  protected readonly markup = computed(() => toMarkup(this.message().text, this.message().sender));
  protected readonly side = computed(() => sides[this.message().sender]);
}

/**
 * The type asks for an entry for each sender, so a new `ChatSender` without a side does not
 * compile. The constant may stand below the class because it is read only when `side` is first
 * computed, after the module has loaded.
 */
const sides: Readonly<Record<ChatSender, string>> = {
  [ChatSender.AGENT]: 'left',
  [ChatSender.CLIENT]: 'right',
  [ChatSender.SYSTEM]: 'system',
  [ChatSender.SYSTEM_PUSH]: 'system',
  [ChatSender.SYSTEM_ENDED]: 'ended',
};
