import { Component, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { AddonItem } from '../../../addons/tables/addon-item';
import { Routes } from '../../../core/tables/routes';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';

/** Being built. */
@Component({
  selector: 'app-tariff',
  imports: [RkEmptyPageComponent, TranslatePipe],
  template: `<rk-empty-page icon="tech_work_hi_light" [message]="'products.soon' | translate" />`,
})
export class TariffComponent {
  /** Null until they are known. */
  readonly recommendedServices = input<readonly AddonItem[] | null>(null);

  private readonly navigation = inject(NavController);

  onNavigateToPlans(): void {
    void this.navigation.navigateForward(Routes.main.pages.plans.url);
  }
}
