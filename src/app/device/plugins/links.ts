import { InjectionToken, inject } from '@angular/core';
import { APP } from './app';
import { BRIDGE } from './bridge';

/** The links that open the app. Phones hand them over; in a browser a page of the app's own does that. */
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
