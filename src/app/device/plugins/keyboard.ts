/*
 * Provides the on-screen keyboard. On a phone the calls reach the native plugin. In a browser no
 * keyboard events are reported and show() does nothing, but hide() takes the focus from the
 * current field.
 */
import { InjectionToken, inject } from '@angular/core';
import type { KeyboardPlugin } from '@capacitor/keyboard';
import { nativePlugin } from './lazy-plugin';
import { WINDOW } from './window';

export const KEYBOARD = new InjectionToken('KEYBOARD', {
  factory: () => {
    const { document } = inject(WINDOW);
    return nativePlugin<KeyboardPlugin>('Keyboard', () => ({
      addListener: async () => ({ remove: async () => {} }),
      show: async () => {},
      hide: async () => {
        // A touch browser closes its keyboard when the field loses focus. The check also covers
        // null, when nothing has the focus.
        if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
      },
    }));
  },
});
