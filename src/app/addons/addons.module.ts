/*
 * Maps the addresses of the add-on section to its pages. The list at the empty path is bundled
 * with this module, while the detail and destination pages are fetched when they are first
 * visited.
 */
import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { AddonsComponent } from './pages/addons/addons.component';

const routes: Routes = [
  { path: '', component: AddonsComponent },
  {
    path: 'details',
    loadComponent: () =>
      import('./pages/addon-details/addon-details.component').then((file) => file.AddonDetailsComponent),
  },
  {
    path: 'diia',
    loadComponent: () =>
      import('./pages/addon-diia-details/addon-diia-details.component').then(
        (file) => file.AddonDiiaDetailsComponent,
      ),
  },
  {
    path: 'destination',
    loadComponent: () =>
      import('./pages/destination/destination.component').then((file) => file.DestinationComponent),
  },
  {
    path: 'destination/country',
    // The 'destination' route above does not catch this address: it has no children, so the router
    // moves on when a segment is left over.
    loadComponent: () =>
      import('./pages/destination-country/destination-country.component').then(
        (file) => file.DestinationCountryComponent,
      ),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AddonsModule {}
