/*
 * Answers for the push plugin in a browser. Only the permission is real: it is read from the
 * browser and put into the plugin's words. The other operations resolve without doing anything, so
 * callers need no branch for the browser.
 */
import type { PushNotificationsPlugin } from '@capacitor/push-notifications';

/**
 * The browser's 'default' means not asked yet and becomes 'prompt'; 'granted' and 'denied' pass
 * unchanged. Without an answer, as where there are no notifications, it is 'denied'.
 */
const receive = (permission?: NotificationPermission) => ({
  receive: permission === 'default' ? ('prompt' as const) : (permission ?? ('denied' as const)),
});

/** The browser's own permission for notifications. The operator sends pushes to phones only. */
export const pushNotifications: Partial<PushNotificationsPlugin> = {
  // Reached through globalThis because the bare name would throw where the browser doesn't define
  // it.
  checkPermissions: async () => receive(globalThis.Notification?.permission),
  requestPermissions: async () => receive(await globalThis.Notification?.requestPermission()),
  register: async () => {},
  unregister: async () => {},
  // The listener is dropped, so a caller must not wait for a registration event after register().
  addListener: async () => ({ remove: async () => {} }),
  removeAllListeners: async () => {},
  getDeliveredNotifications: async () => ({ notifications: [] }),
  removeDeliveredNotifications: async () => {},
  removeAllDeliveredNotifications: async () => {},
};
