import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { SecondaryComponent } from './secondary.component';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'old-version' },
  {
    path: '',
    component: SecondaryComponent,
    children: [
      {
        path: 'old-version',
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

/** What is shown instead of the app. No guard stands before it. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class SecondaryModule {}
