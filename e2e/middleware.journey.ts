import { createHash, randomUUID } from 'node:crypto';
import { expect } from '@playwright/test';
import { test } from './caller.ts';
import { StandIn } from './stand-in.ts';

/**
 * The same path serves several readers; the profile header picks which one answers.
 */
const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';

test('a code opens one session, once, and its end is final', async ({ standIn, caller }) => {
  const { number } = await standIn.addSubscriber({ mainMoney: 7.5 });
  const id = await caller.sendCode(number, 'MYTL-LOGIN-IOS');
  const form = { username: id, password: await standIn.code(number) };

  expect(await caller.signIn('ZUZUDUDURI-LOGIN-OTP', form)).toBe(200);
  const money = await caller.send('GET', buckets, { headers: { profile: 'mma-and-ama' } });
  expect((await money.json())[0].remainingValue.amount).toBe(7.5);
  // The same id and code that gave 200 above now give 400, because the first sign-in used them up.
  expect(await caller.signIn('ZUZUDUDURI-LOGIN-OTP', form)).toBe(400);

  await caller.send('POST', '/token/revoke/', {});
  expect((await caller.send('GET', buckets, { headers: { profile: 'COUNTERS' } })).status()).toBe(401);
  // The repeated code and the request after the revoke were refused, yet both keep to the
  // contract, so neither is recorded as a breach.
  expect(await standIn.breaches()).toEqual([]);
});

test('the PIN is set with a code and changed only with the present one', async ({ standIn, caller }) => {
  const { number, puk } = await standIn.addSubscriber();
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  // The PIN travels and is stored as hex SHA3-256, which is why the last check compares digests
  // and not digits.
  const digest = (pin: string) => createHash('sha3-256').update(pin).digest('hex');
  // The proof goes in the query and the new PIN in the body: a code's id and value for the first
  // PIN, the digest of the present PIN for a change.
  const change = (query: string, op: string, value: string) =>
    caller.patch(`/v3/customer/380${number}?${query}`, 'MYTL-APP-PIN', {
      op,
      path: '/characteristic/-',
      value: { name: 'MYTL-APP-PIN', value },
    });
  const id = await caller.sendCode(number, 'MYTL-APP-PIN-IOS');

  const set = await change(`otpId=${id}&otpValue=${await standIn.code(number)}`, 'add', digest('1234'));
  expect(set.status()).toBe(200);
  // The present PIN is 1234, so the digest of 0000 proves nothing, and 1111 must not be stored.
  const wrong = await change(`currentPin=${digest('0000')}`, 'replace', digest('1111'));
  expect(wrong.status()).toBe(400);
  expect((await standIn.subscriber(number)).pin).toBe(digest('1234'));
});

test('what is ordered is there afterwards and paid for; what fails or is refused changes nothing', async ({
  standIn,
  caller,
}) => {
  const { number, puk } = await standIn.addSubscriber({ mainMoney: 100, addons: [], eventsADay: 0 });
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  await standIn.change({ failingOrders: ['DAY7'] });

  // Of the 100 at the start, NET5GB takes 60 and leaves 40, which is too little for CALL300. DAY7
  // is made to fail and costs nothing, then TALK120 takes 30. That leaves 10, with charges of 60
  // and 30 in that order.
  expect(await caller.order(number, 'CHANGE-SERVICE', 'NET5GB')).toBe('FINISHED');
  expect(await caller.order(number, 'CHANGE-SERVICE', 'CALL300')).toBe(
    'error.activation.balance.insufficient',
  );
  expect(await caller.order(number, 'TARIFF-PLAN-CHANGE', 'DAY7')).toBe('FAILED');
  expect(await caller.order(number, 'TARIFF-PLAN-CHANGE', 'TALK120')).toBe('FINISHED');

  const { mainMoney, plan, addons, charges } = await standIn.subscriber(number);
  expect({ mainMoney, plan }).toEqual({ mainMoney: 10, plan: 'TALK120' });
  expect(addons.map(({ code }) => code)).toEqual(['NET5GB']);
  expect(charges.map(({ amount }) => amount)).toEqual([60, 30]);

  // With the extra argument the same kind of order takes the addon away.
  expect(await caller.order(number, 'CHANGE-SERVICE', 'NET5GB', 'terminated')).toBe('FINISHED');
  expect((await standIn.subscriber(number)).addons).toEqual([]);
});

test('each reader shows the subscriber as he was, for as long as it is late; an order knows the truth', async ({
  standIn,
  caller,
}) => {
  const { number, puk } = await standIn.addSubscriber({ mainMoney: 100, addons: [], eventsADay: 0 });
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  // The order takes 90 seconds, and its result then reaches the readers at different times:
  // counters at once, counters-data after 30 more through the '*' entry, mma-and-ama after 60
  // more. Counted from the order, that is 90, 120 and 150 seconds.
  await standIn.change({
    bookLags: { 'mma-and-ama': 60, '*': 30, counters: 0 },
    orderSeconds: 90,
    orderQuestions: 9,
  });
  const bucketsOf = async (profile: string) => {
    const answer = await caller.send('GET', buckets, { headers: { profile } });
    return answer.json();
  };
  // Two readers are compared by the money they show and the third by its number of buckets, since
  // a new addon adds one.
  const seen = async () => ({
    balance: (await bucketsOf('mma-and-ama'))[0].remainingValue.amount,
    counters: (await bucketsOf('counters'))[0].remainingValue.amount,
    data: (await bucketsOf('counters-data')).length,
  });
  const before = await seen();
  expect(await caller.order(number, 'CHANGE-SERVICE', 'NET5GB')).toBe('STARTED');

  await standIn.skip([number], 80);
  expect(await seen()).toEqual(before);
  // Now 100 seconds have gone by: the order is done and counters shows 40, while the other two
  // still show the old state.
  await standIn.skip([number], 20);
  expect(await seen()).toEqual({ ...before, counters: 40 });
  // The balance reader still says 100 here, but the order is judged by the real 40 and refused.
  expect(await caller.order(number, 'CHANGE-SERVICE', 'CALL300')).toBe(
    'error.activation.balance.insufficient',
  );
  // At 125 seconds counters-data has caught up, and the balance reader has 25 seconds to go.
  await standIn.skip([number], 25);
  expect(await seen()).toEqual({ balance: 100, counters: 40, data: before.data + 1 });
  await standIn.skip([number], 30);
  expect((await seen()).balance).toBe(40);
});

test('bonuses that an order will take buy nothing else while it is worked on', async ({
  standIn,
  caller,
}) => {
  const { number, puk } = await standIn.addSubscriber({ bonuses: 100 });
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  await standIn.change({ orderSeconds: 90, orderQuestions: 9 });
  const order = () => caller.order(number, 'ORDER-GIFT', 'GIFT1GB');
  // Two gifts use up the 100 bonuses, 50 apiece. Neither order is finished when the third is sent,
  // so the refusal shows that the bonuses are held from the moment an order is accepted.
  expect([await order(), await order(), await order()]).toEqual([
    'STARTED',
    'STARTED',
    'error.activation.balance.insufficient',
  ]);
  await standIn.skip([number], 90);
  expect((await standIn.subscriber(number)).bonuses).toBe(0);
});

test('requests outside the contract are refused and remembered for their journey alone', async ({
  standIn,
  caller,
  request,
}) => {
  await caller.send('GET', '/no/such/path', {});
  await caller.send('GET', buckets, { headers: { profile: 'NO-SUCH-PROFILE' } });
  await caller.send('GET', '/entity/api/functions/MYTL-LINKS?groups=MYTL-APP&more=1', {
    headers: { profile: 'MYTL-LINKS', 'accept-language': 'ua' },
  });

  // Three requests leave four entries, because the last one has both a wrong language and an
  // unknown query parameter.
  expect(await standIn.breaches()).toEqual([
    expect.stringContaining('GET /no/such/path'),
    expect.stringContaining('no-such-profile'),
    expect.stringContaining('accept-language'),
    expect.stringContaining('query.more is unknown'),
  ]);
  // A fresh random id stands for another journey, which must not see these entries.
  expect(await new StandIn(request, randomUUID()).breaches()).toEqual([]);
});
