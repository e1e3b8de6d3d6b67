import { Service, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, switchMap, timer } from 'rxjs';
import { TokenService } from '../../core/session/token.service';

/** Milliseconds before code is preloaded, as the page that has just opened needs the processor. */
const IDLE = 3000;

/** Marks a route whose code is loaded ahead, in the background. */
export const preloaded = { preload: true };

/** Loads the marked areas ahead of time, but not the sign-in pages if somebody has signed in. */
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
