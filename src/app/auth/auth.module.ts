import { NgModule, inject } from '@angular/core';
import { Router, RouterModule, Routes as RouteTable, UrlTree } from '@angular/router';
import { SessionService } from '../core/session/session.service';
import { TokenService } from '../core/session/token.service';
import { Routes } from '../core/tables/routes';
import { AuthComponent } from './pages/auth/auth.component';
import { SignInComponent } from './pages/sign-in/sign-in.component';

/** Sends whoever has signed in already on to the PIN. */
function guestOnly(): boolean | UrlTree {
  return inject(TokenService).isParentTokenExist ? inject(Router).parseUrl(Routes.biometric.url) : true;
}

/** Opens the pages for a code only while a number waits for one: a browser can come back to them later. */
function numberOnly(): boolean | UrlTree {
  return inject(SessionService).getParentSession()
    ? true
    : inject(Router).parseUrl(Routes.auth.pages.signIn.url);
}

const routes: RouteTable = [
  { path: '', pathMatch: 'full', redirectTo: 'sign-in' },
  {
    path: '',
    component: AuthComponent,
    canActivate: [guestOnly],
    children: [
      // loaded together with the area, as people nearly always enter it here
      { path: 'sign-in', component: SignInComponent },
      {
        path: 'otp',
        canActivate: [numberOnly],
        data: { preload: true },
        loadComponent: () => import('./pages/otp/otp.component').then((file) => file.OtpComponent),
      },
      {
        path: 'puk',
        canActivate: [numberOnly],
        data: { preload: true },
        loadComponent: () => import('./pages/puk/puk.component').then((file) => file.PukComponent),
      },
      { path: '**', redirectTo: 'sign-in' },
    ],
  },
];

/** Where a guest becomes the owner of a session. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AuthModule {}
