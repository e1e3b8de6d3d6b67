import { computed, DestroyRef, DOCUMENT, inject, Service, signal } from '@angular/core';
import { Observable, shareReplay, Subject } from 'rxjs';
import { ThemeName } from './theme-name';

/** The kit's view of the theme, which is dark while the body carries the class "dark". */
@Service()
export class RkThemeService {
  private readonly body = inject(DOCUMENT).body;
  private readonly flips = new Subject<boolean>();
  private readonly dark = signal(this.isDarkTheme);

  /** Follows every change of the theme, whoever makes it. */
  readonly themeName = computed(() => (this.dark() ? ThemeName.DARK : ThemeName.LIGHT));

  constructor() {
    const observer = new MutationObserver(() => this.dark.set(this.isDarkTheme));
    observer.observe(this.body, { attributeFilter: ['class'] });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  get isDarkTheme(): boolean {
    return this.body.classList.contains(ThemeName.DARK);
  }

  setTheme(): void {
    this.show(!this.isDarkTheme);
  }

  setDark(): void {
    this.show(true);
  }

  setLight(): void {
    this.show(false);
  }

  /** Flips made through this service; `themeName` also knows the others. */
  isThemeChangedToDark(): Observable<boolean> {
    return this.flips.pipe(shareReplay(1));
  }

  private show(dark: boolean): void {
    this.body.classList.toggle(ThemeName.DARK, dark);
    this.dark.set(dark);
    this.flips.next(dark);
  }
}
