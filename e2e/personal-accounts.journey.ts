/*
 * Plays a company's contract administrator in the browser, against an operator that `standIn`
 * imitates: finding an account, searching its numbers, and being led to or kept from that part of
 * the app. A journey first adds a subscriber with the accounts it needs and then starts the app
 * with `openHome`; what has to be there from the start, such as an init script, goes before that
 * call. Slow or changed answers are set up through `standIn` afterwards. Waiters for a request or
 * an answer are made before the tap that causes it, because a later one could miss it.
 */
import type { Page } from '@playwright/test';
import { providePhone } from './phone.ts';
import { expect, test } from './signed-in.ts';

const role = 'Contract Administrator' as const;
const customer = '/customer/api/customerManagement/v3/customer/self';
const category = { key: '1080', name: 'Корпоративний' };

/** Numbers of a company that has some with two operator codes; nobody else uses them. */
const companyNumbers = (quantity: number): string[] => {
  // A random multiple of 1000 from 0 to 8 999 000, so two journeys seldom get the same block, and
  // different blocks do not overlap as long as `quantity` is at most 1000.
  const start = Math.floor(Math.random() * 9_000) * 1_000;
  // The last five numbers begin with 67, the others with 50. With a start of 4 321 000 and a
  // quantity of 130, index 0 gives 504321000, index 124 gives 504321124 and index 125 gives
  // 674321125. The searches below count on these five.
  return Array.from({ length: quantity }, (_, index) =>
    String((index < quantity - 5 ? 500_000_000 : 670_000_000) + start + index),
  );
};
/**
 * Writes a number of nine digits as the screens do: 504321000 gets its zero, becomes 0504321000
 * and is cut into 050 432 10 00.
 */
const spaced = (number: string) => `0${number}`.replace(/(\d{3})(\d{3})(\d{2})(\d{2})/, '$1 $2 $3 $4');

async function openAccounts(page: Page): Promise<void> {
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: 'Особові рахунки' }).click();
}

test('of many accounts one is found by its number, and in it the numbers that begin with 67', async ({
  page,
  standIn,
  openHome,
}) => {
  const numbers = companyNumbers(130);
  // The ids run from 300000000000 to 300000000119, and just the last account holds the numbers.
  const accounts = Array.from({ length: 120 }, (_, index) => ({
    id: String(300_000_000_000 + index),
    numbers: index === 119 ? numbers : [],
  }));
  const owner = await standIn.addSubscriber({ schema: 'POP', role, category, accounts });
  await openHome(owner);
  await openAccounts(page);

  const list = page.locator('app-personal-account');
  await expect(list.getByRole('button', { name: '3000 0000 0000' })).toBeVisible();
  const searches: string[] = [];
  // Listens from here on, when the list already stands, so what is recorded comes from typing in
  // the field.
  page.on('request', (request) => {
    if (request.url().includes('account=3000')) searches.push(request.method());
  });
  const field = list.locator('input');
  // Typed key by key, unlike `fill`, so that a search sent for an unfinished number would be
  // recorded too. These are 11 digits; the 9 below completes 300000000119.
  await field.pressSequentially('30000000011');
  await expect(list).toContainText('Введіть усі 12 цифр');
  await field.press('9');
  await expect(list.getByRole('button', { name: '3000 0000 0119' })).toBeVisible();
  // the arrow at the end of the row works as well as the row
  await list.locator('rk-list-item .action').click();
  // One request in all: none for the first eleven digits, one for the twelfth, and no other for
  // the tap on the arrow.
  expect(searches).toEqual(['GET']);

  const account = page.locator('app-billing-numbers');
  await expect(account).toContainText(spaced(numbers[0]));
  await account.locator('input').fill('67');
  // The 67 that was typed has to reach the operator with the country code before it and a star
  // after it.
  const search = page.waitForRequest((request) => request.url().includes('msisdn=38067*'));
  await account.getByRole('button', { name: 'Знайти' }).click();
  await search;
  await expect(account).toContainText('Результат пошуку');
  await expect(account.locator('rk-list-item')).toHaveCount(5);

  // after a look at one number, the list shows the same numbers, by their latest names
  const details = page.locator('app-profile');
  // Index 129 is the last of the 130 and so one of the five that the search has found.
  await account.getByText(spaced(numbers[129])).click();
  await expect(details).toContainText(spaced(numbers[129]));
  // Changed while the details are open, so the new name can appear in the list only if the app
  // takes it in after the way back.
  await standIn.changeSubscriber(numbers[129], { name: 'Анна' });
  await details.getByRole('button', { name: 'Назад' }).click();
  await expect(account).toContainText('Анна');
  await expect(account.locator('rk-list-item')).toHaveCount(5);

  // The first number begins with 50, so it shows again only when the search is really gone.
  await account.getByText('Скинути').click();
  await expect(account).toContainText(spaced(numbers[0]));
});

test('the last of 400 numbers is reached by scrolling and by a search', async ({
  page,
  standIn,
  openHome,
}) => {
  const numbers = companyNumbers(400);
  const accounts = [{ id: '300000000033', numbers }];
  const owner = await standIn.addSubscriber({ schema: 'POP', role, category, accounts });
  await openHome(owner);
  // the only account opens at once
  await openAccounts(page);
  const account = page.locator('app-billing-numbers');
  // A locator looks anew whenever it is used, so it may be made here, long before the row of the
  // last number exists.
  const last = account.locator('rk-list-item', { hasText: spaced(numbers[399]) });
  await expect(account).toContainText(spaced(numbers[0]));

  await expect(async () => {
    // The height is read anew on each try, so a list that has grown meanwhile is scrolled further.
    // The short timeout below lets a try that came too early give way to the next.
    await account.locator('rk-long-list').evaluate((list) => list.scrollTo(0, list.scrollHeight));
    await expect(last).toBeInViewport({ timeout: 500 });
  }).toPass();
  // however long the list is, only the rows around the screen are drawn
  expect(await account.locator('rk-list-item').count()).toBeLessThan(100);

  await account.locator('input').fill(numbers[399]);
  await account.locator('input').press('Enter');
  await expect(account.locator('rk-list-item')).toHaveCount(1);
  await expect(last).toBeVisible();
});

test('whoever leaves before the only account is known stays away from it', async ({
  page,
  standIn,
  openHome,
}) => {
  const accounts = [{ id: '300000000033', numbers: [] }];
  await openHome(await standIn.addSubscriber({ schema: 'POP', role, category, accounts }));
  // Holds back the list of accounts for three seconds, long enough to close the screen before the
  // app learns that there is one account.
  await standIn.trouble({ method: 'GET', path: customer, profile: 'GET-BILLING-LIST', delay: 3000 });
  const answer = page.waitForResponse((response) => response.url().includes('sort='));
  await openAccounts(page);
  await page.locator('app-personal-account').getByRole('button', { name: 'Закрити' }).click();
  await expect(page).toHaveURL(/home$/);
  // The address was right before the answer too. What counts is the check after it, once the
  // page's timers have had two more seconds to lead somewhere.
  await answer;
  await page.clock.runFor(2000);
  await expect(page).toHaveURL(/home$/);
});

for (const way of ['link', 'push']) {
  test(`a ${way} that opens the app leads to the accounts, right after the sign-in too`, async ({
    page,
    standIn,
    openHome,
  }) => {
    // Two accounts, because a single one would open by itself and the list could not be seen.
    const accounts = ['300000000033', '300000000034'].map((id) => ({ id, numbers: [] }));
    // Both ways work through init scripts and must be in place before `openHome` loads the app.
    // The stored address is JSON, hence the quotes inside the string.
    if (way === 'push') await providePhone(page, { push: 'MobAppPA' });
    else await page.addInitScript(() => localStorage.setItem('redirectUrl', '"/pa"'));
    await openHome(await standIn.addSubscriber({ schema: 'POP', role, category, accounts }));
    await page.getByRole('button', { name: '3000 0000 0034' }).click();
    await expect(page.locator('app-billing-numbers')).toContainText('3000 0000 0034');
  });
}

test('who has no access asks for a role by e-mail; who has no contract stays at home', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.addInitScript(() => {
    // Keeps the address of the letter in the page's title, where the journey can read it, and
    // opens no window.
    window.open = (url) => {
      document.title = String(url);
      return null;
    };
  });
  // a private customer has the entry, whatever the role
  const owner = await standIn.addSubscriber({ schema: 'POP', plan: 'CONTRACT350', role: 'User' });
  await openHome(owner);
  await openAccounts(page);
  const noAccess = page.locator('app-personal-account-no-access');
  await noAccess.getByRole('button', { name: 'Запит на зміну ролі' }).click();
  const drawer = page.locator('rk-drawer');
  await drawer.getByText('Адміністратор рахунку').click();
  await drawer.getByRole('button', { name: 'Підтвердити' }).click();
  await expect.poll(async () => decodeURIComponent(await page.title())).toContain(`+380${owner.number}`);
  // The `s` lets the dot run across line breaks, which a decoded letter may contain.
  expect(decodeURIComponent(await page.title())).toMatch(/^mailto:.*Адміністратор рахунку/is);

  await openHome(await standIn.addSubscriber());
  await expect(page.locator('app-home')).toBeVisible();
  // Goes straight to the address, past the menu, so it is the route itself that has to lead back
  // home.
  await page.goto('/primary/main/personal-account');
  await expect(page.locator('app-home')).toBeVisible();
  await expect(page).toHaveURL(/home$/);
});
