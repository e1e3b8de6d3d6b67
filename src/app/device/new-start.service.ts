import { DOCUMENT, Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, defer, exhaustMap, first, from, interval, merge } from 'rxjs';
import { NetworkService } from './network.service';
import { BRIDGE } from './plugins/bridge';
import { WINDOW } from './plugins/window';

/** A network that keeps silent tells nobody when it speaks again. */
const NEXT_TRY = 10_000;
const PATIENCE = 1500;

/** Ends a run of the app with everything that it still has under way, and begins another one. */
@Service()
export class NewStartService {
  private readonly document = inject(DOCUMENT);
  private readonly isPhone = inject(BRIDGE).isPhone;
  private readonly navigation = inject(NavController);
  private readonly network = inject(NetworkService);
  private readonly window = inject(WINDOW);

  /** The next run begins with this page. A browser that cannot load it shows it meanwhile, and starts anew when it can. */
  async begin(page: string): Promise<void> {
    if (await this.isPossible()) return this.window.location.replace(page);
    void this.navigation.navigateRoot(page);
    this.whenPossible().subscribe(() => this.window.location.reload());
  }

  /** Answers once, as soon as the app's files can be loaded. */
  whenPossible(): Observable<boolean> {
    return defer(() => merge(this.network.isNetworkConnected$, interval(NEXT_TRY))).pipe(
      exhaustMap(() => from(this.isPossible())),
      first(Boolean),
    );
  }

  /** Phones have the files with them. */
  private async isPossible(): Promise<boolean> {
    if (this.isPhone) return true;
    if (!this.network.isNetworkConnected) return false;
    const signal = AbortSignal.timeout(PATIENCE);
    return fetch(this.document.baseURI, { cache: 'no-store', signal }).then(
      ({ ok }) => ok,
      () => false,
    );
  }
}
