import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { OffersComponent } from './pages/offers/offers.component';

const routes: Routes = [
  { path: '', component: OffersComponent },
  {
    path: 'details',
    loadComponent: () =>
      import('./pages/offers-details/offers-details.component').then((file) => file.OffersDetailsComponent),
  },
  {
    path: 'recommendation',
    loadComponent: () =>
      import('./pages/recommendation/recommendation.component').then((file) => file.RecommendationComponent),
  },
  {
    path: 'birthday',
    loadComponent: () => import('./pages/birthday/birthday.component').then((file) => file.BirthdayComponent),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class OffersModule {}
