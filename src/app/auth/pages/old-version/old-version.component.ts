import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { Routes } from '../../../core/tables/routes';
import { MarketService } from '../../../device/market.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { SystemMessageComponent } from '../../components/system-message/system-message.component';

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
    const navigation = inject(NavController);
    // the way home leads past the version gate, which may have changed its mind
    inject(SharedService)
      .getAppState()
      .pipe(
        filter(({ isActive }) => isActive),
        whileOnView(),
      )
      .subscribe(() => void navigation.navigateRoot(Routes.main.pages.home.url));
  }

  protected onOpenMarket(): void {
    this.market.handleMarketOpening();
  }
}
