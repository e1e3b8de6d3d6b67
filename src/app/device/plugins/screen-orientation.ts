import { InjectionToken } from '@angular/core';
import type { ScreenOrientationPlugin } from '@capacitor/screen-orientation';
import { nativePlugin } from './lazy-plugin';

/** A browser's window keeps the shape that it has. */
export const SCREEN_ORIENTATION = new InjectionToken('SCREEN_ORIENTATION', {
  factory: () => nativePlugin<ScreenOrientationPlugin>('ScreenOrientation', () => ({ lock: async () => {} })),
});
