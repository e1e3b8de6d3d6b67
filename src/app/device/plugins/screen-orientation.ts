import { InjectionToken } from '@angular/core';
import type { ScreenOrientationPlugin } from '@capacitor/screen-orientation';
import { nativePlugin } from './lazy-plugin';

/** Phones only: a browser's window keeps its shape. */
export const SCREEN_ORIENTATION = new InjectionToken('SCREEN_ORIENTATION', {
  factory: () => nativePlugin<ScreenOrientationPlugin>('ScreenOrientation', () => ({ lock: async () => {} })),
});
