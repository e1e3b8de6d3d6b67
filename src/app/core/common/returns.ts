import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { Observable, filter, merge, share, tap } from 'rxjs';
import { SharedService } from '../bus/shared.service';
import { timeSince } from './dates';
import { FreshnessService } from './freshness.service';
import { injectOnView } from './on-view';
import { MINUTE_MS } from './times';

/**
 * Emits when the subscriber is back on the page that calls it, and what it shows is no longer fresh. Pages
 * that sell load anew then, or they would sell at the price of yesterday.
 */
export function injectReturns(isOnView: () => boolean = injectOnView()): Observable<unknown> {
  const freshness = inject(FreshnessService);
  const { events } = inject(Router);
  let loadedAt = Date.now();
  return merge(
    inject(SharedService)
      .getAppState()
      .pipe(filter(({ isActive }) => isActive)),
    events.pipe(filter((event) => event instanceof NavigationEnd)),
  ).pipe(
    takeUntilDestroyed(),
    filter(() => isOnView() && timeSince(loadedAt) >= freshness.minutes() * MINUTE_MS),
    tap(() => (loadedAt = Date.now())),
    share(),
  );
}
