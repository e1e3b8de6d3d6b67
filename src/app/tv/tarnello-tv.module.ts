/*
 * Routes of the TV section: the empty path shows the main page, and the code of the tariff details
 * is fetched only once their path is opened.
 */
import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { TarnelloTvComponent } from './pages/tarnello-tv/tarnello-tv.component';

const routes: Routes = [
  { path: '', component: TarnelloTvComponent },
  {
    path: 'tv-tariff-details',
    loadComponent: () =>
      import('./pages/tv-tariff-details/tv-tariff-details.component').then(
        (file) => file.TvTariffDetailsComponent,
      ),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TarnelloTvModule {}
