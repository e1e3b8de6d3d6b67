import { DOCUMENT, Service, inject } from '@angular/core';
import { BehaviorSubject, Observable, catchError, from, of } from 'rxjs';
import { StorageService } from '../core/storage/storage.service';
import { StorageKey } from '../core/tables/storage-key';
import { DrawerService } from '../kit/drawer/drawer.service';
import { BRIDGE } from './plugins/bridge';
import { KEYBOARD } from './plugins/keyboard';

/** Under this name the start-up stores by how much it has scaled the page. */
const SCALE_KEY = 'scaleValue';

/** With this class on the page, toasters show at the top, where they cover no field. */
const OPEN = 'keyboard-open';

/** Milliseconds by which the page follows the drawer down, when the keyboard closes. */
const PAGE_DELAY = 100;

/** The on-screen keyboard, and how much of the page it covers. */
@Service()
export class KeyboardService {
  private readonly keyboard = inject(KEYBOARD);
  private readonly bridge = inject(BRIDGE);
  private readonly drawers = inject(DrawerService);
  private readonly storage = inject(StorageService);
  private readonly root = inject(DOCUMENT).documentElement;

  /** Pixels that the keyboard covers above the safe area. */
  readonly keyboardHeight$ = new BehaviorSubject(0);

  private scale = 1;

  /** Pixels from the top of the screen to the open keyboard. */
  get top(): number {
    return window.innerHeight - this.keyboardHeight$.value - this.safeArea;
  }

  private get safeArea(): number {
    return parseFloat(getComputedStyle(this.root).getPropertyValue('--sab')) || 0;
  }

  /** Follows the keyboard from now on. */
  getKeyboardHeight(): void {
    if (!this.bridge.isPluginAvailable('Keyboard')) return;
    // left behind if the app was closed on a page that ignores the keyboard: no drawer would rise above it
    this.storage.remove(StorageKey.IGNORED_KEYBOARD);
    // read only once: a sign-out deletes the stored value, but the page stays scaled
    this.scale = this.storage.get<number>(SCALE_KEY) ?? 1;
    Promise.all([
      this.keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => this.show(keyboardHeight)),
      this.keyboard.addListener('keyboardWillHide', () => this.hide()),
    ]).catch((error: unknown) => console.warn('The keyboard is not followed', error));
  }

  open(): Observable<void> {
    return this.ask(this.keyboard.show());
  }

  close(): Observable<void> {
    return this.ask(this.keyboard.hide());
  }

  private show(keyboardHeight: number | undefined): void {
    const height = (keyboardHeight ?? 0) / this.scale - this.safeArea;
    if (!this.storage.get(StorageKey.IGNORED_KEYBOARD)) this.drawers.setKeyboardHeight(height);
    this.root.style.setProperty('--keyboard', `${height}px`);
    this.root.classList.add(OPEN);
    this.keyboardHeight$.next(height);
  }

  private hide(): void {
    this.drawers.setKeyboardHeight(0);
    this.root.style.removeProperty('--keyboard');
    this.root.classList.remove(OPEN);
    setTimeout(() => this.keyboardHeight$.next(0), PAGE_DELAY);
  }

  /** A keyboard that fails to open or close stops nothing else. */
  private ask(answer: Promise<void>): Observable<void> {
    return from(answer).pipe(catchError(() => of(undefined)));
  }
}
