import { DOCUMENT, Service, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { StorageService } from '../../core/storage/storage.service';
import { LogoIcon, ThemeMode } from '../../core/tables/appearance';
import { StorageKey } from '../../core/tables/storage-key';
import { BRIDGE } from '../plugins/bridge';
import { STATUS_BAR } from '../plugins/status-bar';
import { WINDOW } from '../plugins/window';

/** How the app looks: light, dark, or as the phone does. */
@Service()
export class ThemeService {
  private readonly storage = inject(StorageService);
  private readonly body = inject(DOCUMENT).body;
  private readonly window = inject(WINDOW);
  private readonly bridge = inject(BRIDGE);
  private readonly statusBar = inject(STATUS_BAR);
  private readonly shared = inject(SharedService);

  readonly darkThemeClassName = 'dark';
  /** Fires after every change of the theme, as colours that were read before may be wrong now. */
  readonly themeChanging$ = new Subject<true>();

  /** True on the home page and the diagnostics page: both turn dark while a diagnosis is running. */
  isRouteHomeOrEokPage = true;
  isEokInProcess = false;

  get isDarkTheme(): boolean {
    return this.body.classList.contains(this.darkThemeClassName);
  }

  /** What the subscriber chose; nothing before the first start has settled it. */
  get theme(): ThemeMode | null {
    return this.storage.get<ThemeMode>(StorageKey.THEME);
  }

  setThemeMode(theme: ThemeMode): void {
    this.storage.set(StorageKey.THEME, theme);
  }

  setThemeManually(theme: ThemeMode | null): void {
    if (theme !== null) this.setThemeMode(theme);
    if (theme === ThemeMode.LIGHT || theme === ThemeMode.DARK) {
      this.setThemeParams(theme === ThemeMode.DARK);
    } else {
      this.setSystemTheme();
    }
    this.themeChanging$.next(true);
  }

  /** Looks as the phone does, where the phone tells. */
  setSystemTheme(): void {
    const dark = this.window.matchMedia?.('(prefers-color-scheme: dark)');
    if (!dark) return;
    this.setThemeParams(dark.matches);
    this.setThemeMode(ThemeMode.AUTO);
    this.themeChanging$.next(true);
  }

  setThemeParams(isDark: boolean): void {
    if (this.isEokInProcess && this.isRouteHomeOrEokPage) {
      this.setStatusBarStyle(this.isDarkTheme, true);
      this.setLogo(this.isDarkTheme, true);
      return;
    }
    this.setStatusBarStyle(isDark);
    this.toggleTheme(isDark);
    this.setLogo(isDark);
  }

  setStatusBarStyle(isDark: boolean, isEok = false): void {
    if (!this.bridge.isPhone) return;
    const isDarkBackground = isDark || isEok || this.bridge.platform === 'android';
    this.statusBar
      .setStyle(isDarkBackground ? 'dark' : 'light')
      .catch((error: unknown) => console.warn('The status bar keeps its style', error));
  }

  /** The logo is light on a dark background. */
  setLogo(isDark: boolean, isEok = false): void {
    this.shared.setBrandLogo(isDark || isEok ? LogoIcon.LIGHT : LogoIcon.BASE);
  }

  toggleTheme(isDark: boolean): void {
    this.body.classList.toggle(this.darkThemeClassName, isDark);
  }
}
