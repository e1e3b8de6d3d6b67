/*
 * Browser tests play the subscriber's side of the support chat, while `standIn` answers as the
 * server and speaks for the agent. A test that needs a running conversation starts from `talk`;
 * others open home and the chat step by step, because they are about the beginning. What was
 * written is compared in two places: the bubbles on the page, and the texts that `standIn` has
 * received. Breaks in the line come from offline mode and from routes that drop or hold requests,
 * and such a fault has to be in place before the step that is to meet it.
 */
import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { finishStartPage } from '../scripts/start-page.ts';
import { MINUTE_MS } from '../src/app/core/common/times.ts';
import { pressBack, providePhone, tapPush } from './phone.ts';
import { expect, keepFiles, signIn, test as base } from './signed-in.ts';

const english = { language: 'en' } as const;
/**
 * Without a suffix the pattern matches just the address that ends in the slash. With `connect`
 * added it catches the requests on which the agent's words arrive, and with `*` both kinds, so a
 * test can cut one direction and leave the other alone.
 */
const line = '**/chat/genesys/cometd/';

const chat = (page: Page) => page.locator('app-chat');
const field = (page: Page) => chat(page).getByRole('textbox');
const cross = (page: Page) =>
  chat(page).locator('app-assistant-sheet').getByRole('button', { name: 'Close' });
/**
 * Right is the subscriber's side, left the agent's. Greetings are left out, so a count or a list
 * of texts holds only what the two have written.
 */
const bubbles = (page: Page, side: 'left' | 'right') =>
  chat(page).locator(`rk-chat-message.${side} .bubble:not(.greeting)`);
/** The texts as they look once they have arrived: with their time, and without a mark of a failure. */
const delivered = (...texts: string[]) => texts.map((text) => new RegExp(`^${text}\\s*\\d\\d:\\d\\d$`));

/**
 * Returns right after the second click, without waiting for the text field. The tests of a chat
 * that is closed or fails to open depend on this, as no field appears for them.
 */
async function openChat(page: Page): Promise<void> {
  await page.locator('#navigation-panel-item-2').click();
  await page.getByRole('button', { name: 'I have another question' }).click();
}

/**
 * `fill` waits until the field can be edited, but nothing here waits for delivery. That is why the
 * same helper serves offline, and why several texts can be queued faster than they are sent.
 */
async function write(page: Page, ...texts: string[]): Promise<void> {
  for (const text of texts) {
    await field(page).fill(text);
    await field(page).press('Enter');
  }
}

/** The journey plays the agent; `talk` brings her into a chat that has begun. */
const test = base.extend<{ talk: (subscriber: Subscriber) => Promise<void> }>({
  // Replaces the fixture of the same name and builds on it. `talk` takes `standIn` as well, so the
  // agent is under the test's control before a chat can begin.
  standIn: async ({ standIn }, use) => {
    await standIn.change({ isAgentSteered: true });
    await use(standIn);
  },
  talk: ({ page, standIn, openHome }, use) =>
    use(async (subscriber) => {
      await openHome(subscriber, english);
      await openChat(page);
      await write(page, 'Hello');
      // The agent joins only once the first text has its time, that is, once a chat exists that
      // she can join.
      await expect(bubbles(page, 'right')).toHaveText(delivered('Hello'));
      await standIn.agent('join');
      await standIn.agent('say', 'How can I help?');
      await expect(bubbles(page, 'left')).toHaveCount(1);
    }),
});

test('two texts begin one chat about the chosen number, and a photo follows them', async ({
  page,
  standIn,
  openHome,
}) => {
  // Mum has to exist first, because her number goes into the list of linked numbers of the
  // subscriber who signs in.
  const mum = await standIn.addSubscriber();
  const linked: Subscriber['linked'] = [{ number: mum.number, text: 'home', imageUrl: '', access: 'MA' }];
  await openHome(await standIn.addSubscriber({ linked }), english);
  await openChat(page);
  await expect(chat(page).getByRole('heading')).toHaveText('By what number do you have a question?');
  await chat(page).getByRole('button', { name: 'home' }).click();
  await expect(chat(page).locator('.greeting')).toContainText(['home', 'Tell us what happened']);
  await expect(chat(page).getByRole('status')).toHaveText('Connection');

  // Three inputs give two texts: 'hello' comes out as 'Hello', and the blank one leaves neither a
  // bubble nor a text at `standIn`.
  await write(page, 'hello', '  ', 'It does not work');
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello', 'It does not work'));
  expect((await standIn.chat()).texts).toEqual(['Hello', 'It does not work']);
  // The second text is written without waiting for the first, while the chat may still be
  // starting. One handshake and one request prove that it joined that start and did not begin a
  // second chat.
  expect(await standIn.counts()).toMatchObject({ 'chat handshake': 1, 'chat requestChat': 1 });
  await standIn.agent('join');
  await expect(chat(page).getByRole('status')).toHaveText('Online');
  await standIn.agent('say', 'Show me, please');

  // The wait is set up before the clicks that open the chooser; begun after them, it could miss
  // the event and run into its timeout.
  const choice = page.waitForEvent('filechooser');
  await chat(page).getByRole('button', { name: 'Add a photo' }).click();
  await page.getByRole('button', { name: 'Choose photo from gallery' }).click();
  const buffer = await page.screenshot({ type: 'jpeg' });
  await (await choice).setFiles({ name: 'phone.jpeg', mimeType: 'image/jpeg', buffer });
  const picture = chat(page).locator('.chat-image');
  // Gives false until the picture is decoded and its address after that, so the pattern can match
  // only a picture that really shows, not a mere element with a `src`.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth > 0 && image.currentSrc))
    .toMatch(/^(http|blob:|data:image\/jpeg)/);

  const log = chat(page).getByRole('log');
  // Taken before the page looks for news again. The log must later begin with exactly this text,
  // which fails if old messages are lost, doubled or put in another order.
  const before = await log.innerText();
  // The count is missing as long as no such request was made, hence the default of 0. The poll
  // below needs a number above this one, so an earlier request cannot pass for the one that the
  // event sets off.
  const { 'chat requestNotifications': asked = 0 } = await standIn.counts();
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect
    .poll(async () => (await standIn.counts())['chat requestNotifications'] ?? 0)
    .toBeGreaterThan(asked);
  await standIn.agent('say', 'Thank you');
  await expect(log).toContainText('Thank you');
  expect((await log.innerText()).startsWith(before)).toBe(true);
});

for (const [reason, words] of [
  ['is out of service', 'The chat is taking a break'],
  ['does not take somebody', 'The chat is closed for now'],
]) {
  test(`a chat that ${reason} says so, and takes no texts`, async ({ page, standIn, openHome }) => {
    // The two cases exclude each other: either the chat is closed for everybody and the
    // subscriber's own check is 'false', or the chat is open and the check is 'TRUE'. So each
    // message is tied to its own cause.
    const isClosed = reason === 'is out of service';
    await standIn.change({ isChatClosed: isClosed });
    await openHome(await standIn.addSubscriber({ hooliganCheck: isClosed ? 'false' : 'TRUE' }), english);
    await openChat(page);
    // The words have to be awaited first. A count of 0 would also hold while the chat is still
    // loading, and would then prove nothing.
    await expect(chat(page)).toContainText(words);
    await expect(field(page)).toHaveCount(0);
  });
}

test('a chat that could not be opened can be tried again', async ({ page, standIn, openHome }) => {
  // The failure is in place before home opens, so the first attempt at the chat meets it. The
  // button of the error page must then get a good answer.
  await standIn.trouble({ method: 'GET', path: '/entity/api/functions/TECH-SCREEN', status: 500 });
  await openHome(await standIn.addSubscriber(), english);
  await openChat(page);
  await chat(page).locator('app-content-tech-error').getByRole('button').click();
  await expect(field(page)).toBeVisible();
});

test('a chat that was opened in a tunnel opens after it', async ({ page, context, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber(), english);
  await page.locator('#navigation-panel-item-2').click();
  const question = page.getByRole('button', { name: 'I have another question' });
  // The button has to be on the page before the line is cut, as this test is about opening the
  // chat offline, not about reaching the assistant.
  await expect(question).toBeVisible();
  await keepFiles(context);
  await context.setOffline(true);
  await question.click();
  await expect(chat(page).locator('app-content-tech-error')).toBeVisible();
  // Nobody presses a button from here on: the return of the line alone has to replace the error
  // with the text field.
  await context.setOffline(false);
  await expect(field(page)).toBeVisible();
});

test('texts of a tunnel arrive after it, once and in their order', async ({
  page,
  context,
  standIn,
  talk,
}) => {
  await talk(await standIn.addSubscriber());
  // the text arrives, its answer does not
  let isLost = () => {};
  // Passes `resolve` out of the promise, so that the route handler can tell the test when the
  // answer is gone and the browser is offline.
  const lost = new Promise<void>((resolve) => (isLost = resolve));
  // The order matters: `fetch` lets the text reach `standIn`, then the line is cut, and only then
  // does the page see its request fail. The page cannot know that 'One' has arrived, which is the
  // case where a careless repeat would double it.
  await page.route(line, async (route) => {
    await route.fetch();
    await context.setOffline(true);
    await route.abort();
    isLost();
  });
  await write(page, 'One');
  await lost;
  // Left in place, the handler would cut the line again at the next text that is sent after the
  // tunnel.
  await page.unroute(line);
  // 'Two' is written twice on purpose. Both must arrive, so a repeat may not be recognised by its
  // words alone, while 'One' must still be there just once.
  await write(page, 'Two', 'Two', 'Three');
  await expect(bubbles(page, 'right').last()).toContainText(/Three\s*Sending/);
  expect((await standIn.chat()).texts).toEqual(['Hello', 'One']);

  await context.setOffline(false);
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello', 'One', 'Two', 'Two', 'Three'));
  expect((await standIn.chat()).texts).toEqual(['Hello', 'One', 'Two', 'Two', 'Three']);
});

test('a picture that a tunnel has kept back comes after it', async ({ page, context, standIn, talk }) => {
  await talk(await standIn.addSubscriber());
  await keepFiles(context);
  const address = 'https://pictures.example/plan.png';
  const body = await page.screenshot();
  let isInTunnel = true;
  // The flag is read at each request, so one handler plays both the tunnel and the time after it.
  await page.route(address, (route) =>
    isInTunnel ? route.abort() : route.fulfill({ contentType: 'image/png', body }),
  );
  await standIn.agent('say', address);
  const picture = chat(page).locator('.chat-image');
  // While the address cannot be loaded, the picture shows embedded data. Waiting for that makes
  // sure that the first attempt has failed before the line goes and returns.
  await expect(picture).toHaveAttribute('src', /^data:/);
  await context.setOffline(true);
  // Turned between the two switches, so that a request made as soon as the line is back already
  // gets the picture.
  isInTunnel = false;
  await context.setOffline(false);
  await expect(picture).toHaveAttribute('src', address);
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(360);
});

test('a photo may leave for a plain address of another host', async ({ page }) => {
  const [app, photos] = ['http://app.example', 'http://photos.example'];
  const html = '<html><head><meta charset="utf-8"><base href="/"></head><body></body></html>';
  // The page under test is the start page as `finishStartPage` makes it, with an upload address
  // that has plain http and another host than the page.
  const body = finishStartPage(
    { html, main: 'main.js', ownerKey: 'owner', owner: [], guest: [] },
    { TL_APP_SEND_FILE_URL: `${photos}/upload` },
  );
  await page.route(`${app}/**`, (route) => route.fulfill({ contentType: 'text/html', body }));
  // The hosts differ, so the browser hands over the answer only with this header. Without it the
  // request would fail for a reason that has nothing to do with the start page.
  await page.route(`${photos}/**`, (route) =>
    route.fulfill({ headers: { 'access-control-allow-origin': '*' }, body: '{}' }),
  );
  await page.goto(app);
  // Runs inside the page and therefore gets the address as an argument. If the page kept the
  // request back, `fetch` would reject and the test would fail before any status is compared.
  const status = (url: string) => fetch(url, { method: 'POST', body: '{}' }).then((answer) => answer.status);
  expect(await page.evaluate(status, `${photos}/upload`)).toBe(200);
});

test('what the agent says in a tunnel comes after it, also when the line hangs', async ({
  page,
  standIn,
  talk,
}) => {
  await talk(await standIn.addSubscriber());
  let isSilent = true;
  const hung = page.waitForRequest(`${line}connect`);
  // Returning without a call on `route` leaves the request open: no answer and no error. The app
  // gets no sign that its line is dead, unlike with `abort`.
  await page.route(`${line}connect`, (route) => (isSilent ? undefined : route.continue()));
  // Each step needs the one before: these words make the app ask again, that request hangs, and
  // 'Done' is said while it hangs. Turning the flag frees later requests only, so the events below
  // have to make the app ask anew.
  await standIn.agent('say', 'One moment');
  await hung;
  await standIn.agent('say', 'Done');
  isSilent = false;
  await page.evaluate(() => ['offline', 'online'].forEach((type) => window.dispatchEvent(new Event(type))));
  await expect(bubbles(page, 'left')).toContainText(['How can I help?', 'One moment', 'Done']);
});

test('a text that has not arrived says so, and can be sent again', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber(), english);
  await openChat(page);
  // The star covers the slash address and `connect` alike, so neither the start of the chat nor a
  // text gets through. The state 'Not sent' comes only after a while, hence the longer timeout.
  await page.route(`${line}*`, (route) => route.abort());
  await write(page, 'Hello');
  await expect(bubbles(page, 'right')).toContainText('Sending');
  await expect(bubbles(page, 'right')).toContainText('Not sent', { timeout: 60_000 });
  await page.unroute(`${line}*`);
  await chat(page).getByRole('button', { name: 'Resend' }).click();
  // The list has one entry, so the resent text must turn its old bubble into a delivered one and
  // not add another.
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello'));
  expect((await standIn.chat()).texts).toEqual(['Hello']);
});

test('a chat that is rolled up goes on behind the picture of the agent', async ({ page, standIn, talk }) => {
  await talk(await standIn.addSubscriber());
  // Left unsent to see whether a draft outlives the chat's removal from the page. It is found
  // again further down with a capital letter.
  await field(page).fill('my plan is');
  await cross(page).click();
  await page.getByRole('button', { name: 'Hide chat' }).click();
  await expect(chat(page)).toHaveCount(0);
  const agent = page.locator('app-assistant-button');
  await expect(agent.locator('.online')).toBeVisible();
  // The chat is not on the page at this moment, so the number on the button shows that messages
  // are still received and counted.
  await standIn.agent('say', 'Are you there?');
  await expect(agent.locator('i')).toHaveText('1');

  await page.getByRole('button', { name: 'My numbers' }).click();
  await expect(page.locator('app-product-accounts')).toBeVisible();
  await page.locator('.backdrop').click({ position: { x: 20, y: 20 } });
  await expect(page.locator('app-product-accounts')).toHaveCount(0);
  await agent.getByRole('button', { name: 'Support chat' }).press('Enter');
  await expect(bubbles(page, 'left')).toContainText(['How can I help?', 'Are you there?']);
  await expect(field(page)).toHaveValue('My plan is');
  // `fill` replaces the draft, so 'My plan is' must not turn up among the texts that were sent.
  await write(page, 'Yes');
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello', 'Yes'));
  expect((await standIn.chat()).texts).toEqual(['Hello', 'Yes']);
});

test('a push leads into the chat, and back into one that the back key has rolled up', async ({
  page,
  standIn,
  openHome,
}) => {
  await providePhone(page, {});
  await openHome(await standIn.addSubscriber(), english);
  await expect(page.locator('#available_balance')).toBeVisible();
  await tapPush(page, 'ChatPush');
  await write(page, 'Hello');
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello'));
  // The back key only takes the chat off the page. The second push must bring back the same
  // conversation, with 'Hello' still in it, and not start a new one.
  await pressBack(page);
  await expect(chat(page)).toHaveCount(0);
  await tapPush(page, 'ChatPush');
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello'));

  await cross(page).click();
  await page.getByRole('button', { name: 'Close chat' }).click();
  await expect(chat(page)).toHaveCount(0);
  // Unlike hiding, closing ends the chat at the server too. The page does not wait for that, so
  // the state is polled.
  await expect.poll(async () => (await standIn.chat()).hasEnded).toBe(true);
  // the chat was opened, so a tap on the button opens the assistant again
  await page.locator('#navigation-panel-item-2').click();
  await expect(page.getByRole('heading', { name: "Hello, I'm Nubo" })).toBeVisible();
  await expect(chat(page)).toHaveCount(0);
});

test('whoever rates a chat is thanked once his answers have arrived', async ({ page, standIn, talk }) => {
  const { number } = await standIn.addSubscriber();
  await talk(await standIn.subscriber(number));
  const status = chat(page).getByRole('status');
  await expect(status).toHaveCSS('opacity', '0');
  await standIn.agent('leave');
  await expect(status).toHaveCSS('opacity', '1');
  await expect(field(page)).toBeDisabled();
  await chat(page).getByRole('button', { name: 'Rate chat' }).click();
  await expect(chat(page).getByRole('heading')).toContainText('How was the operator’s answer?');
  // A locator is looked up anew at each use, so this one serves both questions. The button is
  // disabled again after the first answer, until something is chosen for the second.
  const answer = chat(page).getByRole('button', { name: 'Answer' });
  await chat(page).getByRole('radio', { name: 'Great' }).click();
  await answer.click();
  await expect(answer).toBeDisabled();

  const path = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
  // The survey leaves in one piece after the last question, so this failure hits both answers. The
  // second question must stay with its choice, since the next try only presses the button.
  await standIn.trouble({ method: 'POST', path, profile: 'SEND-CHAT-SURVEY', status: 500 });
  await chat(page).getByRole('radio', { name: 'Partly' }).click();
  await answer.click();
  await expect(page.locator('rk-toaster')).toBeVisible();
  await expect(chat(page)).toContainText('Is your question answered?');
  // Two quick clicks may store one survey only; the list at the end holds a single entry with both
  // answers.
  await answer.dblclick();
  await expect(chat(page)).toContainText('Thank you for rating us!');
  await chat(page).getByRole('button', { name: 'OK' }).click();
  await expect(chat(page)).toHaveCount(0);
  expect((await standIn.subscriber(number)).chatSurveys).toEqual([
    ['How was <b>the operator’s answer</b>? Great', 'Is your question answered? Partly'],
  ]);
});

test('after a logout the next subscriber finds nothing of the chat', async ({ page, standIn, talk }) => {
  await talk(await standIn.addSubscriber());
  // The agent's text may carry markup: the bold part has to appear as such, while the handler of
  // the broken picture must not run, or the title would become 1. Waiting for the bold text first
  // makes sure that the message has been drawn.
  await standIn.agent('say', '<img src="x" onerror="document.title = 1"><b>Bold</b>');
  await expect(bubbles(page, 'left').last().locator('b')).toHaveText('Bold');
  await expect(page).not.toHaveTitle('1');
  await cross(page).click();
  // Hidden, not closed, so the chat is still running at the logout, and it is the logout that has
  // to end it.
  await page.getByRole('button', { name: 'Hide chat' }).click();
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.getByRole('button', { name: 'Log out' }).click();
  await page.locator('#submit-button').click();
  await expect(page.locator('app-sign-in')).toBeVisible();
  await expect.poll(async () => (await standIn.chat()).hasEnded).toBe(true);
  const left = await page.evaluate(() => JSON.stringify(localStorage));
  expect(left).not.toMatch(/Hello|chatHistory/);

  await signIn(page, standIn, await standIn.addSubscriber(), english);
  await page.goto('/primary/main/home');
  await openChat(page);
  // Two greetings show that the new chat has been drawn. Only then does it mean something that
  // there are no bubbles on either side.
  await expect(chat(page).locator('.greeting')).toHaveCount(2);
  await expect(bubbles(page, 'left').or(bubbles(page, 'right'))).toHaveCount(0);
});

test('without a connection nobody is told that an operator is on the way; after it he is', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber(), english);
  await openChat(page);
  await expect(field(page)).toBeVisible();
  await keepFiles(context);
  await context.setOffline(true);
  await write(page, 'Hello');
  // Runs the timers of 31 minutes without waiting for them. The text is still unsent, so neither
  // the promise of an operator nor the notice of an ending chat may appear.
  await page.clock.runFor(31 * MINUTE_MS);
  await expect(chat(page).getByRole('log')).not.toContainText(/on the way|chat ends/);
  await context.setOffline(false);
  await expect(bubbles(page, 'right')).toHaveText(delivered('Hello'));
  // The promise has to come within two minutes of the delivery, which shows that the long time
  // offline has not silenced it for good.
  await page.clock.runFor(2 * MINUTE_MS);
  await expect(chat(page).getByRole('log')).toContainText('An operator is on the way');
});
