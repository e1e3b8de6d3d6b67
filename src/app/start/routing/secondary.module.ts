/*
 * Routes to the pages that replace the app, each loaded on demand and shown in the outlet of
 * SecondaryComponent. Empty and unknown addresses lead to old-version. That page and tech-error
 * run startAnew first, while the other two stay open on a reload.
 */
import { NgModule, inject } from '@angular/core';
import { CanActivateFn, Router, RouterModule, Routes } from '@angular/router';
import { SecondaryComponent } from './secondary.component';

/** Reloading a page that keeps people out starts the app again, as the reason may be over. */
const startAnew: CanActivateFn = () => {
  const router = inject(Router);
  // Navigation 1 is the one that loads the app, so a page opened from the running app passes. The
  // redirect is a navigation of its own with a higher id: if the root leads back here, the page
  // opens instead of looping.
  return router.currentNavigation()?.id === 1 ? router.parseUrl('/') : true;
};

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'old-version' },
  {
    path: '',
    component: SecondaryComponent,
    children: [
      {
        path: 'old-version',
        canActivate: [startAnew],
        loadComponent: () =>
          import('../../auth/pages/old-version/old-version.component').then(
            (file) => file.OldVersionComponent,
          ),
      },
      {
        path: 'no-support',
        loadComponent: () =>
          import('../../auth/pages/no-support/no-support.component').then((file) => file.NoSupportComponent),
      },
      {
        path: 'tech-error',
        canActivate: [startAnew],
        loadComponent: () =>
          import('../../auth/pages/tech-error/tech-error.component').then((file) => file.TechErrorComponent),
      },
      {
        path: 'tech-error-params',
        loadComponent: () =>
          import('../../auth/pages/tech-error-params/tech-error-params.component').then(
            (file) => file.TechErrorParamsComponent,
          ),
      },
      { path: '**', redirectTo: 'old-version' },
    ],
  },
];

/** The pages that show when the app cannot be used. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class SecondaryModule {}
