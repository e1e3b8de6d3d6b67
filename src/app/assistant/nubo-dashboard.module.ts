import { NgModule } from '@angular/core';
import { OnDemandModule } from '../core/common/module-injector.service';
import { NuboDashboardComponent } from './components/nubo-dashboard/nubo-dashboard.component';

/** The assistant, drawn within the bottom panel of the home page. */
@NgModule({})
export class NuboDashboardModule implements OnDemandModule {
  resolveComponent(): typeof NuboDashboardComponent {
    return NuboDashboardComponent;
  }
}
