import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { LinkKey } from '../../core/tables/link-key';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { ChatSender } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';
import { ChatPartiesService } from './chat-parties.service';

/** Greets whoever comes to the chat, below what was said there earlier. */
@Service()
export class ChatOpeningService {
  private readonly catalog = inject(CatalogService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly messages = inject(ChatMessagesService);
  private readonly parties = inject(ChatPartiesService);
  private readonly store = inject(ChatStoreService);
  private readonly translate = inject(TranslateService);

  open(phone: RelatedPartyEntry): void {
    this.parties.phone.set(phone);
    this.store.set('operatorStatus', ChatConnectionState.CONNECTION);
    this.store.set('isChatInit', true);
    this.messages.restore();
    const name = phone.text ? this.translate.instant(phone.text) : '';
    this.messages.add({
      sender: ChatSender.CLIENT,
      text: [name, this.formatPhone.transform(phone.id)].filter(Boolean).join('\n'),
      isGreeting: true,
    });
    const text = this.catalog.links()[LinkKey.CHAT_HELLO]?.name;
    if (text) this.messages.add({ sender: ChatSender.SYSTEM, text, isGreeting: true });
  }
}
