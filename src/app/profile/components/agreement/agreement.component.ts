import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ExpensesIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';

/** What a contract number has agreed to on top of the contract, and for how long. */
@Component({
  selector: 'app-agreement',
  imports: [RkIconComponent, TranslatePipe],
  template: `
    @if (agreement(); as agreement) {
      <rk-icon [name]="icon" />
      <div>
        <h3>{{ agreement.additionalAgreementName }}</h3>
        <p>
          <b>{{ 'profile.agreement-date' | translate }}</b> {{ agreement.additionalAgreementEndDate }}
        </p>
        <p>{{ 'profile.agreement-info' | translate }}</p>
      </div>
    }
  `,
  styleUrl: './agreement.component.scss',
})
export class AgreementComponent {
  readonly agreement = input<{
    readonly additionalAgreementName?: string;
    /** The day in the form in which it is shown. */
    readonly additionalAgreementEndDate?: string | null;
  } | null>();

  protected readonly icon = ExpensesIcon.name;

  constructor() {
    inject(IconRegistry).registerIcon([ExpensesIcon]);
  }
}
