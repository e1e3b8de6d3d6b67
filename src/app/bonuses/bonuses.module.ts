import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { BonusesComponent } from './pages/bonuses/bonuses.component';

const routes: Routes = [
  { path: '', component: BonusesComponent },
  {
    path: 'details',
    loadComponent: () =>
      import('./pages/bonuses-detail/bonuses-detail.component').then((file) => file.BonusesDetailComponent),
  },
  {
    path: 'history',
    loadComponent: () =>
      import('./pages/bonuses-history/bonuses-history.component').then(
        (file) => file.BonusesHistoryComponent,
      ),
  },
  {
    path: 'partners',
    loadComponent: () =>
      import('./pages/bonuses-partner/bonuses-partner.component').then(
        (file) => file.BonusesPartnerComponent,
      ),
  },
  {
    path: 'promocode',
    loadComponent: () =>
      import('./pages/bonuses-promo-code/bonuses-promo-code.component').then(
        (file) => file.BonusesPromoCodeComponent,
      ),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class BonusesModule {}
