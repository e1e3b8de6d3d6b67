import { InjectionToken } from '@angular/core';
import type { SplashScreenPlugin } from '@capacitor/splash-screen';
import { nativePlugin } from './lazy-plugin';

/** The launch screen that the phone shows until the app can draw. */
export const SPLASH_SCREEN = new InjectionToken('SPLASH_SCREEN', {
  factory: () => nativePlugin<SplashScreenPlugin>('SplashScreen', () => ({ hide: async () => {} })),
});
