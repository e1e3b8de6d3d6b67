import { Service, signal } from '@angular/core';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { getFormatPhone, phoneWithCountryCode } from '../../core/common/phone-number';

/** Who talks with whom. */
@Service()
export class ChatPartiesService {
  /** The number that the question is about. */
  readonly phone = signal<RelatedPartyEntry | null>(null);
  /** As the subscriber sees him. */
  operatorNickname = '';
  /** The operator's statistic knows the chat by this, also after its end. */
  chatId = '';

  /** The account lists numbers in two forms. */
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
