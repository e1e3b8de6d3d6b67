/*
 * Plays through the inbox of personal offers in a browser: looking at an offer, agreeing,
 * declining, sending a gift on, and what happens when the operator fails. A test adds a subscriber
 * with chosen offers to standIn, opens home as that subscriber and then goes to the page it is
 * about. Checks run on two sides, on what the page shows and, in several tests, on the
 * offerAnswers that standIn has recorded. Failures are set with standIn.trouble just ahead of the
 * request they are meant for, so the order of those lines matters.
 */
import type { Page } from '@playwright/test';
import { loseAnswers } from './lose-answers.ts';
import { expect, test } from './signed-in.ts';
import { pressBack, providePhone } from './phone.ts';
import { card } from './top-up.ts';

const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
const qualification = '/qualification/api/promotionQualificationManagement/v1/promotionQualification';
const inboxAddress = '/primary/main/offers';

const inbox = (page: Page) => page.locator('app-offers');
/**
 * The text is matched as a part of the card, so a few words of the title are enough, but they must
 * fit one card alone for a click to work.
 */
const offer = (page: Page, title: string) => inbox(page).locator('rk-offer-card', { hasText: title });
const details = (page: Page) => page.locator('app-offers-details');
const friend = (page: Page) => page.locator('app-recommendation');
/**
 * Several toasters can be in the page at a time, and the last in the document is taken to be the
 * newest.
 */
const toaster = (page: Page) => page.locator('rk-toaster').last();
/** The drawer on top, as the last one may still be sliding out. */
const drawer = (page: Page) => page.locator('rk-drawer').last();
/**
 * The exact name keeps "Обрати" from also matching "Обрати друга".
 */
const press = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true }).click();

// Time in the page has to flow here, or whatever waits on a timer there would never go on.
test.beforeEach(({ page }) => page.clock.resume());

test('an offer that was agreed to leaves the inbox at once, one that was only looked at stays', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offers: ['WEEKEND', 'RECOMMEND'] });
  // Reads the subscriber anew on each call, so that expect.poll can wait for answers that are
  // still on their way.
  const answers = async () => (await standIn.subscriber(number)).offerAnswers.map(({ result }) => result);
  await openHome(await standIn.subscriber(number));
  await page.goto(inboxAddress);
  await expect(offer(page, 'Вихідні')).toContainText('Нове');

  // A double tap must open the offer once: the list of answers below has a single GO_TO_DETAIL.
  await offer(page, 'Вихідні').dblclick();
  await expect(details(page)).toContainText('Безлімітний інтернет');
  await details(page).getByRole('button', { name: 'Назад' }).click();
  await expect(details(page)).toHaveCount(0);
  await expect(offer(page, 'Вихідні')).not.toContainText('Нове');
  await expect.poll(answers).toEqual(['GO_TO_DETAIL', 'LEAVE_DETAIL']);

  // if the operator refuses the answer, the offer stays
  await offer(page, 'Вихідні').click();
  // The third answer, a second GO_TO_DETAIL, must have arrived before the trouble is set. It goes
  // to the same path and would otherwise meet the 400 that is meant for the yes.
  await expect.poll(answers).toHaveLength(3);
  await standIn.trouble({ method: 'POST', path: interaction, profile: 'DUA', status: 400 });
  await details(page).getByRole('button', { name: 'Хочу' }).click();
  await expect(toaster(page)).toContainText('Не вдалося надіслати');
  // The refusal was for one request, so this yes gets through. The double tap may still leave just
  // one AGREE_DETAIL.
  await details(page).getByRole('button', { name: 'Хочу' }).dblclick();
  await expect(toaster(page)).toContainText('Увімкнемо безліміт');
  await expect(details(page)).toHaveCount(0);
  // Seeing the other offer first proves that the inbox has loaded. An empty page would pass the
  // next check for the wrong reason.
  await expect(offer(page, 'Порадьте')).toBeVisible();
  await expect(offer(page, 'Вихідні')).toHaveCount(0);
  // The first two answers were checked above. The refused yes is not among the rest: the whole
  // list is GO_TO_DETAIL, LEAVE_DETAIL, GO_TO_DETAIL, AGREE_DETAIL.
  expect((await answers()).slice(2)).toEqual(['GO_TO_DETAIL', 'AGREE_DETAIL']);
});

test('an offer that was accepted is not offered again, though the answer got lost', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offers: ['WEEKEND'], mainMoney: 500 });
  await openHome(await standIn.subscriber(number));
  const money = page.locator('#available_balance');
  await expect(money).toHaveText('500.00');
  await page.goto(inboxAddress);
  await offer(page, 'Вихідні').click();
  // The pattern is held against the whole URL, so it starts with ** for the host and has to carry
  // the query, too.
  await loseAnswers(page, `**${interaction}?profile=DUA`);
  // Home has shown 500.00 by now, so the 450.00 at the end can only come from a balance that was
  // read after this line.
  await standIn.changeSubscriber(number, { mainMoney: 450 });
  await details(page).getByRole('button', { name: 'Хочу' }).click();
  await expect(toaster(page)).toContainText('Увімкнемо безліміт');
  await expect(details(page)).toHaveCount(0);
  await expect(inbox(page)).toContainText('немає нових пропозицій');
  // the offer was paid for, and home shows the new balance
  await inbox(page).getByRole('button', { name: 'Закрити' }).click();
  await expect(money).toHaveText('450.00');
});

test('a push about an offer for another number opens it with that number, once', async ({
  page,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber({ offers: ['WEEKEND', 'RECOMMEND'] });
  // The literal type of access needs "as const", which also makes the list read-only. That is why
  // it is copied with a spread where the subscriber is added.
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' }] as const;
  const pushOffer = { rtmOfferId: 'offer-WEEKEND', childNumber: mum.number };
  // The push is in place before the app opens, and no step leads to the inbox by its address: the
  // push alone has to bring the offer up.
  await providePhone(page, { push: 'MobAppOffers', pushOffer });
  await openHome(await standIn.addSubscriber({ offers: ['FILMS'], linked: [...linked] }));
  // The subscriber's own offer is FILMS, so this text can only belong to the linked number.
  await expect(details(page)).toContainText('Безлімітний інтернет');
  // the way back ends in the inbox
  await pressBack(page);
  await expect(details(page)).toHaveCount(0);
  // This offer is the linked number's as well, which shows that the inbox still belongs to that
  // number after the way back.
  await offer(page, 'Порадьте').click();
  await expect(friend(page)).toBeVisible();
});

test('an offer leads on to where its link points', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ offers: ['FILMS'] }));
  await page.goto(inboxAddress);
  await offer(page, 'Кіно на вечір').click();
  await expect(details(page).getByRole('button', { name: 'Не цікаво' })).toHaveCount(0);
  await details(page).getByRole('button', { name: 'Обрати' }).click();
  await expect(page.locator('app-addons')).toContainText('Доступні послуги');
});

test('the offer of the package asks for the yes at once, from the inbox, too', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ offers: ['PACKAGE'] }));
  await page.goto(inboxAddress);
  await offer(page, 'Пакет уже сьогодні').click();
  await expect(drawer(page)).toBeVisible();
  // The address still ends with the inbox, so the question lies over it and no page of the offer
  // was opened.
  await expect(page).toHaveURL(/offers$/);
  await expect(offer(page, 'Пакет уже сьогодні')).toBeVisible();
});

test('an inbox without offers says so, and one that failed can be asked again', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  // Home is awaited first, so that the trouble is kept for what is asked after the start.
  await expect(page.locator('app-home')).toBeVisible();
  // Both failures have to be used up before the tap on the error, since the question that the tap
  // repeats must succeed.
  await standIn.trouble({ method: 'GET', path: qualification, profile: 'DUA', status: 500, times: 2 });
  await page.goto(inboxAddress);
  await inbox(page).locator('app-content-tech-error').getByRole('button').click();
  await expect(inbox(page)).toContainText('немає нових пропозицій');
});

test('a gift for a friend: first the missing money, then the number', async ({ page, standIn, openHome }) => {
  // With 50 on the account and 30 said to be missing, the gift costs 80. The top-up of 30 then
  // brings the account to exactly that, and extraMoney is 0 so that it cannot help out.
  const { number } = await standIn.addSubscriber({
    offers: ['FRIENDGIFT'],
    mainMoney: 50,
    extraMoney: 0,
    cards: [card],
  });
  // Goes from the page of the gift to the sent number, and can be called again after a refusal.
  // The text is awaited before the last tap because the question about the number follows in a
  // drawer, too.
  const choose = async (phone: string) => {
    await friend(page).getByRole('button', { name: 'Обрати друга' }).click();
    await drawer(page).locator('input').fill(phone);
    await press(page, 'Обрати');
    await expect(drawer(page)).toContainText('Подарунок отримає');
    await press(page, 'Відправити');
  };
  await openHome(await standIn.subscriber(number));
  await page.goto(inboxAddress);
  await offer(page, '3 ГБ для друга').click();
  await friend(page).getByRole('button', { name: 'Обрати друга' }).click();
  await expect(drawer(page)).toContainText('Бракує коштів на подарунок');
  await expect(drawer(page)).toContainText('30 грн');
  await press(page, 'Поповнити');
  const refill = page.locator('app-refill');
  await expect(refill.locator('rk-refill-input input')).toHaveValue('30');
  await refill.getByRole('button', { name: 'Далі', exact: true }).click();
  await expect(refill).toContainText('Рахунок поповнено на 30 грн');
  await refill.getByRole('button', { name: 'ОК', exact: true }).click();
  // The refill page has to be gone before the gift goes on beneath it.
  await expect(refill).toHaveCount(0);

  // The subscriber's number is kept without the leading zero, so it is put in front to type it as
  // a person would.
  await choose(`0${number}`);
  await expect(toaster(page)).toContainText('Це ваш власний номер');
  // Set after the try with the own number, so that the refusal meets the first try with the
  // friend's number.
  await standIn.trouble({ method: 'POST', path: interaction, profile: 'DUA', status: 400 });
  await choose('0631234567');
  await expect(toaster(page)).toContainText('Не вдалося надіслати');
  await choose('0631234567');
  await expect(drawer(page)).toContainText('Подарунок надіслано');
  await press(page, 'ОК');
  await expect(friend(page)).toHaveCount(0);
  await expect(inbox(page)).toContainText('немає нових пропозицій');
  // The first answer is left out, and one is left: neither the own number nor the refused try was
  // recorded. The typed 0631234567 arrives as 380631234567.
  const { offerAnswers } = await standIn.subscriber(number);
  expect(offerAnswers.slice(1)).toEqual([
    { offer: 'FRIENDGIFT', result: 'CONFIRMED', about: '380631234567' },
  ]);
});

test('the candles go out by a shake, and the gift behind them is taken once', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offers: ['BIRTHDAY'] });
  await openHome(await standIn.subscriber(number));
  await page.goto(inboxAddress);
  await offer(page, 'З днем народження').click();
  const birthday = page.locator('app-birthday');
  // The drawing must be on the screen before the shake, as an event that is sent before the page
  // listens is lost.
  await expect(birthday.locator('rk-lottie svg')).toBeVisible();
  // A browser on a desk has no motion to report, so the event is made by hand. Called without an
  // object, dispatchEvent sends it to the window.
  await page.evaluate(() =>
    dispatchEvent(new DeviceMotionEvent('devicemotion', { acceleration: { x: 30, y: 0, z: 0 } })),
  );
  await expect(birthday).toContainText('А це подарунок від нас');
  await birthday.getByRole('button', { name: 'Забрати подарунок' }).dblclick();
  await expect(toaster(page)).toContainText('5 ГБ уже ваші.');
  await expect(birthday).toHaveCount(0);
  await expect(inbox(page)).toContainText('немає нових пропозицій');
  const { offerAnswers } = await standIn.subscriber(number);
  expect(offerAnswers.map(({ result }) => result)).toEqual(['GO_TO_DETAIL', 'AGREE_DETAIL']);
});

test('whoever cannot shake the phone taps their way to the gift, or gets it without the cake', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({ offers: ['BIRTHDAY'] });
  const birthday = page.locator('app-birthday');
  const gift = birthday.getByRole('button', { name: 'Забрати подарунок' });
  await openHome(subscriber);
  await page.goto(inboxAddress);
  await offer(page, 'З днем народження').click();
  await birthday.getByRole('button', { name: 'До подарунка' }).click();
  await expect(gift).toBeVisible();

  // Such a script runs ahead of the page's own at each later load, so it takes effect with the
  // goto below and not on the page that is open now.
  await page.addInitScript(() => {
    // The real function has to be kept before it is replaced, or the wrapper would call itself
    // without end.
    const listen = window.addEventListener.bind(window);
    window.addEventListener = (...listener: Parameters<typeof listen>) => {
      // Other events are passed on, so the rest of the app works as before.
      if (listener[0] === 'devicemotion') throw new Error('No sensor');
      listen(...listener);
    };
  });
  await page.goto(inboxAddress);
  // The offer is still in the inbox, since the gift was seen the first time but not taken.
  await offer(page, 'З днем народження').click();
  await expect(birthday).not.toContainText('струсніть');

  // the gift arrives, although the page is closed meanwhile
  await standIn.trouble({ method: 'POST', path: interaction, profile: 'DUA', delay: 1500 });
  await gift.click();
  await birthday.getByRole('button', { name: 'Закрити' }).click();
  await expect(toaster(page)).toContainText('Готово: пропозиція «5 ГБ у подарунок»');
  const { offerAnswers } = await standIn.subscriber(subscriber.number);
  // Closing the page after the yes must not be told as leaving the offer, which would contradict
  // the yes.
  expect(offerAnswers.map(({ result }) => result)).not.toContain('LEAVE_DETAIL');
});

test('an offer among the add-ons opens its own page, and is gone once it was declined', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ offers: ['MORENET', 'CHEAPER', 'FRIENDCALLS'] }));
  await page.goto('/primary/main/addons');
  const addons = page.locator('app-addons');
  await expect(addons.locator('app-addon-offer-card')).toContainText('80 грн');
  await addons.getByRole('button', { name: 'Для друзів' }).click();
  // A list with one pattern demands exactly one card, so this also checks that no other offer
  // shows under this heading.
  await expect(addons.locator('rk-link-card')).toHaveText([/100 хвилин для друга/]);
  await addons.getByRole('button', { name: 'Інтернет', exact: true }).click();
  const more = addons.locator('rk-link-card', { hasText: '30 ГБ лише для вас' });
  await more.click();
  await expect(details(page)).toContainText('30 ГБ на 30 днів за 90 грн');
  await details(page).getByRole('button', { name: 'Не цікаво' }).click();
  await expect(toaster(page)).toContainText('Більше не пропонуватимемо');
  await expect(details(page)).toHaveCount(0);
  // The other offer shows that the page has its offers again, so the missing card below is due to
  // the refusal and not to loading.
  await expect(addons.locator('app-addon-offer-card')).toBeVisible();
  await expect(more).toHaveCount(0);
});
