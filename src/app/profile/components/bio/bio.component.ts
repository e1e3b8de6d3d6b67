import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { OWN_NUMBER, SessionAccount } from '../../../core/session/session-account';
import { AutotestId } from '../../../core/tables/autotest-id';
import { EditIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';

/** Whose number it is, and whether it works. */
@Component({
  selector: 'app-bio',
  imports: [FormatPhonePipe, RkIconComponent, TranslatePipe],
  template: `
    @if (account(); as account) {
      @if (isParent()) {
        <h1>{{ account.text && account.text !== ownNumber ? account.text : (ownNumber | translate) }}</h1>
      } @else {
        <h1>
          <button type="button" (click)="handleNameEdition.emit()">
            {{ account.text || ('profile.add-name' | translate) }}<rk-icon size="20px" [name]="icon" />
          </button>
        </h1>
      }
      <p class="number" [id]="ids.NUMBER_DETAIL_SESSION">{{ account.id || account.msisdn | formatPhone }}</p>
      <p class="status" [id]="ids.NUMBER_DETAIL_STATUS" [class.blocked]="isBlocked()">
        @if (isBlocked() !== null) {
          {{ (isBlocked() ? 'profile.status.blocked' : 'profile.status.active') | translate }}
        }
      </p>
    }
  `,
  styleUrl: './bio.component.scss',
})
export class BioComponent {
  readonly account = input<SessionAccount | null>();
  /** Whether the number is blocked; null while that is not known. */
  readonly isBlocked = input<boolean | null>(null);
  /** The number is the owner's own one, whose name cannot be changed. */
  readonly isParent = input(false, { transform: booleanAttribute });

  readonly handleNameEdition = output();

  protected readonly ids = AutotestId;
  protected readonly ownNumber = OWN_NUMBER;
  protected readonly icon = EditIcon.name;

  constructor() {
    inject(IconRegistry).registerIcon([EditIcon]);
  }
}
