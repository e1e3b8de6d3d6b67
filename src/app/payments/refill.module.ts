import { NgModule } from '@angular/core';
import { DrawerModule } from '../kit/drawer/module-drawer-injector.service';
import { RefillComponent } from './components/refill/refill.component';

/** The top-up, shown in a drawer over any page. */
@NgModule({})
export class RefillModule implements DrawerModule {
  getComponent(): typeof RefillComponent {
    return RefillComponent;
  }
}
