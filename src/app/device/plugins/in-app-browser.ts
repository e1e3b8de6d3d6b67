/*
 * Opens web pages over the app or outside of it, and tells when a page is closed. Which
 * implementation serves is settled once, when the token is first injected. On a phone it is the
 * in-app browser plugin, loaded with the first call; elsewhere all calls go to BROWSER.
 */
import { InjectionToken, inject } from '@angular/core';
import { BRIDGE } from './bridge';
import { BROWSER } from './browser';

const load = () => import('@capacitor/inappbrowser');

/** A page with nothing around it but a button to close it. */
export interface InAppBrowser {
  open(url: string, isZoomable: boolean): Promise<void>;
  /** Opens the page in the phone's own browser, which leaves the app. */
  openOutside(url: string): Promise<void>;
  /**
   * The caller owns the handle and has to remove it, or the listener hears later pages close as
   * well.
   */
  onClose(listener: () => void): Promise<{ remove(): Promise<void> }>;
}

export const IN_APP_BROWSER = new InjectionToken('IN_APP_BROWSER', {
  factory: (): InAppBrowser => {
    const { isPhone, platform } = inject(BRIDGE);
    const browser = inject(BROWSER);
    // Here both ways of opening are the same, and isZoomable has no effect.
    if (!isPhone) {
      return {
        open: (url) => browser.open({ url }),
        openOutside: (url) => browser.open({ url }),
        // This event has another name than the 'browserClosed' of the phone's plugin below.
        onClose: (listener) => browser.addListener('browserFinished', listener),
      };
    }
    return {
      async open(url, isZoomable) {
        const { DefaultWebViewOptions: options, InAppBrowser } = await load();
        // The defaults come first so that the values after them win. The android and iOS parts are
        // objects of their own and are spread again; otherwise setting one value would drop their
        // other defaults.
        await InAppBrowser.openInWebView({
          url,
          options: {
            ...options,
            showURL: platform === 'android',
            showNavigationButtons: false,
            closeButtonText: '⨉',
            android: { ...options.android, allowZoom: isZoomable },
            iOS: { ...options.iOS, allowOverScroll: false, enableViewportScale: isZoomable },
          },
        });
      },
      async openOutside(url) {
        await (await load()).InAppBrowser.openInExternalBrowser({ url });
      },
      async onClose(listener) {
        return (await load()).InAppBrowser.addListener('browserClosed', listener);
      },
    };
  },
});
