import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ActivatedRoute,
  ActivatedRouteSnapshot,
  NavigationEnd,
  Router,
  RouterStateSnapshot,
} from '@angular/router';
import { MonoTypeOperatorFunction, Observable, filter, pipe } from 'rxjs';

/**
 * Tells whether the page that asks is the one being shown, or will be with what the router is about to show: covered
 * pages stay alive and hear everything.
 */
export function injectOnView(): (state?: RouterStateSnapshot) => boolean {
  const router = inject(Router);
  const page = inject(ActivatedRoute);
  return (state = router.routerState.snapshot) =>
    pagesFrom(state.root).some((route) => isSamePage(route, page.snapshot));
}

/** Lets a page hear app-wide signals only while it is shown, and not after its end. */
export function whileOnView<T>(): MonoTypeOperatorFunction<T> {
  const isOnView = injectOnView();
  return pipe(
    takeUntilDestroyed<T>(),
    filter(() => isOnView()),
  );
}

/** Emits when the page is left or covered, and nobody waits for its answers any more. */
export function injectLeft(): Observable<unknown> {
  const isOnView = injectOnView();
  return inject(Router).events.pipe(filter((event) => event instanceof NavigationEnd && !isOnView()));
}

function pagesFrom(route: ActivatedRouteSnapshot): ActivatedRouteSnapshot[] {
  return [route, ...(route.firstChild ? pagesFrom(route.firstChild) : [])];
}

function isSamePage(one: ActivatedRouteSnapshot, other: ActivatedRouteSnapshot): boolean {
  return one.routeConfig === other.routeConfig && addressOf(one) === addressOf(other);
}

function addressOf(route: ActivatedRouteSnapshot): string {
  return route.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path)).join('/');
}
