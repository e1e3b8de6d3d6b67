import { NgModule, inject } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { AdmissionService } from './admission.service';
import { preloaded } from './app-preloading-strategy';
import { PrimaryComponent } from './primary.component';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'main' },
  {
    path: '',
    component: PrimaryComponent,
    canActivate: [() => inject(AdmissionService).admit()],
    children: [
      {
        path: 'main',
        data: preloaded,
        loadChildren: () => import('./main.module').then((file) => file.MainModule),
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
