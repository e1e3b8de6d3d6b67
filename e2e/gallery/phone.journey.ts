import type { Page } from '@playwright/test';
import { expect, test } from './gallery.ts';

/** Bars and gaps of Code 39: each sign has nine, "w" for a wide one. */
const signs: Readonly<Record<string, string>> = {
  '0': 'nnnwwnwnn',
  '1': 'wnnwnnnnw',
  '8': 'wnnwnnwnn',
  '9': 'nnwwnnwnn',
  '*': 'nwnnwnwnn',
};

function barcode(text: string): Buffer {
  let x = 40;
  const bars = [...`*${text}*`]
    .flatMap((sign) => [...signs[sign], 'n'])
    .map((width, index) => {
      const size = width === 'w' ? 9 : 3;
      x += size;
      return (index % 10) % 2 ? '' : `<rect x="${x - size}" width="${size}" height="120"/>`;
    });
  const size = `width="${x + 40}" height="120"`;
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" ${size}><rect ${size} fill="#fff"/>${bars.join('')}</svg>`,
  );
}

const ask = (page: Page, ability: string) => page.getByRole('button', { name: ability, exact: true }).tap();
const answer = (page: Page) => page.locator('output');

test.beforeEach(({ page }) => page.goto('/phone?bare'));

test('the barcode of a SIM card is read from a chosen picture', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser');
  await ask(page, 'barcode');
  await (await chooser).setFiles({ name: 'sim.svg', mimeType: 'image/svg+xml', buffer: barcode('8910019') });
  await expect(answer(page)).toContainText('"content":"8910019"');
});

test('a photo is a chosen file', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser');
  await ask(page, 'photo');
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: Buffer.from('me') });
  await expect(answer(page)).toContainText('data:image/png;base64,bWU=');
});

test('biometrics ask the device who is there', async ({ page, context }) => {
  const browser = await context.newCDPSession(page);
  await browser.send('WebAuthn.enable');
  const { authenticatorId } = await browser.send('WebAuthn.addVirtualAuthenticator', {
    options: {
      protocol: 'ctap2',
      transport: 'internal',
      hasUserVerification: true,
      isUserVerified: true,
      hasResidentKey: true,
    },
  });
  await ask(page, 'biometrics');
  await expect(answer(page)).toContainText('"isAvailable":true');
  for (const isUserVerified of [true, true, false]) {
    await browser.send('WebAuthn.setUserVerified', { authenticatorId, isUserVerified });
    await ask(page, 'identity');
    await expect(answer(page)).toContainText(isUserVerified ? 'identity: "done"' : 'failed');
  }
});

test('reminders are notifications of the browser', async ({ page, context }) => {
  await context.grantPermissions(['notifications']);
  await ask(page, 'notification');
  await expect(answer(page)).toHaveText('notification: "granted"');
});

test('an SMS can be handed in', async ({ page }) => {
  await ask(page, 'SMS');
  await expect(async () => {
    await page.evaluate(() => dispatchEvent(new CustomEvent('sms', { detail: 'Код 5071' })));
    await expect(answer(page)).toHaveText('SMS: ["5","0","7","1"]', { timeout: 100 });
  }).toPass();
});

test('a web page opens beside the app and tells when it is closed', async ({ page }) => {
  const popup = page.waitForEvent('popup');
  await ask(page, 'web page');
  const tab = await popup;
  expect(await tab.evaluate(() => window.opener)).toBeNull();
  await tab.close();
  await expect(answer(page)).toHaveText('web page: "closed"');
});
