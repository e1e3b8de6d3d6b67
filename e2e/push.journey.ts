import type { Page } from '@playwright/test';
import { expect, test } from './signed-in.ts';

/** A phone that knows its name, its network and its pushes, and lacks every other plugin; the app was opened by a tap on this one. */
async function openByPush(page: Page, channal: string): Promise<void> {
  await page.addInitScript((code) => {
    const method = (name: string, rtype = 'promise') => ({ name, rtype });
    const request = async ({
      url,
      method,
      headers,
      data,
    }: Record<string, string> & { headers: HeadersInit }) => {
      const answer = await fetch(url, { method, headers, body: data });
      return {
        status: answer.status,
        headers: Object.fromEntries(answer.headers),
        data: await answer.text(),
        url: answer.url,
      };
    };
    const device = {
      identifier: 'phone-1',
      value: 'uk-UA',
      operatingSystem: 'android',
      osVersion: '15',
      manufacturer: 'Maker',
      model: 'One',
    };
    const tapped = { notification: { title: 'Tarnello', data: { additionalData: { channal: code } } } };
    Object.assign(window, {
      androidBridge: {},
      Capacitor: {
        getPlatform: () => 'android',
        PluginHeaders: [
          { name: 'CapacitorHttp', methods: [method('request')] },
          { name: 'Device', methods: ['getId', 'getInfo', 'getLanguageTag'].map((name) => method(name)) },
          { name: 'PushNotifications', methods: [method('addListener', 'callback')] },
        ],
        nativePromise: async (plugin: string, _operation: string, options: Parameters<typeof request>[0]) =>
          plugin === 'Device' ? device : request(options),
        nativeCallback: (
          _plugin: string,
          _operation: string,
          { eventName }: { eventName: string },
          listener: (event: unknown) => void,
        ) => {
          if (eventName === 'pushNotificationActionPerformed') setTimeout(() => listener(tapped));
          return '1';
        },
      },
    });
  }, channal);
}

test('a push that opens the app leads to its page, also on a phone that can do little else', async ({
  page,
  subscriber,
  openHome,
}) => {
  await openByPush(page, 'MobAppEndSession');
  await openHome(subscriber);
  await expect(page).toHaveURL(/main\/end-sessions$/);
});
