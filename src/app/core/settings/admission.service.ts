import { Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import {
  AsyncSubject,
  Observable,
  Subscription,
  catchError,
  finalize,
  first,
  map,
  merge,
  of,
  race,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { NetworkService } from '../../device/network.service';
import { SplashService } from '../account/splash.service';
import { Environment } from '../common/environment';
import { DeviceDataService } from '../middleware/device-data.service';
import { OwnerCallsService } from '../middleware/owner-calls.service';
import { TokenService } from '../session/token.service';
import { Routes } from '../tables/routes';
import { SettingKey } from '../tables/setting-key';
import { Admission, admission } from './admission';
import { CatalogService } from './catalog.service';

/** Milliseconds to wait for the settings. Late ones can still close the app. */
const PATIENCE = 3000;

/**
 * Milliseconds that an owner's first page waits for the settings: while it is drawn, a cheap phone cannot
 * read them.
 */
const HEAD_START = 200;

/**
 * Milliseconds to wait for the first page. If it takes longer, such as the one for the PIN, a spinner shows.
 */
const SPLASH_PATIENCE = 1500;

const OLD_VERSION = '/secondary';
/** The address before the first page. */
const START = '/';

/**
 * Decides at every entry whether the app may be used: not while it is outdated or the operator works on its systems.
 * Until that is known, nothing is sent for the subscriber: during the works it would be refused, and end the session.
 */
@Service()
export class AdmissionService {
  private readonly calls = inject(OwnerCallsService);
  private readonly catalog = inject(CatalogService);
  private readonly device = inject(DeviceDataService);
  private readonly language = inject(LanguageService);
  private readonly navigation = inject(NavController);
  private readonly network = inject(NetworkService);
  private readonly router = inject(Router);
  private readonly splash = inject(SplashService);
  private readonly tokens = inject(TokenService);
  private reconnection = Subscription.EMPTY;
  private early$?: Observable<Admission>;

  /** Asks even before the first page loads, as an owner's balance waits for the answer. */
  begin(): void {
    if (!this.tokens.isParentTokenExist) return;
    const answer$ = new AsyncSubject<Admission>();
    this.ask().subscribe(answer$);
    this.early$ = answer$;
  }

  /** True lets the subscriber in. Otherwise another page is already on its way. */
  admit(): Observable<boolean> {
    this.language.setDefaultLanguage().subscribe();
    const answer$ = (this.early$ ?? this.ask()).pipe(
      map((answer) => this.follow(answer)),
      finalize(() => this.endSplash()),
    );
    this.early$ = undefined;
    if (this.router.url !== START) return answer$;
    // the first page is drawn while the settings are on their way, and shown as soon as it is there
    const isAdmitted$ = new AsyncSubject<boolean>();
    answer$.subscribe(isAdmitted$);
    this.router.events
      .pipe(first((event) => event instanceof NavigationEnd))
      .subscribe(() => this.splash.setSplashAnimationState(false));
    return this.tokens.isParentTokenExist
      ? race(isAdmitted$, timer(HEAD_START).pipe(map(() => true)))
      : of(true);
  }

  /** Called when the app comes back to the foreground, as it may have been open for days. */
  checkAgain(): void {
    // the pages that keep people out look again by themselves
    if (this.router.url.startsWith(OLD_VERSION)) return;
    this.ask().subscribe((answer) => this.follow(answer));
  }

  /** Asks the server anew: it has refused the owner, as it refuses everybody during technical works. */
  isKeptOut(): Observable<boolean> {
    return this.ask(true).pipe(map((answer) => !this.follow(answer)));
  }

  private ask(isAnew = false): Observable<Admission> {
    this.calls.hold();
    return this.network.whenKnown().pipe(
      switchMap((isOnline) => {
        if (isOnline) return this.askServer(isAnew);
        this.reconnection.unsubscribe();
        this.reconnection = this.network.isNetworkConnected$
          .pipe(
            first(Boolean),
            switchMap(() => this.askServer()),
          )
          .subscribe((answer) => this.follow(answer));
        return this.askStorage();
      }),
    );
  }

  private askServer(isAnew = false): Observable<Admission> {
    // if the app was closed before, only a new answer can open it
    const freshness = isAnew || this.judge() !== 'allowed' ? { expired: 0 } : {};
    const loaded$ = new AsyncSubject<Admission>();
    let isLate = false;
    this.catalog.get({ isLinks: true }).subscribe();
    this.catalog
      .get({ isLinks: false, ...freshness })
      .pipe(
        map(() => this.judge()),
        tap((answer) => isLate && this.follow(answer)),
      )
      .subscribe(loaded$);
    return merge(loaded$, this.withoutAnswer()).pipe(
      take(1),
      tap((answer) => {
        isLate = true;
        if (answer === 'allowed') this.calls.release();
      }),
    );
  }

  /**
   * Decides without the server if that takes too long. The time begins once the phone has told its data, as
   * nothing is sent before.
   */
  private withoutAnswer(): Observable<Admission> {
    return this.device.whenKnown().pipe(
      switchMap(() => timer(PATIENCE)),
      switchMap(() => this.askStorage()),
    );
  }

  private askStorage(): Observable<Admission> {
    return this.catalog.restore().pipe(
      catchError(() => of(null)),
      map((stored) => (stored?.isRecent ? this.judge() : 'allowed')),
    );
  }

  private judge(): Admission {
    const settings = this.catalog.settings();
    return admission(Environment.version, {
      supportedVersions: settings[SettingKey.ACTUAL_VERSION],
      technicalWorks: settings[SettingKey.TECH_SCREEN_MW],
    });
  }

  private follow(answer: Admission): boolean {
    if (answer === 'allowed') return true;
    this.calls.refuse();
    void this.navigation.navigateRoot(answer === 'old-version' ? OLD_VERSION : Routes.techError.url);
    return false;
  }

  /** Ends the splash if the first page has not done so. The address is still that of the page before. */
  private endSplash(): void {
    if (/home|auth/.test(this.router.url)) return;
    setTimeout(() => this.splash.setSplashAnimationState(false), SPLASH_PATIENCE);
  }
}
