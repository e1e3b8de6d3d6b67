/*
 * Starts the chat about a number: it stores the number, puts the shared store into its connecting
 * state, rebuilds the list from storage and appends the greeting. The order counts, because the
 * storage key of the history comes from the number, and restoring replaces the whole list, so a
 * greeting added earlier would be lost.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { OWN_NUMBER } from '../../core/session/session-account';
import { WordingService } from '../../core/settings/wording.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { LinkKey } from '../../core/tables/link-key';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { ChatSender } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';
import { ChatPartiesService } from './chat-parties.service';

/** Opens a chat for a number, with a greeting below the earlier messages. */
@Service()
export class ChatOpeningService {
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly messages = inject(ChatMessagesService);
  private readonly parties = inject(ChatPartiesService);
  private readonly store = inject(ChatStoreService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  open(phone: RelatedPartyEntry): void {
    this.parties.phone.set(phone);
    this.store.set('operatorStatus', ChatConnectionState.CONNECTION);
    this.store.set('isChatInit', true);
    this.messages.restore();
    const name: string | undefined =
      phone.text === OWN_NUMBER ? this.translate.instant(OWN_NUMBER) : phone.text;
    // A missing or empty name is filtered out, so the text is then the formatted number alone,
    // without an empty first line.
    this.messages.add({
      sender: ChatSender.CLIENT,
      text: [name, this.formatPhone.transform(phone.id)].filter(Boolean).join('\n'),
      isGreeting: true,
    });
    const text = this.wording.getWording(LinkKey.CHAT_HELLO).name;
    // An empty wording leaves only the first greeting. This one adds to the unread count unless
    // the subscriber sees the end of the list.
    if (text) this.messages.add({ sender: ChatSender.SYSTEM, text, isGreeting: true });
  }
}
