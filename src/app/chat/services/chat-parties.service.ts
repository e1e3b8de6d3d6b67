import { Service, signal } from '@angular/core';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { getFormatPhone, phoneWithCountryCode } from '../../core/common/phone-number';

/** Who takes part in the chat: the number it is about, and the agent. */
@Service()
export class ChatPartiesService {
  /** The number that the question is about. */
  readonly phone = signal<RelatedPartyEntry | null>(null);
  /** The agent's name, as the subscriber sees it. */
  operatorNickname = '';
  /** The id of the chat in the operator's statistic, which needs it after the end too. */
  chatId = '';

  /** The number as nine digits: the account lists numbers with and without their country code. */
  get number(): string {
    return getFormatPhone(this.phone()?.id);
  }

  get chatNumber(): string {
    return phoneWithCountryCode(this.phone()?.id);
  }

  forget(): void {
    this.phone.set(null);
    this.operatorNickname = '';
    this.chatId = '';
  }
}
