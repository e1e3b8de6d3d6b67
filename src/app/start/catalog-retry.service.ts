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
/** After a loss of the connection the gate may ask by itself. */
const GATE_TIME = 1000;

/** Settings and wordings that have not come are asked for again as long as the app is open: without them screens lack parts. */
@Service()
export class CatalogRetryService {
  private readonly admission = inject(AdmissionService);
  private readonly catalog = inject(CatalogService);
  private readonly network = inject(NetworkService);
  private readonly router = inject(Router);
  private readonly tokens = inject(TokenService);

  /** Whoever has signed in, or is online again, does not wait for the next try. */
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
      // late settings may still keep people out
      if (!this.catalog.failures$.value.settings) this.admission.checkAgain();
    });
  }
}
