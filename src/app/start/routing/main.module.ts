/*
 * Declares the child routes of the signed-in area and hands them to the router through forChild.
 * They share one parent, which shows MainComponent and is protected by mainGuard, so the guard
 * decides before a screen below it appears. The screens come through dynamic imports, as modules
 * with routes of their own or as single components. An unknown path below the parent ends at home.
 */
import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { preloaded } from './app-preloading-strategy';
import { mainGuard } from './main.guard';
import { MainComponent } from './main/main.component';

/**
 * The router takes the first route that matches, so order counts. The first entry needs pathMatch
 * 'full' because an empty path is a prefix of any URL. The second has an empty path too, and adds
 * the frame and the guard without adding a segment. Moving between its children keeps this parent
 * active, so mainGuard does not run again for such a move.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  {
    path: '',
    component: MainComponent,
    canActivate: [mainGuard],
    children: [
      {
        path: 'home',
        data: preloaded,
        loadChildren: () => import('../../home/home.module').then((file) => file.HomeModule),
      },
      {
        path: 'products',
        data: preloaded,
        loadChildren: () => import('../../products/products.module').then((file) => file.ProductsModule),
      },
      {
        path: 'z-ez',
        loadChildren: () => import('../../diagnostics/e-ok.module').then((file) => file.EOkModule),
      },
      {
        path: 'addons/tarnello-tv',
        // This path and 'addons/esim' have to stay above 'addons'. That one matches by prefix, so
        // placed first it would be tried for 'addons/esim' with 'esim' left over for the routes of
        // AddonsModule.
        loadChildren: () => import('../../tv/tarnello-tv.module').then((file) => file.TarnelloTvModule),
      },
      {
        path: 'addons/esim',
        loadChildren: () => import('../../sim/addon-esim.module').then((file) => file.AddonEsimModule),
      },
      {
        path: 'addons',
        loadChildren: () => import('../../addons/addons.module').then((file) => file.AddonsModule),
      },
      {
        path: 'auto-payment',
        loadChildren: () =>
          import('../../auto-payments/auto-payment.module').then((file) => file.AutoPaymentModule),
      },
      {
        path: 'bonuses',
        loadChildren: () => import('../../bonuses/bonuses.module').then((file) => file.BonusesModule),
      },
      {
        path: 'offers',
        loadChildren: () => import('../../bonuses/offers.module').then((file) => file.OffersModule),
      },
      {
        path: 'email',
        loadChildren: () => import('../../reports/email.module').then((file) => file.EmailModule),
      },
      {
        path: 'end-sessions',
        loadComponent: () =>
          import('../../auth/pages/end-sessions/end-sessions.component').then(
            (file) => file.EndSessionsComponent,
          ),
      },
      {
        path: 'personal-account',
        loadChildren: () =>
          import('../../accounts/personal-account.module').then((file) => file.PersonalAccountModule),
      },
      {
        path: 'personal-account-no-access',
        // Paths are compared by whole segments, so 'personal-account' above does not catch this
        // one although the text begins the same.
        loadComponent: () =>
          import('../../accounts/pages/personal-account-no-access/personal-account-no-access.component').then(
            (file) => file.PersonalAccountNoAccessComponent,
          ),
      },
      {
        path: 'person-registration',
        loadComponent: () =>
          import('../../verification/pages/person-registration/person-registration.component').then(
            (file) => file.PersonRegistrationComponent,
          ),
      },
      {
        path: 'plans',
        loadChildren: () => import('../../plans/plans.module').then((file) => file.PlansModule),
      },
      {
        path: 'profile',
        loadComponent: () =>
          import('../../profile/pages/profile/profile.component').then((file) => file.ProfileComponent),
      },
      {
        path: 'settings',
        loadComponent: () =>
          import('../../profile/pages/settings/settings.component').then((file) => file.SettingsComponent),
      },
      {
        path: 'widgets-onboarding',
        loadComponent: () =>
          import('../../stories/pages/widgets-onboarding/widgets-onboarding.component').then(
            (file) => file.WidgetsOnboardingComponent,
          ),
      },
      { path: '**', redirectTo: 'home' },
    ],
  },
];

/** The signed-in screens. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class MainModule {}
