import { providePhone } from './phone.ts';
import { expect, test } from './signed-in.ts';

test('a push that opens the app leads to its page, also on a phone that can do little else', async ({
  page,
  subscriber,
  openHome,
}) => {
  await providePhone(page, { push: 'MobAppEndSession' });
  await openHome(subscriber);
  await expect(page).toHaveURL(/main\/end-sessions$/);
});
