import { NgModule } from '@angular/core';
import { OnDemandModule } from '../core/common/module-injector.service';
import { AddAccountComponent } from './components/add-account/add-account.component';

/** Adding a number, drawn within the page that asks for it. */
@NgModule({})
export class AddAccountModule implements OnDemandModule {
  resolveComponent(): typeof AddAccountComponent {
    return AddAccountComponent;
  }
}
