import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';

/** Being built. */
@Component({
  selector: 'app-allowances-details',
  imports: [RkEmptyPageComponent, TranslatePipe],
  template: `<rk-empty-page icon="tech_work_hi_light" [message]="'products.soon' | translate" />`,
})
export class AllowancesDetailsComponent {}
