/*
 * Provides push notifications. Phones use the native plugin; a browser imports its own small
 * implementation with the first call, so that code is not loaded on phones.
 */
import { InjectionToken } from '@angular/core';
import type { PushNotificationsPlugin } from '@capacitor/push-notifications';
import { nativePlugin } from './lazy-plugin';

export const PUSH_NOTIFICATIONS = new InjectionToken('PUSH_NOTIFICATIONS', {
  factory: () =>
    nativePlugin<PushNotificationsPlugin>('PushNotifications', () =>
      import('./browser/push-notifications').then((module) => module.pushNotifications),
    ),
});
