import { Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import {
  EMPTY,
  delay,
  distinctUntilChanged,
  filter,
  first,
  map,
  merge,
  skip,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs';
import { TokenService } from '../core/session/token.service';
import { AdmissionService } from '../core/settings/admission.service';
import { CatalogService } from '../core/settings/catalog.service';
import { NetworkService } from '../device/network.service';

const FIRST_DELAY = 5000;
const LONGEST_DELAY = 120_000;
/** Milliseconds after a reconnection in which `AdmissionService` may load the settings itself. */
const GATE_TIME = 1000;

/** Loads missing settings and wordings again for as long as the app is open, as screens need them. */
@Service()
export class CatalogRetryService {
  private readonly admission = inject(AdmissionService);
  private readonly catalog = inject(CatalogService);
  private readonly network = inject(NetworkService);
  private readonly router = inject(Router);
  private readonly tokens = inject(TokenService);

  /** A sign-in and a new connection start the next try at once. */
  private readonly change$ = merge(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      startWith(null),
      map(() => this.tokens.isParentTokenExist),
      distinctUntilChanged(),
      skip(1),
    ),
    this.network.isNetworkConnected$.pipe(skip(1), delay(GATE_TIME)),
  ).pipe(filter(Boolean));

  start(): void {
    this.catalog.failures$
      .pipe(
        switchMap(({ settings, links }) => {
          const count = Math.max(settings, links);
          return count ? this.nextTry(count) : EMPTY;
        }),
      )
      .subscribe(() => this.ask());
  }

  private nextTry(count: number) {
    return merge(timer(Math.min(FIRST_DELAY * 2 ** (count - 1), LONGEST_DELAY)), this.change$).pipe(
      take(1),
      switchMap(() => this.network.isNetworkConnected$),
      first(Boolean),
    );
  }

  private ask(): void {
    const { settings, links } = this.catalog.failures$.value;
    if (links) this.catalog.get({ isLinks: true }).subscribe();
    if (!settings) return;
    this.catalog.get({ isLinks: false }).subscribe(() => {
      // the settings may say that this app can no longer be used
      if (!this.catalog.failures$.value.settings) this.admission.checkAgain();
    });
  }
}
