import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { EMPTY, Observable, distinctUntilChanged, filter, map, startWith, switchMap } from 'rxjs';
import { injectOnView } from './on-view';

/** Does something only while the page that asks is shown, and begins anew when somebody comes back to it. */
export function whileShown<T>(work: () => Observable<T>): Observable<T> {
  const isOnView = injectOnView();
  return inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
    startWith(null),
    map(() => isOnView()),
    distinctUntilChanged(),
    switchMap((isShown) => (isShown ? work() : EMPTY)),
    takeUntilDestroyed(),
  );
}
