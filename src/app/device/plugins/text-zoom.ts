import { InjectionToken, inject } from '@angular/core';
import type { TextZoomPlugin } from '@capacitor/text-zoom';
import { BRIDGE } from './bridge';
import { lazyPlugin } from './lazy-plugin';

/** How large the subscriber wants texts; a browser has a zoom of its own. */
export const TEXT_ZOOM = new InjectionToken('TEXT_ZOOM', {
  factory: (): Pick<TextZoomPlugin, 'getPreferred' | 'set'> =>
    inject(BRIDGE).isPhone
      ? lazyPlugin(() => import('@capacitor/text-zoom'), 'TextZoom')
      : { getPreferred: async () => ({ value: 1 }), set: async () => {} },
});
