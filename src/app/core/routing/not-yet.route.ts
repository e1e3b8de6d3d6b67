import { Route } from '@angular/router';
import { notYetGuard } from '../common/not-yet.service';

/** Signed-in pages that are being built. Who adds the route of one takes its name from here. */
export const PAGES_TO_COME: readonly string[] = ['person-registration'];

/** The way to them leads nowhere, and says so where the subscriber is. */
export const notYetRoute = (pages: readonly string[]): Route => ({
  matcher: (segments) => (pages.includes(segments[0]?.path) ? { consumed: segments } : null),
  canActivate: [notYetGuard],
  children: [],
});
