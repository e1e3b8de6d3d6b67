import { DOCUMENT, Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { Observable, defer, first, interval, merge, of, switchMap } from 'rxjs';
import { SplashService } from '../core/account/splash.service';
import { DrawerService } from '../kit/drawer/drawer.service';
import { NetworkService } from './network.service';
import { BRIDGE } from './plugins/bridge';
import { WINDOW } from './plugins/window';

/** A network that keeps silent tells nobody when it speaks again. */
const NEXT_TRY = 10_000;
/** Who signs out waits so long for a slow network. */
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

  /** The next run begins with this page. A browser that cannot load it shows it meanwhile, and starts anew when it can. */
  async begin(page: string): Promise<void> {
    if (await this.isPossible(PATIENCE)) return this.window.location.replace(page);
    this.drawers.dismissAll();
    this.document.body.inert = false;
    void this.navigation.navigateRoot(page);
    this.whenPossible()
      .pipe(switchMap(() => this.whenNothingIsTyped()))
      .subscribe(() => {
        // what is typed while the files come would be lost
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

  /** A number that somebody is typing is sent first: the page for its code begins anew without a loss. */
  private whenNothingIsTyped(): Observable<unknown> {
    const isTyped = [...this.document.querySelectorAll('input')].some(({ value }) => value);
    return isTyped ? this.router.events.pipe(first((event) => event instanceof NavigationEnd)) : of(true);
  }

  /** Phones have the files with them. */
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
