import { InjectionToken, inject } from '@angular/core';
import type { BrowserPlugin } from '@capacitor/browser';
import { BRIDGE } from './bridge';
import { lazyPlugin } from './lazy-plugin';
import { WINDOW } from './window';

export type BrowserTab = Pick<BrowserPlugin, 'open' | 'close' | 'addListener'>;

/** The browser's own tab over the app; in a browser a new tab. */
export const BROWSER = new InjectionToken('BROWSER', {
  factory: (): BrowserTab =>
    inject(BRIDGE).isPhone
      ? lazyPlugin(() => import('@capacitor/browser'), 'Browser')
      : newTab(inject(WINDOW)),
});

const CLOSED_CHECK = 500;

function newTab(window: Window): BrowserTab {
  const listeners = new Set<() => void>();
  let tab: Window | null = null;
  return {
    async open({ url }) {
      const opened = window.open(url, '_blank');
      if (!opened) throw new Error('The browser did not open a new tab');
      // without this the opened page could send this one to another address
      opened.opener = null;
      tab = opened;
      const check = setInterval(() => {
        if (!opened.closed) return;
        clearInterval(check);
        for (const listener of listeners) listener();
      }, CLOSED_CHECK);
    },
    async close() {
      tab?.close();
    },
    async addListener(_event, listener) {
      listeners.add(listener);
      return { remove: async () => void listeners.delete(listener) };
    },
  };
}
