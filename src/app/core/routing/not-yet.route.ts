import { inject } from '@angular/core';
import { CanActivateFn, Route, Router } from '@angular/router';
import { NotYetService } from '../common/not-yet.service';
import { Routes } from '../tables/routes';

/** Signed-in pages that are being built. Who adds the route of one takes its name from here. */
export const PAGES_TO_COME: readonly string[] = [
  'addons',
  'auto-payment',
  'bonuses',
  'email',
  'offers',
  'personal-account',
  'personal-account-no-access',
  'person-registration',
  'profile',
  'settings',
  'widgets-onboarding',
  'z-ez',
];

/** The way to them leads nowhere, and says so where the subscriber is. */
export const notYetRoute = (pages: readonly string[]): Route => ({
  matcher: (segments) => (pages.includes(segments[0]?.path) ? { consumed: segments } : null),
  canActivate: [stay()],
  children: [],
});

function stay(): CanActivateFn {
  return () => {
    const router = inject(Router);
    // an app that starts with such an address needs a page to start with
    if (!router.navigated) return router.parseUrl(Routes.main.pages.home.url);
    inject(NotYetService).show();
    return false;
  };
}
