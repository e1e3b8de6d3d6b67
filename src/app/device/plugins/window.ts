/*
 * Provides the window of the injected document, so that tests can replace it.
 */
import { DOCUMENT, InjectionToken, inject } from '@angular/core';

export const WINDOW = new InjectionToken('WINDOW', {
  factory: () => {
    const view = inject(DOCUMENT).defaultView;
    // defaultView is null for a document that isn't shown in a window.
    if (!view) throw new Error('Window is not available');
    return view;
  },
});
