import { Routes } from '@angular/router';
import { preloaded } from './app-preloading-strategy';

export const appRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'primary' },
  {
    path: 'primary',
    data: preloaded,
    loadChildren: () => import('./primary.module').then((file) => file.PrimaryModule),
  },
  {
    path: 'secondary',
    loadChildren: () => import('./secondary.module').then((file) => file.SecondaryModule),
  },
  { path: '**', redirectTo: 'primary' },
];
