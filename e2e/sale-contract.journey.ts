import type { Page } from '@playwright/test';
import { expect, test } from './journey.ts';
import { begin, button, chooseNumber, choosePlan, enterCard, pay, reopen, submit } from './sale.ts';

/** Opens the state app, or the bank, and answers there; nothing closes its page without an answer. */
async function prove(page: Page, way: 'Через Дію' | 'Через BankID', answer?: string): Promise<void> {
  const opened = page.context().waitForEvent('page');
  await page.locator('app-person-verification').getByText(way).click();
  if (way === 'Через BankID') await button(page, 'Далі').click();
  const other = await opened;
  if (!answer) return other.close();
  await other.locator(`#${answer}`).click();
  await other.locator('#back').click();
}

async function lookTooEarly(page: Page): Promise<void> {
  await button(page, 'Оновити статус підтвердження').click();
  await expect(page.locator('rk-drawer')).toContainText('Документ іще не надійшов');
  await button(page, 'ОК').click();
}

/** A line drawn too early, while the page still moves, is drawn again. */
async function sign(page: Page): Promise<void> {
  await expect(async () => {
    const { x, y } = (await page.locator('canvas').boundingBox()) ?? { x: 0, y: 0 };
    await page.mouse.move(x + 30, y + 60);
    await page.mouse.down();
    for (let step = 0; step < 40; step++) {
      await page.mouse.move(x + 30 + step * 5, y + 60 + 40 * Math.sin(step / 2));
    }
    await page.mouse.up();
    await expect(button(page, 'Далі')).toBeEnabled({ timeout: 1000 });
  }).toPass();
  await button(page, 'Далі').click();
}

/** The operator makes the account while the page waits; it pays and is done. */
async function payAccount(page: Page): Promise<void> {
  await expect(page.locator('app-new-sale')).toContainText('Готуємо ваш номер');
  await page.clock.runFor(12_000);
  await expect(page.locator('app-completion')).toContainText('Майже готово');
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
}

test('a guest gets a contract with Diia: too early is no end, and each step is found again', async ({
  page,
  standIn,
}) => {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, 'Контракт Зручний');
  const number = await chooseNumber(page);
  await expect(page.locator('app-phone-config')).toContainText('Проєкт договору');
  await button(page, 'Далі').click();

  await prove(page, 'Через Дію', 'no');
  await lookTooEarly(page);
  await lookTooEarly(page);
  await prove(page, 'Через Дію', 'yes');
  await button(page, 'Оновити статус підтвердження').click();
  await expect(page.locator('app-new-sale')).toContainText('Коваленко Олена Петрівна');
  await button(page, 'Далі').click();

  await page.locator('app-new-sale input').fill('olena@mail.example');
  await button(page, 'Далі').click();
  await expect(page.locator('app-new-sale')).toContainText('Підпишіть договір');
  await reopen(page);
  await sign(page);
  await expect(page.locator('app-new-sale')).toContainText('Готуємо ваш номер');
  await reopen(page);
  await payAccount(page);
  await reopen(page);
  await expect(page.locator('app-greeting')).toContainText('Вітаємо в Tarnello');
  expect((await standIn.counts())[submit]).toBe(1);
  expect((await standIn.subscriber(number)).schema).toBe('POP');
});

test('an eSIM with a contract: the e-mail’s code, the bank’s yes, and a profile to install', async ({
  page,
  standIn,
}) => {
  await page.addInitScript(() => {
    const method = (name: string) => ({ name, rtype: 'promise' });
    Object.assign(window, {
      Capacitor: {
        getPlatform: () => 'web',
        PluginHeaders: [{ name: 'EsimPlugin', methods: ['isEnabled', 'eSimAdd'].map(method) }],
        nativePromise: async (_: string, operation: string) =>
          operation === 'isEnabled' ? { eSim: true } : { success: true },
      },
    });
  });
  await begin(page);
  await page.locator('app-sim-card-sale').getByText('Нова eSIM').click();
  await page.locator('app-esim-sale input').fill('olena@mail.example');
  await button(page, 'Далі').click();
  await expect(page.locator('app-esim-sale')).toContainText('olena@mail.example');
  const wrong = (await standIn.code('olena@mail.example')) === '0000' ? '1111' : '0000';
  await page.locator('app-esim-sale input').pressSequentially(wrong);
  await expect(page.locator('rk-toaster')).toContainText('Код не підійшов');
  await page.locator('app-esim-sale input').pressSequentially(await standIn.code('olena@mail.example'));
  await choosePlan(page, 'Контракт Зручний');
  await chooseNumber(page);
  await button(page, 'Далі').click();
  await prove(page, 'Через BankID', 'yes');
  await expect(page.locator('app-new-sale')).toContainText('Коваленко Олена Петрівна');
  await button(page, 'Далі').click();
  await sign(page);
  await payAccount(page);
  await reopen(page);
  await button(page, 'Активувати eSIM').click();
  await expect(page.locator('app-greeting')).toContainText('Ваш номер');
});
