/*
 * Draws a button for each number and emits the entry behind the one that is pressed. It is the
 * same object that came in, which lets the parent compare it by identity. The entries are tracked
 * by `id`, so no two should share one.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { OWN_NUMBER } from '../../../core/session/session-account';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';

/** The numbers that a question may be about. */
@Component({
  selector: 'app-chat-phones',
  imports: [FormatPhonePipe, RkRippleDirective, TranslatePipe],
  template: `
    @for (phone of phones(); track phone.id) {
      <button type="button" rkRipple (click)="triggerSelection.emit(phone)">
        <span class="name">{{ phone.text === ownNumber ? (ownNumber | translate) : phone.text }}</span>
        <span class="number">{{ phone.id | formatPhone }}</span>
      </button>
    }
  `,
  styleUrl: './chat-phones.component.scss',
})
export class ChatPhonesComponent {
  readonly phones = input.required<readonly RelatedPartyEntry[]>();
  readonly triggerSelection = output<RelatedPartyEntry>();

  /**
   * An entry with this `text` carries a translation key instead of a name, so the template
   * translates it.
   */
  protected readonly ownNumber = OWN_NUMBER;
}
