/*
 * Shows an introduction, one card for Diia, one for BankID and a cancel button. Texts come from
 * the wording keys that the parent passes in, and are computed anew when that input changes. The
 * component decides nothing itself: it emits the chosen action or the cancellation, and the parent
 * checks for the app, reports the event and changes the step.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { StatusComponent } from '../../../shell/status/status.component';
import { WhatUNeedAction, WhatUNeedBlockType } from '../../../shell/step-list/step-list-item';
import { StepListComponent } from '../../../shell/step-list/step-list.component';
import { DiiaAppService } from '../../services/diia-app.service';
import { PersonVerificationWordings } from '../../tables/verification-wordings';

/** Leaves the choice between Diia and BankID. */
@Component({
  selector: 'app-verification-method-selection',
  imports: [RkButtonComponent, RkStickyWrapperComponent, StatusComponent, StepListComponent, TranslatePipe],
  template: `
    <app-status icon="admin_hi_light" [title]="message().name" [description]="message().link" />
    @for (card of cards(); track card.action) {
      <app-step-list
        [items]="[card.item]"
        [type]="actionType"
        [actionType]="card.action"
        [isRippleDisabled]="false"
        (triggerClick)="triggerSelection.emit(card.action)"
      />
    }
    <rk-sticky-wrapper>
      <rk-button actions rk-tertiary (triggerClick)="triggerCancel.emit()">{{
        'buttons.cancel' | translate
      }}</rk-button>
    </rk-sticky-wrapper>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-12);
    }

    app-status {
      margin-block: var(--space-16);
    }
  `,
})
export class VerificationMethodSelectionComponent {
  readonly wordings = input.required<PersonVerificationWordings['methodSelection']>();

  /**
   * Emits the action of the tapped card. Whether Diia is installed has not been checked at this
   * point.
   */
  readonly triggerSelection = output<WhatUNeedAction>();
  readonly triggerCancel = output();

  private readonly app = inject(DiiaAppService);
  private readonly wording = inject(WordingService);

  protected readonly actionType = WhatUNeedBlockType.ACTION;
  protected readonly message = computed(() => this.wording.getWording(this.wordings().contentMessage));
  /**
   * Diia comes first, then BankID. The template makes a separate one-item list of each card, so a
   * tap can emit that card's own action, and it tracks them by action, which therefore has to
   * differ between cards.
   */
  protected readonly cards = computed(() => [
    this.card(WhatUNeedAction.DIIA, this.wordings().confirmationDiia, this.app.picture),
    this.card(
      WhatUNeedAction.BANK_ID,
      this.wordings().confirmationBankId,
      '/assets/images/others/bank-id.svg',
    ),
  ]);

  /**
   * A wording is a pair of name and link; here the name serves as the title and the link as the
   * description, not as an address to open.
   */
  private card(action: WhatUNeedAction, key: LinkKey, imageUrl: string) {
    const { name: title, link: description } = this.wording.getWording(key);
    return { action, item: { imageUrl, title, description, isTitleBold: true } };
  }
}
