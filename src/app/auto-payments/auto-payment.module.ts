/*
 * Routes the automatic top-ups: the empty path shows the list, and the details open only while a
 * rule is selected in the shared data service. Otherwise the guard returns a parsed address, which
 * makes the router go there instead of merely refusing.
 */
import { NgModule, inject } from '@angular/core';
import { Router, RouterModule, Routes as RouteList } from '@angular/router';
import { Routes } from '../core/tables/routes';
import { AutoPaymentDataService } from '../payments/services/auto-payment-data.service';
import { AutoPaymentComponent } from './pages/auto-payment/auto-payment.component';

/** After a reload nobody knows which rule was selected, so the list opens instead. */
const ruleGuard = () =>
  !!inject(AutoPaymentDataService).selectedAutoPaymentRule ||
  inject(Router).parseUrl(Routes.main.pages.autoPayment.url);

const routes: RouteList = [
  { path: '', component: AutoPaymentComponent },
  {
    path: 'details',
    canActivate: [ruleGuard],
    // Loaded when the details are first opened; the list is part of the module itself.
    loadComponent: () =>
      import('./pages/auto-payment-details/auto-payment-details.component').then(
        (file) => file.AutoPaymentDetailsComponent,
      ),
  },
];

/** Automatic top-ups. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AutoPaymentModule {}
