/*
 * Provides the analytics plugin of the phone. In a browser the operations listed here resolve and
 * send nothing, so callers can report events without asking where they run.
 */
import { InjectionToken } from '@angular/core';
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import { nativePlugin } from './lazy-plugin';

/**
 * Has to equal the name under which the native part is registered, or calls don't find it.
 */
export const MOBILE_ANALYTICS_NAME = 'FirebaseAnalytics';

/** The mobile analytics service; pages in a browser are not measured. */
export const MOBILE_ANALYTICS = new InjectionToken('MOBILE_ANALYTICS', {
  factory: () =>
    nativePlugin<FirebaseAnalyticsPlugin>(MOBILE_ANALYTICS_NAME, () => ({
      // An operation that is missing from this list fails in a browser, so add each new one that
      // the app calls.
      logEvent: async () => {},
      setCurrentScreen: async () => {},
      setEnabled: async () => {},
      setUserProperty: async () => {},
    })),
});
