/*
 * Maps the top-level addresses to two areas and sends the empty path to sign-in or the primary
 * area, depending on the parent token. The wildcard must stay last, as the first match wins.
 */
import { inject } from '@angular/core';
import { Routes as RouteTable } from '@angular/router';
import { TokenService } from './core/session/token.service';
import { Routes } from './core/tables/routes';
import { preloaded } from './start/routing/app-preloading-strategy';
import { PrimaryModule } from './start/routing/primary.module';
import { textsArrived } from './start/routing/texts-arrived';

export const appRoutes: RouteTable = [
  {
    path: '',
    pathMatch: 'full',
    // straight to the right area: the guards on the way there would need more code to load
    redirectTo: () => (inject(TokenService).isParentTokenExist ? 'primary' : Routes.auth.pages.signIn.url),
  },
  {
    path: 'primary',
    data: preloaded,
    resolve: { areTextsThere: textsArrived },
    // Imported statically, so this module ships with the initial code.
    loadChildren: () => PrimaryModule,
  },
  {
    path: 'secondary',
    resolve: { areTextsThere: textsArrived },
    // Fetched as a separate chunk on first need.
    loadChildren: () => import('./start/routing/secondary.module').then((file) => file.SecondaryModule),
  },
  { path: '**', redirectTo: 'primary' },
];
