import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import {
  AsyncSubject,
  Observable,
  catchError,
  finalize,
  map,
  merge,
  of,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { SplashTiming } from '../../kit/transitions/splash-timing';
import { SplashService } from '../account/splash.service';
import { Environment } from '../common/environment';
import { CatalogService, Settings } from '../settings/catalog.service';
import { Routes } from '../tables/routes';
import { SettingKey } from '../tables/setting-key';
import { Admission, admission } from './admission';

/** A start waits no longer for the settings. Late ones still close the gate. */
const PATIENCE = 3000;

const OLD_VERSION = '/secondary';
/** The address before the first page. */
const START = '/';

/** Decides at every entry whether the app may be used: not while it is outdated or the operator works on its systems. */
@Service()
export class AdmissionService {
  private readonly catalog = inject(CatalogService);
  private readonly language = inject(LanguageService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly splash = inject(SplashService);
  private readonly platform = inject(BRIDGE).platform;

  /** True lets the subscriber in. Otherwise another page is already on its way. */
  admit(): Observable<boolean> {
    this.language.setDefaultLanguage().subscribe();
    const answer$ = this.ask().pipe(
      map((answer) => this.follow(answer)),
      finalize(() => this.endSplash()),
    );
    if (this.router.url !== START) return answer$;
    // the splash still covers the first page, which is drawn while the settings are on their way
    answer$.subscribe();
    return of(true);
  }

  private ask(): Observable<Admission> {
    const loaded$ = new AsyncSubject<Admission>();
    let isLate = false;
    this.catalog
      .getAll()
      .pipe(
        map(([settings]) => this.judge(settings)),
        tap((answer) => isLate && this.follow(answer)),
      )
      .subscribe(loaded$);
    return merge(loaded$, this.withoutAnswer()).pipe(
      take(1),
      tap(() => (isLate = true)),
    );
  }

  private withoutAnswer(): Observable<Admission> {
    return timer(PATIENCE).pipe(
      switchMap(() => this.catalog.restore()),
      catchError(() => of(null)),
      map((stored) => (stored?.isRecent ? this.judge(this.catalog.settings()) : 'allowed')),
    );
  }

  private judge(settings: Settings): Admission {
    return admission(Environment.version, {
      supportedVersions: settings[SettingKey.ACTUAL_VERSION],
      technicalWorks: settings[SettingKey.TECH_SCREEN_MW],
    });
  }

  private follow(answer: Admission): boolean {
    if (answer === 'old-version') void this.navigation.navigateRoot(OLD_VERSION);
    if (answer === 'technical-works') void this.navigation.navigateRoot(Routes.techError.url);
    return answer === 'allowed';
  }

  /** The first page may end the splash earlier; the address is still the one that is being left. */
  private endSplash(): void {
    if (/home|auth/.test(this.router.url)) return;
    const delay = this.platform === 'ios' ? SplashTiming.IOS_START_UP : SplashTiming.ANDROID_START_UP;
    setTimeout(() => this.splash.setSplashAnimationState(false), delay);
  }
}
