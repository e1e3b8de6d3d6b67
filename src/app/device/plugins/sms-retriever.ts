import { InjectionToken } from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';
import { nativePlugin } from './lazy-plugin';

/** Android hands over the one SMS that ends with the app's signature. */
export interface SmsRetriever {
  getAppSignature(): Promise<{ signature: string }>;
  startSmsReceiver(): Promise<unknown>;
  removeSmsReceiver(): Promise<void>;
  addListener(
    event: 'onSmsReceive',
    listener: (sms: { message?: string }) => void,
  ): Promise<PluginListenerHandle>;
}

/** In a browser the SMS is handed in: `dispatchEvent(new CustomEvent('sms', { detail: 'Code 1234' }))`. */
export const SMS_RETRIEVER = new InjectionToken('SMS_RETRIEVER', {
  factory: () =>
    nativePlugin<SmsRetriever>('SmsRetriever', () => ({
      getAppSignature: async () => ({ signature: 'browser' }),
      startSmsReceiver: async () => {},
      removeSmsReceiver: async () => {},
      async addListener(_event, listener) {
        const receive = (event: Event) => {
          if (event instanceof CustomEvent) listener({ message: String(event.detail) });
        };
        addEventListener('sms', receive);
        return { remove: async () => removeEventListener('sms', receive) };
      },
    })),
});
