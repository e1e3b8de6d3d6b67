import { inject } from '@angular/core';
import { Routes as RouteTable } from '@angular/router';
import { TokenService } from '../session/token.service';
import { Routes } from '../tables/routes';
import { PrimaryModule } from './primary.module';
import { preloaded } from './app-preloading-strategy';
import { textsArrived } from './texts-arrived';

export const appRoutes: RouteTable = [
  {
    path: '',
    pathMatch: 'full',
    // straight to where the guards would lead, without the code of what lies between
    redirectTo: () => (inject(TokenService).isParentTokenExist ? 'primary' : Routes.auth.pages.signIn.url),
  },
  {
    path: 'primary',
    data: preloaded,
    resolve: { areTextsThere: textsArrived },
    loadChildren: () => PrimaryModule,
  },
  {
    path: 'secondary',
    resolve: { areTextsThere: textsArrived },
    loadChildren: () => import('./secondary.module').then((file) => file.SecondaryModule),
  },
  { path: '**', redirectTo: 'primary' },
];
