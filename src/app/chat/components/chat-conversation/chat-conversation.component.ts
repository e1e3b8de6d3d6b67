/*
 * Joins the parts of a conversation to the services behind them and keeps no state of its own.
 * Texts from the field go to `ChatBayeuxService`, and a wish for a photo goes to
 * `ChatPhotoService`. The wishes to rate or to close come from the list and are passed on to the
 * parent. Each change in the field scrolls the list to its end.
 */
import { Component, inject, output } from '@angular/core';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { ChatConnectionState } from '../../../core/tables/chat';
import { ChatBayeuxService } from '../../services/chat-bayeux.service';
import { ChatMessagesService } from '../../services/chat-messages.service';
import { ChatPhotoService } from '../../services/chat-photo.service';
import { RkAgentStatusComponent } from '../agent-status/rk-agent-status.component';
import { RkChatInputFieldComponent } from '../chat-input-field/rk-chat-input-field.component';
import { ChatMessageListComponent } from '../chat-message-list/chat-message-list.component';

/** The agent's state, the messages, and the field for the next one. */
@Component({
  selector: 'app-chat-conversation',
  imports: [ChatMessageListComponent, RkAgentStatusComponent, RkChatInputFieldComponent],
  template: `
    <rk-agent-status [status]="status() ?? states.CONNECTION" />
    <app-chat-message-list #list (triggerRate)="triggerRate.emit()" (triggerClose)="triggerClose.emit()" />
    <rk-chat-input-field
      [disabled]="!chat.takesTexts()"
      [(text)]="draft"
      (triggerSubmit)="chat.handleSendingMessage($event)"
      (triggerGallery)="photos.handleSendingPhoto()"
      (triggerChange)="list.scrollToEnd()"
    />
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      flex-direction: column;
      height: 100%;
      padding-bottom: calc(var(--keyboard, 0px) + var(--sab));
    }
  `,
})
export class ChatConversationComponent {
  readonly triggerRate = output();
  readonly triggerClose = output();

  protected readonly chat = inject(ChatBayeuxService);
  /**
   * The signal belongs to the messages service and is bound both ways, so the field writes
   * straight into it and this component holds no copy.
   */
  protected readonly draft = inject(ChatMessagesService).draft;
  protected readonly photos = inject(ChatPhotoService);
  protected readonly states = ChatConnectionState;
  /**
   * May have no value yet, in which case the template falls back on `CONNECTION`.
   */
  protected readonly status = inject(ChatStoreService).shownStatus;
}
