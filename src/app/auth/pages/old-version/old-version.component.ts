import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { MarketService } from '../../../device/market.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { SystemMessageComponent } from '../../components/system-message/system-message.component';
import { askAgainOnReturn } from '../../services/ask-again-on-return';

/** This version of the app may no longer be used; the store has a newer one. */
@Component({
  selector: 'app-old-version',
  imports: [RkButtonComponent, SystemMessageComponent, TranslatePipe],
  template: `
    <app-system-message icon="upgrade_hi_light" [title]="title()" [description]="description()">
      <rk-button rk-primary (triggerClick)="onOpenMarket()">{{ 'buttons.update' | translate }}</rk-button>
    </app-system-message>
  `,
})
export class OldVersionComponent {
  private readonly constants = inject(CatalogConstants);
  private readonly market = inject(MarketService);

  protected readonly title = this.constants.oldVersionTitle;
  protected readonly description = this.constants.oldVersionDescription;

  constructor() {
    askAgainOnReturn();
  }

  protected onOpenMarket(): void {
    this.market.handleMarketOpening();
  }
}
