import { Service, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, switchMap, timer } from 'rxjs';
import { TokenService } from '../../core/session/token.service';

/** The page that was just opened needs the processor first. */
const IDLE = 3000;

/** Marks a route whose code is fetched in the background. */
export const preloaded = { preload: true };

/** Fetches marked areas ahead of time, but never the sign-in pages of someone who has signed in. */
@Service()
export class AppPreloadingStrategy implements PreloadingStrategy {
  private readonly tokens = inject(TokenService);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!route.data?.['preload'] || !route.path) return EMPTY;
    return route.path === 'auth' && this.tokens.isParentTokenExist
      ? EMPTY
      : timer(IDLE).pipe(switchMap(load));
  }
}
