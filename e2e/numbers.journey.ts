import { expect, signIn, test } from './signed-in.ts';

const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';

test('mum’s number is added by SMS, named, and looked at with one tap, and so is the own one', async ({
  page,
  standIn,
  openHome,
}) => {
  const own = await standIn.addSubscriber({ mainMoney: 184.5 });
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const home = page.locator('app-home');
  const panel = page.locator('app-navigation-panel');
  const press = (name: string | RegExp) => panel.getByRole('button', { name }).click();
  await openHome(own);
  await expect(home).toContainText('184.50');
  // Goes on only when the app has noted that its cache is filled. The count at the end relies on
  // the own figures being kept by then.
  await page.waitForFunction(() => localStorage.getItem('isCacheFilled'));

  await press('Мої номери');
  await press('Додати номер');
  await panel.getByLabel('Введіть номер телефону').fill(mum.number);
  await press('Далі');
  const code = panel.getByLabel('Введіть код');
  await expect(code).toBeVisible();
  await code.pressSequentially(await standIn.code(mum.number));
  await panel.getByLabel('Ім’я', { exact: true }).fill('Мама');
  await press('Далі');
  await press('Пропустити');

  // until Mum's figures have come, those of the other number are not shown for them
  await standIn.trouble({ method: 'GET', path: buckets, profile: 'COUNTERS', delay: 1500 });
  await press('Так, перейти на цей номер');
  await expect(home.locator('app-z-ez-header')).toContainText('Мама');
  // The limit of 500 ms lies well within the delay of 1500, so the old balance has to go by itself
  // and not because the new one replaced it.
  await expect(home).not.toContainText('184.50', { timeout: 500 });
  await expect(home).toContainText('42.10');

  await press('Мої номери');
  await press(/^Мій номер/);
  await expect(home).toContainText('184.50');
  await expect(home).not.toContainText('42.10');
  // what is fresh is not asked for again
  expect((await standIn.counts())[`GET ${buckets} COUNTERS`]).toBe(2);
});

test('a number that may no longer be looked at leaves the list', async ({ page, standIn, openHome }) => {
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const link = { number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' } as const;
  const own = await standIn.addSubscriber({ mainMoney: 184.5, linked: [link] });
  const home = page.locator('app-home');
  const panel = page.locator('app-navigation-panel');
  const entry = panel.getByRole('button', { name: /^Мама/ });
  await openHome(own);
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await entry.click();
  await expect(home).toContainText('42.10');

  // The page still shows Mum's number at this point. Both the link and the tokens for her number
  // are taken away behind its back.
  await standIn.changeSubscriber(own.number, { linked: [] });
  await standIn.revokeTokens(mum.number);
  // Moves the page's clock on by ten minutes, as if the app had been left alone for a while.
  await page.clock.fastForward('10:00');
  // The browser sends this event when a tab is hidden or shown. Sent by hand, it gives the app
  // cause to look again without a real change of tabs.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.locator('rk-drawer').getByRole('button', { name: 'ОК' }).click();
  // Once the message is closed, home must fall back to the own number.
  await expect(home).toContainText('184.50');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await expect(panel.getByRole('button', { name: /^Мій номер/ })).toBeVisible();
  await expect(entry).toHaveCount(0);
});

test('a second tab follows when somebody else signs in beside it', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const [first, second] = [{ mainMoney: 184.5 }, { mainMoney: 42.1 }];
  await openHome(await standIn.addSubscriber(first));
  const home = page.locator('app-home');
  await expect(home).toContainText('184.50');

  // A page of the same context shares cookies and localStorage with the first, so this sign-in
  // touches both tabs.
  const other = await context.newPage();
  await signIn(other, standIn, await standIn.addSubscriber(second));
  // Nothing is tapped or reloaded in the first tab; it has to change over by itself.
  await expect(home).toContainText('42.10');
  await expect(home).not.toContainText('184.50');
});

test('the sessions on other phones are said to have ended when they have', async ({
  page,
  standIn,
  subscriber,
  openHome,
}) => {
  // Shared by both troubles below, and its path also picks out the response that is waited for.
  const others = { method: 'POST', path: '/token/revoke/others' };
  const panel = page.locator('app-navigation-panel');
  // The entry in the menu has the same name, so the button that really ends the sessions is looked
  // up within its own container.
  const endSessions = panel.locator('#submit-button').getByRole('button', { name: 'Завершити сеанси' });
  await openHome(subscriber);
  await panel.getByRole('button', { name: 'Ще' }).click();
  await panel.getByRole('button', { name: 'Завершити сеанси' }).click();

  await standIn.trouble({ ...others, status: 500 });
  await endSessions.click();
  await expect(page.locator('rk-toaster')).toBeVisible();
  // After an error the button stays, so the same step can be tried again.
  await expect(endSessions).toBeVisible();

  await standIn.trouble({ ...others, delay: 2500 });
  // Set up before the tap, so the response cannot slip by unseen.
  const ended = page.waitForResponse((response) => response.url().endsWith(others.path));
  await endSessions.click();
  // The page's clock runs 1.5 seconds ahead while the answer is held back for 2.5. A success shown
  // by a timer, and not by the answer, would be caught here.
  await page.clock.runFor(1500);
  await expect(panel).not.toContainText('Готово');
  await ended;
  await expect(panel).toContainText('Готово');
});
