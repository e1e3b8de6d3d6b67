import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AddonServices } from '../../../addons/tables/addon-services';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';

/** Being built. */
@Component({
  selector: 'app-add-ons',
  imports: [RkEmptyPageComponent, TranslatePipe],
  template: `<rk-empty-page icon="tech_work_hi_light" [message]="'products.soon' | translate" />`,
})
export class AddOnsComponent {
  /** Null until they are known. */
  readonly addons = input<AddonServices | null>(null);
}
