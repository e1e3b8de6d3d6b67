import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { PersonalAccountComponent } from './pages/personal-account/personal-account.component';
import { personalAccountGuard } from './services/personal-account.guard';

const routes: Routes = [
  {
    path: '',
    // the role is checked when this area opens, not again between its pages
    canActivate: [personalAccountGuard],
    children: [
      { path: '', component: PersonalAccountComponent },
      {
        path: ':accountNumber',
        loadComponent: () =>
          import('./pages/billing-numbers/billing-numbers.component').then(
            (file) => file.BillingNumbersComponent,
          ),
      },
    ],
  },
];

/** The accounts that a postpaid owner pays for, and their numbers. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PersonalAccountModule {}
