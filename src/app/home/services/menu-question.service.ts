import { Service, inject } from '@angular/core';
import { fillHtml } from '../../core/common/placeholders';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { AppMenuCode } from '../tables/app-menu';

/** What the panel asks before it logs out or ends the sessions on other devices. */
@Service()
export class MenuQuestionService {
  private readonly phones = inject(FormatPhonePipe);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);

  /** The question; for the sessions, also the card that tells of the success. */
  cards(code: AppMenuCode): readonly ConfirmationStep[] {
    return code === AppMenuCode.END_SESSION ? this.endSessions() : this.logOut();
  }

  get failure(): string {
    return this.wording.getWording(LinkKey.MW_SERVER_ERROR).link;
  }

  private logOut(): readonly ConfirmationStep[] {
    return [
      this.card(LinkKey.LOG_OUT, {
        icon: 'logout_hi_light',
        primaryBtn: 'buttons.logout',
        secondaryBtn: 'buttons.cancel',
      }),
    ];
  }

  private endSessions(): readonly ConfirmationStep[] {
    return [
      this.card(LinkKey.KILL_ALL, {
        icon: 'end_session_hi_light',
        primaryBtn: 'buttons.end-sessions',
        secondaryBtn: 'buttons.cancel',
      }),
      this.card(LinkKey.KILL_ALL_SUCCESS, { icon: 'check_hi_light', secondaryBtn: 'buttons.ok' }),
    ];
  }

  private card(key: LinkKey, look: ConfirmationStep): ConfirmationStep {
    const { name, link } = this.wording.getWording(key);
    const phone = this.phones.inText(this.session.getParentSession());
    return { ...look, title: name, description: fillHtml(link, { phone }) };
  }
}
