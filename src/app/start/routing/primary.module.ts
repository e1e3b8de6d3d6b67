/*
 * Declares the routes that guests and subscribers share, below one frame that AdmissionService
 * must admit first. An empty URL is sent to main or auth depending on the parent token, which is
 * read at the time of the navigation. The areas load through dynamic imports, and an unknown path
 * ends at biometric.
 */
import { NgModule, inject } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { TokenService } from '../../core/session/token.service';
import { AdmissionService } from '../../core/settings/admission.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { preloaded } from './app-preloading-strategy';
import { connectionsGuard } from './connections.guard';
import { PrimaryComponent } from './primary.component';

const routes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    // guests go straight to the sign-in, or they would have to wait for the code of the signed-in pages
    redirectTo: () => (inject(TokenService).isParentTokenExist ? 'main' : 'auth'),
  },
  {
    path: '',
    component: PrimaryComponent,
    canActivate: [() => inject(AdmissionService).admit()],
    children: [
      {
        path: 'main',
        data: preloaded,
        // The router loads lazy children while it matches the URL, hence before mainGuard inside
        // them can refuse.
        loadChildren: () => import('./main.module').then((file) => file.MainModule),
      },
      {
        path: 'connections',
        canActivate: [connectionsGuard],
        // The parent's admission check comes first, then connectionsGuard.
        loadChildren: () => import('../../sales/connections.module').then((file) => file.ConnectionsModule),
      },
      {
        path: 'biometric',
        loadChildren: () => import('../../auth/biometric.module').then((file) => file.BiometricModule),
      },
      {
        path: 'push-notification',
        loadComponent: () =>
          import('../../auth/pages/push-notification/push-notification.component').then(
            (file) => file.PushNotificationComponent,
          ),
      },
      {
        path: 'auth',
        data: preloaded,
        loadChildren: () => import('../../auth/auth.module').then((file) => file.AuthModule),
      },
      {
        path: 'on-boarding',
        canMatch: [() => !inject(StorageService).get(StorageKey.ON_BOARDING)],
        // Once the on-boarding key is stored, canMatch makes the router skip this route, so the
        // URL falls through to the wildcard and leads to biometric. A canActivate returning false
        // would cancel the navigation instead.
        loadComponent: () =>
          import('../../auth/pages/on-boarding/on-boarding.component').then(
            (file) => file.OnBoardingComponent,
          ),
      },
      {
        path: 'end-session',
        loadComponent: () =>
          import('../../auth/pages/end-session/end-session.component').then(
            (file) => file.EndSessionComponent,
          ),
      },
      { path: '**', redirectTo: 'biometric' },
    ],
  },
];

/** Everything that a subscriber or a guest uses. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PrimaryModule {}
