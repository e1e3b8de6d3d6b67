import { InjectionToken, inject } from '@angular/core';
import { APP } from './app';
import { BRIDGE } from './bridge';

/** The links by which the app is opened. Phones hand them over; no browser does, so there a page of the app's own stands in. */
export const LINKS = new InjectionToken('LINKS', {
  factory: () => {
    const app = inject(APP);
    const { isPhone } = inject(BRIDGE);
    return {
      async listen(listener: (link: string) => void): Promise<void> {
        const listening = app.addListener('appUrlOpen', ({ url }) => listener(url));
        if (!isPhone) (await import('./browser/links')).listen(listener);
        await listening;
      },
    };
  },
});
