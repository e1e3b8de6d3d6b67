import { Service, inject } from '@angular/core';
import { Observable, Subject, from, map, of } from 'rxjs';
import { BRIDGE } from './plugins/bridge';
import { BROWSER } from './plugins/browser';
import { IN_APP_BROWSER } from './plugins/in-app-browser';
import { pluginEvents } from './plugins/plugin-events';

const TOOLBAR_COLOR = '#333333';

export interface InAppPage {
  readonly link: string;
  readonly zoom?: 'yes' | 'no';
  /** "_system" leaves the app for the phone's own browser. */
  readonly target?: '_blank' | '_system';
}

/** Opens web pages over the app. */
@Service()
export class BrowserService {
  private readonly browser = inject(BROWSER);
  private readonly inAppBrowser = inject(IN_APP_BROWSER);
  private readonly bridge = inject(BRIDGE);

  /** The page over the app was closed. */
  readonly browserCloseSubject$ = new Subject<void>();

  constructor() {
    pluginEvents<void>((listener) => this.browser.addListener('browserFinished', listener)).subscribe({
      next: () => this.browserCloseSubject$.next(),
      error: (error: unknown) => console.warn('Closing the browser is not reported', error),
    });
  }

  isAndroid(): boolean {
    return this.bridge.platform === 'android';
  }

  /** Opens the page with nothing around it; tells when it was closed. */
  open({ link, zoom = 'no', target = '_blank' }: InAppPage): Observable<void> {
    const url = toWebAddress(link);
    if (!url) return of(undefined);
    const opened =
      target === '_system' ? this.inAppBrowser.openOutside(url) : this.inAppBrowser.open(url, zoom === 'yes');
    opened.catch((error: unknown) => console.warn('The page did not open', error));
    return pluginEvents<void>((listener) => this.inAppBrowser.onClose(listener));
  }

  /** Opens the page in the browser's own tab; answers null when there is nothing to open. */
  openBrowser(url: string): Observable<true | null> {
    const address = toWebAddress(url);
    if (!address) return of(null);
    return from(this.browser.open({ url: address, toolbarColor: TOOLBAR_COLOR })).pipe(map(() => true));
  }

  close(): Observable<void> {
    return from(this.browser.close());
  }
}

/** Links come from outside; only pages of the web are opened, never code. */
function toWebAddress(link: string): string | null {
  const address = link.replace(/\s/g, '');
  return /^https?:\/\//i.test(address) ? address : null;
}
