import { DOCUMENT, Injector, Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Platform } from '@ionic/angular/common';
import { delay, filter, firstValueFrom, merge, shareReplay, take, timer } from 'rxjs';
import { FiguresService } from '../core/account/figures.service';
import { DeviceDataService } from '../core/middleware/device-data.service';
import { SessionService } from '../core/session/session.service';
import { TokenService } from '../core/session/token.service';
import { AdmissionService } from '../core/settings/admission.service';
import { DbService } from '../core/storage/db.service';
import { StorageService } from '../core/storage/storage.service';
import { StorageKey } from '../core/tables/storage-key';
import { LanguageService } from '../device/appearance/language.service';
import { ThemeService } from '../device/appearance/theme.service';
import { KeyboardService } from '../device/keyboard.service';
import { BRIDGE } from '../device/plugins/bridge';
import { SCREEN_ORIENTATION } from '../device/plugins/screen-orientation';
import { SPLASH_SCREEN } from '../device/plugins/splash-screen';
import { STATUS_BAR } from '../device/plugins/status-bar';
import { TEXT_ZOOM } from '../device/plugins/text-zoom';
import { CrashReporter } from './crash-reporter';

/** Screens are designed for this width. On Android they are scaled to the width of the phone. */
const DESIGN_WIDTH = 360;
const LARGEST_SCALE = 1.5;
const SCALE_KEY = 'scaleValue';
/** The addresses that open the home page. */
const HOME = /^\/(?:primary(?:\/main(?:\/home)?)?\/?)?$/;
const LATE_START = 3000;
const FIRST_PAGE_PATIENCE = 5000;
const DRAWING = 100;

/** Brings the app up once the phone is ready. No step waits for another, and none can keep the app from its first screen. */
@Service()
export class StartUpService {
  private readonly admission = inject(AdmissionService);
  private readonly bridge = inject(BRIDGE);
  private readonly crashReporter = inject(CrashReporter);
  private readonly db = inject(DbService);
  private readonly device = inject(DeviceDataService);
  private readonly document = inject(DOCUMENT);
  private readonly figures = inject(FiguresService);
  private readonly keyboard = inject(KeyboardService);
  private readonly language = inject(LanguageService);
  private readonly nativeSplash = inject(SPLASH_SCREEN);
  private readonly orientation = inject(SCREEN_ORIENTATION);
  private readonly platform = inject(Platform);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly statusBar = inject(STATUS_BAR);
  private readonly storage = inject(StorageService);
  private readonly textZoom = inject(TEXT_ZOOM);
  private readonly theme = inject(ThemeService);
  private readonly tokens = inject(TokenService);

  private readonly injector = inject(Injector);

  /** Fires when the first page is drawn, or late. Until then nothing else uses processor and network. */
  private readonly firstPage$ = merge(
    // the router has finished before the page is drawn
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      delay(DRAWING),
    ),
    timer(FIRST_PAGE_PATIENCE),
  ).pipe(take(1), shareReplay(1));

  start(): void {
    this.device.start(firstValueFrom(this.firstPage$));
    // an empty cache is opened later: nothing waits for it, and the first page needs the processor
    if (!this.db.isEmpty) this.db.createDb().subscribe();
    this.language.setDefaultLanguage().subscribe();
    this.admission.begin();
    if (this.isHomeFirst) this.figures.askEarly();
    this.theme.setThemeManually(this.theme.theme);
    // the chat and the "not now" to the eSIM's reminder are valid for one run only
    this.storage.remove(StorageKey.CHAT_STORE);
    this.storage.remove(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME);
    void this.platform.ready().then(() => this.dress());
  }

  /** Whether the app opens with the home page, without sign-in or PIN. */
  private get isHomeFirst(): boolean {
    // read from the storage, as the service for the PIN would make the first screen's files larger
    const hasPin = this.storage.get(`${this.session.getParentSession()}.${StorageKey.IS_PIN_USED}`);
    return this.tokens.isParentTokenExist && hasPin === false && HOME.test(location.pathname);
  }

  private dress(): void {
    if (this.bridge.isPhone) {
      attempt(this.statusBar.show());
      attempt(this.nativeSplash.hide());
      attempt(this.textZoom.set({ value: 1 }));
      attempt(this.orientation.lock({ orientation: 'portrait' }));
    }
    if (this.bridge.platform === 'android') this.scalePage();
    this.keyboard.getKeyboardHeight();
    this.firstPage$.subscribe(() => {
      this.db.createDb().subscribe();
      attempt(this.listen());
      setTimeout(() => attempt(this.startLate()), LATE_START);
    });
  }

  private async listen(): Promise<void> {
    const { ListenersService } = await import('./listeners.service');
    this.injector.get(ListenersService).start();
  }

  private async startLate(): Promise<void> {
    const { LateStartService } = await import('./late-start.service');
    this.injector.get(LateStartService).start();
    await this.crashReporter.start();
  }

  /** Scales the page, and makes it as narrow as the scale requires: anything outside could not be reached. */
  private scalePage(): void {
    const scale = Math.min(Math.max(window.innerWidth / DESIGN_WIDTH, 1), LARGEST_SCALE);
    const width = Math.floor(window.innerWidth / scale);
    this.storage.set(SCALE_KEY, scale);
    this.document
      .querySelector('meta[name=viewport]')
      ?.setAttribute(
        'content',
        `viewport-fit=cover, width=${width}, initial-scale=${scale}, maximum-scale=${scale}, minimum-scale=${scale}, user-scalable=no`,
      );
  }
}

function attempt(step: Promise<unknown>): void {
  step.catch((error: unknown) => console.warn('A step of the start failed', error));
}
