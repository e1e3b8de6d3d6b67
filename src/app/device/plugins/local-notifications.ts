/*
 * Provides the Capacitor plugin for local notifications, loaded when an operation is first called.
 */
import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

export const LOCAL_NOTIFICATIONS = new InjectionToken('LOCAL_NOTIFICATIONS', {
  factory: () => lazyPlugin(() => import('@capacitor/local-notifications'), 'LocalNotifications'),
});
