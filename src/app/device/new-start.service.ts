import { DOCUMENT, Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { Observable, defer, first, interval, merge, of, switchMap } from 'rxjs';
import { SplashService } from '../core/account/splash.service';
import { DrawerService } from '../kit/drawer/drawer.service';
import { NetworkService } from './network.service';
import { BRIDGE } from './plugins/bridge';
import { WINDOW } from './plugins/window';

/** How often to try again: a network that is connected but silent never reports that it works again. */
const NEXT_TRY = 10_000;
/** How long a sign-out waits for a slow network. Then it shows the next page without loading the app anew. */
const PATIENCE = 5000;

/** Ends a run of the app with everything that it still has under way, and begins another one. */
@Service()
export class NewStartService {
  private readonly document = inject(DOCUMENT);
  private readonly drawers = inject(DrawerService);
  private readonly isPhone = inject(BRIDGE).isPhone;
  private readonly navigation = inject(NavController);
  private readonly network = inject(NetworkService);
  private readonly router = inject(Router);
  private readonly splash = inject(SplashService);
  private readonly window = inject(WINDOW);

  /** Loads the app anew with this page. A browser that is offline only shows the page, and loads later. */
  async begin(page: string): Promise<void> {
    if (await this.isPossible(PATIENCE)) return this.window.location.replace(page);
    this.drawers.dismissAll();
    this.document.body.inert = false;
    void this.navigation.navigateRoot(page);
    this.whenPossible()
      .pipe(switchMap(() => this.whenNothingIsTyped()))
      .subscribe(() => {
        // covers the page: what somebody typed while the files load would be lost
        this.splash.setSplashAnimationState(true);
        this.window.location.reload();
      });
  }

  /** Answers once, as soon as the app's files can be loaded. */
  whenPossible(): Observable<boolean> {
    return defer(() => merge(this.network.isNetworkConnected$, interval(NEXT_TRY))).pipe(
      switchMap(() => this.isPossible(NEXT_TRY)),
      first(Boolean),
    );
  }

  /** A reload would lose the number that somebody is typing, so it waits for the next page. */
  private whenNothingIsTyped(): Observable<unknown> {
    const isTyped = [...this.document.querySelectorAll('input')].some(({ value }) => value);
    return isTyped ? this.router.events.pipe(first((event) => event instanceof NavigationEnd)) : of(true);
  }

  /** Whether the app's files can be loaded. On phones they are part of the app. */
  private async isPossible(patience: number): Promise<boolean> {
    if (this.isPhone) return true;
    if (!this.network.isNetworkConnected) return false;
    const signal = AbortSignal.timeout(patience);
    return fetch(this.document.baseURI, { cache: 'no-store', signal }).then(
      ({ ok }) => ok,
      () => false,
    );
  }
}
