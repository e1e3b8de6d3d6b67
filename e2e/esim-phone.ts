/*
 * Plays the native side of a phone inside a browser page: each installation the app asks for is
 * passed to Node, which records the activation code and picks the next prepared answer. Call it
 * before the page loads, since an init script only acts on later navigations. The returned array
 * keeps filling afterwards.
 */
import type { Page } from '@playwright/test';

interface InstallAnswer {
  readonly success?: boolean;
  readonly code?: string;
}

/** A phone that gives these answers to installations, one after the other. The last one is repeated. */
export async function providePhone(page: Page, answers: (InstallAnswer | 'silence')[]): Promise<string[]> {
  const installed: string[] = [];
  await page.exposeFunction('installProfile', (activationCode: string) => {
    installed.push(activationCode);
    const answer = answers.length > 1 ? answers.shift() : answers[0];
    // A promise that never settles keeps the app waiting for as long as the page lives.
    return answer === 'silence' ? new Promise(() => {}) : answer;
  });
  await page.addInitScript(() => {
    const phone = window as unknown as { installProfile(code: string): Promise<InstallAnswer> };
    const method = (name: string) => ({ name, rtype: 'promise' });
    Object.assign(window, {
      Capacitor: {
        getPlatform: () => 'web',
        PluginHeaders: [{ name: 'EsimPlugin', methods: ['isEnabled', 'eSimAdd'].map(method) }],
        nativePromise: async (_: string, operation: string, options: { activationCode: string }) => {
          if (operation === 'isEnabled') return { eSim: true };
          const answer = await phone.installProfile(options.activationCode);
          // Throwing rejects the app's call, as an answer like { code: 'NO_SPACE' } needs.
          if (answer.code) throw answer;
          return answer;
        },
      },
    });
  });
  return installed;
}
