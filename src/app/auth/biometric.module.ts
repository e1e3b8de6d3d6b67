import { NgModule, inject } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { PinPresentationService } from '../core/account/pin-presentation.service';
import { BiometricComponent } from './pages/biometric/biometric.component';
import { PinGateService } from './services/pin-gate.service';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'pin-touch' },
  {
    path: '',
    component: BiometricComponent,
    canActivate: [() => inject(PinGateService).enter()],
    children: [
      {
        path: 'pin-touch',
        loadComponent: () =>
          import('./pages/pin-touch/pin-touch.component').then((file) => file.PinTouchComponent),
      },
      {
        path: 'pin-otp',
        canMatch: [() => inject(PinPresentationService).isCodeAwaited],
        loadComponent: () => import('./pages/pin-otp/pin-otp.component').then((file) => file.PinOtpComponent),
      },
      // phones reload the page while somebody reads the SMS: what its code was for is then forgotten
      { path: 'pin-otp', redirectTo: 'pin-touch' },
    ],
  },
];

/** The gate between sign-in and the home page, and the pages that take the PIN. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class BiometricModule {}
