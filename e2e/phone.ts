import type { Page } from '@playwright/test';

interface Phone {
  /** The app was opened by a tap on a push with this code. */
  readonly push?: string;
  /** What that push is about. */
  readonly pushId?: string;
  /** The personal offer that it brings, and for which other number of the account. */
  readonly pushOffer?: { readonly rtmOfferId: string; readonly childNumber?: string };
  /** What the store knows of the app. */
  readonly update?: { readonly updateAvailability: number; readonly immediateUpdateAllowed?: boolean };
  /** It can pay by its wallet, whose sheet answers after so many milliseconds. */
  readonly walletDelay?: number;
}

/**
 * Makes the browser an Android phone that knows its name, its network, its pushes and its store, and lacks every other
 * plugin. Answers what was asked of the store.
 */
export async function providePhone(page: Page, phone: Phone): Promise<string[]> {
  const asked: string[] = [];
  await page.exposeFunction('tellStore', (operation: string) => void asked.push(operation));
  await page.addInitScript(({ push, pushId, pushOffer, update, walletDelay }) => {
    const view = window as unknown as { tellStore(operation: string): Promise<void> };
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
    const store = async (operation: string) => {
      if (operation === 'getAppUpdateInfo') return update;
      return view.tellStore(operation);
    };
    const wallet = async (operation: string) => {
      if (operation === 'requestPayment') await new Promise((resolve) => setTimeout(resolve, walletDelay));
      return { success: true, paymentInfo: { paymentMethodData: { tokenizationData: { token: 'wallet' } } } };
    };
    const tapped = (channal: string, id?: string) => ({
      notification: { title: 'Tarnello', data: { additionalData: { channal, id, ...pushOffer } } },
    });
    // a phone keeps a tap until the app listens
    const early: unknown[] = [];
    let onTap = (tap: unknown): void => void early.push(tap);
    window.addEventListener('tapped-push', (event) => {
      if (event instanceof CustomEvent) onTap(tapped(event.detail));
    });
    const storeMethods = ['getAppUpdateInfo', 'openAppStore', 'performImmediateUpdate'];
    Object.assign(window, {
      androidBridge: {},
      Capacitor: {
        getPlatform: () => 'android',
        PluginHeaders: [
          ...(update ? [{ name: 'AppUpdate', methods: storeMethods.map((name) => method(name)) }] : []),
          ...(walletDelay === undefined
            ? []
            : [
                {
                  name: 'GPayPlugin',
                  methods: ['isReadyToPay', 'requestPayment'].map((name) => method(name)),
                },
              ]),
          { name: 'CapacitorHttp', methods: [method('request')] },
          { name: 'Device', methods: ['getId', 'getInfo', 'getLanguageTag'].map((name) => method(name)) },
          { name: 'PushNotifications', methods: [method('addListener', 'callback')] },
        ],
        nativePromise: async (plugin: string, operation: string, options: Parameters<typeof request>[0]) => {
          if (plugin === 'AppUpdate') return store(operation);
          if (plugin === 'GPayPlugin') return wallet(operation);
          return plugin === 'Device' ? device : request(options);
        },
        nativeCallback: (
          _plugin: string,
          _operation: string,
          { eventName }: { eventName: string },
          listener: (event: unknown) => void,
        ) => {
          if (eventName !== 'pushNotificationActionPerformed') return '1';
          if (push) setTimeout(() => listener(tapped(push, pushId)));
          onTap = listener;
          for (const tap of early.splice(0)) setTimeout(() => listener(tap));
          return '1';
        },
      },
    });
  }, phone);
  return asked;
}

/**
 * A browser with these parts of a phone, each with what its operations answer; one that answers with a code has failed.
 * What is changed in a journey holds from the next start of the app.
 */
export async function providePlugins(
  page: Page,
  plugins: Readonly<Record<string, Readonly<Record<string, object>>>>,
): Promise<void> {
  await page.addInitScript((answers) => {
    const headers = Object.entries(answers).map(([name, operations]) => ({
      name,
      methods: Object.keys(operations).map((operation) => ({ name: operation, rtype: 'promise' })),
    }));
    Object.assign(window, {
      Capacitor: {
        getPlatform: () => 'web',
        PluginHeaders: headers,
        nativePromise: async (plugin: string, operation: string) => {
          const answer = answers[plugin][operation];
          if ('code' in answer) throw answer;
          return answer;
        },
      },
    });
  }, plugins);
}

/** A push with this code is tapped while the app is open on such a phone. */
export async function tapPush(page: Page, code: string): Promise<void> {
  await page.evaluate((detail) => {
    window.dispatchEvent(new CustomEvent('tapped-push', { detail }));
  }, code);
}

/** Presses the phone's back key. Whatever has begun to listen last answers it. */
export const pressBack = (page: Page) =>
  page.evaluate(() => {
    const handlers: { priority: number; answer: (next: () => void) => void }[] = [];
    const register = (priority: number, answer: (next: () => void) => void) =>
      handlers.push({ priority, answer });
    document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
    handlers.sort((one, other) => one.priority - other.priority);
    const ask = () => handlers.pop()?.answer(ask);
    ask();
  });
