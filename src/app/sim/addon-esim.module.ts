import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { AddonEsimComponent } from './pages/addon-esim/addon-esim.component';
import { esimReservationGuard } from './services/esim-reservation.guard';

const routes: Routes = [{ path: '', component: AddonEsimComponent, canActivate: [esimReservationGuard] }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AddonEsimModule {}
