/*
 * Maps the addresses on the way to a new number to pages whose code is loaded on demand. The pages
 * share a parent with an empty path, whose guard ends the splash before one of them shows. The two
 * contract pages also pass ownerGuard, which lets a signed-in subscriber through and sends others
 * to the sign-in address.
 */
import { NgModule, inject } from '@angular/core';
import { CanActivateFn, Router, RouterModule, Routes } from '@angular/router';
import { SplashService } from '../core/account/splash.service';
import { TokenService } from '../core/session/token.service';
import { Routes as AppRoutes } from '../core/tables/routes';

/** For signed-in subscribers only, as only their own numbers can get a contract. */
const ownerGuard: CanActivateFn = () =>
  inject(TokenService).isParentTokenExist || inject(Router).parseUrl(AppRoutes.auth.url);

/**
 * An empty path is a prefix of every address, so pathMatch "full" limits the redirect to the bare
 * one.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'what-u-need' },
  {
    path: '',
    // ends the splash, as a link or a reminder may have started the app on this page
    canActivate: [
      () => {
        // This guard is here for its effect and turns nobody away. A parent's guard runs before
        // those of its children, so the splash also ends when ownerGuard then redirects.
        inject(SplashService).setSplashAnimationState(false);
        return true;
      },
    ],
    children: [
      {
        path: 'what-u-need/contract',
        canActivate: [ownerGuard],
        loadChildren: () => import('../migration/migration.routes').then((file) => file.migrationStartRoutes),
      },
      {
        path: 'prp-to-pop-migration',
        canActivate: [ownerGuard],
        loadComponent: () =>
          import('../migration/pages/prp-to-pop-migration/prp-to-pop-migration.component').then(
            (file) => file.PrpToPopMigrationComponent,
          ),
      },
      {
        path: 'what-u-need',
        // This path also fits "what-u-need/contract" by its prefix. It stays behind that entry, so
        // that the guarded route is tried first.
        loadChildren: () => import('./what-u-need.routes').then((file) => file.whatUNeedRoutes),
      },
      {
        path: 'new-sale',
        loadComponent: () =>
          import('./pages/new-sale/new-sale.component').then((file) => file.NewSaleComponent),
      },
      {
        path: 'available-plans',
        loadComponent: () =>
          import('./pages/available-plans/available-plans.component').then(
            (file) => file.AvailablePlansComponent,
          ),
      },
      {
        path: 'available-plans/detail',
        // The entry before this one fits the first part of the address, but has no children to
        // take "detail", so the router goes on to this one.
        loadComponent: () =>
          import('./pages/available-plan-details/available-plan-details.component').then(
            (file) => file.AvailablePlanDetailsComponent,
          ),
      },
      {
        path: 'number-sale',
        loadComponent: () =>
          import('./pages/number-sale/number-sale.component').then((file) => file.NumberSaleComponent),
      },
      {
        path: 'esim-sale',
        loadComponent: () =>
          import('./pages/esim-sale/esim-sale.component').then((file) => file.EsimSaleComponent),
      },
      {
        path: 'greeting',
        loadComponent: () =>
          import('./pages/greeting/greeting.component').then((file) => file.GreetingComponent),
      },
    ],
  },
];

/** Everything on the way to a new number. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ConnectionsModule {}
