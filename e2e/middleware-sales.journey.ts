import { expect, type APIRequestContext } from '@playwright/test';
import { test, type Caller } from './caller.ts';

const orders = '/order/tmf-api/productOrderingManagement/v4/productOrder';
const operations = '/order/api/productOrderingManagement/v4.1/productOrder';
const channel = [{ id: 'ZUZUDUDURI-APP' }];
const accept = 'application/json';
const text = (name: string, value: string) => ({ name, value, valueType: 'string' });

interface Order {
  readonly id: string;
  readonly externalId: string;
  readonly state: string;
  readonly error?: string;
  readonly characteristic: readonly { name: string; value: string }[];
  readonly productOrderItem: readonly {
    readonly id: string;
    readonly characteristic: readonly { name: string; value: string }[];
  }[];
}

let cards = 0;

/** A phone that buys a number, step by step. */
class Buyer {
  private readonly caller: Caller;
  private order?: Order;
  /**
   * Eighteen digits: the prefix, the last nine of the current milliseconds and the running count,
   * filled up to three places with ones. The first buyer's serial ends in 111, the second's in
   * 112.
   */
  readonly serial = `893800${Date.now().toString().slice(-9)}${String((cards += 1)).padStart(3, '1')}`;

  constructor(caller: Caller) {
    this.caller = caller;
  }

  /**
   * The externalId is built from the serial, so a second call by the same buyer repeats the same
   * request and is expected to return the same order. Must run before the steps that read known.
   */
  async begin(): Promise<Order> {
    const item = { action: 'add', type: 'new-sale', characteristic: [text('ICCID', this.serial)] };
    this.order = await this.ask('POST', orders, {
      externalId: `phone-1:${this.serial}`,
      category: 'MYTL',
      '@type': 'MYTL-NEW-SALE',
      priority: 1,
      channel,
      productOrderItem: [item],
    });
    return this.order;
  }

  /**
   * Takes the first number on offer without reserving it; that happens only when head() sends it
   * as PHONE_NUMBER. An empty list makes the destructuring throw.
   */
  async freeNumber(): Promise<string> {
    const headers = { profile: 'AVAILABLE-MSISDNS', channel: 'ZUZUDUDURI-APP' };
    const path =
      '/resource/api/resourceInventoryManagement/v2/logicalResource?searchQuery=*&searchType=mask&category=';
    const [{ id }] = await (await this.caller.send('GET', path, { headers })).json();
    return id;
  }

  /** Sends a step that belongs to the whole order, not to an item of it. */
  head(name: string, value: string): Promise<Order> {
    const { id, externalId } = this.known;
    return this.change({
      externalId,
      id,
      '@type': 'MYTL-NEW-SALE',
      priority: '1',
      channel,
      state: 'acknowledged',
      characteristic: [text(name, value)],
    });
  }

  /**
   * Writes to the order itself, while item() writes to its first item. The middleware gets both as
   * a PATCH with the named values only.
   */
  contact(values: Readonly<Record<string, string>>): Promise<Order> {
    const characteristic = Object.entries(values).map(([name, value]) => text(name, value));
    return this.change({ externalId: this.known.externalId, characteristic });
  }

  item(values: Readonly<Record<string, string>>): Promise<Order> {
    const { externalId, productOrderItem } = this.known;
    const characteristic = Object.entries(values).map(([name, value]) => text(name, value));
    // The item's id comes from the answer to begin(), so the change lands on the existing item.
    const item = { id: productOrderItem[0].id, action: 'add', type: 'new-sale', characteristic };
    return this.change({ externalId, productOrderItem: [item] });
  }

  plan(code: string, schema: 'PRP' | 'POP'): Promise<Order> {
    return this.item({ 'MYTL-NEW-SALE-RATE-PLAN': code, 'MYTL-NEW-SALE-PAYMENT-SCHEMA': schema });
  }

  /**
   * The default is the buyer's own externalId, read at the time of the call. Passing another plays
   * a different phone that knows the order's id.
   */
  look(externalId = this.known.externalId): Promise<Order> {
    return this.ask('GET', `${orders}/${this.known.id}?externalId=${encodeURIComponent(externalId)}`);
  }

  submit(): Promise<Order> {
    const body = { maxParallelExecutions: 1, exclusiveCharacteristicName: 'string' };
    return this.ask('POST', `${operations}/${this.known.id}/operations/submit?${this.query}`, body);
  }

  reject(): Promise<Order> {
    return this.ask('PUT', `${operations}/${this.known.id}/operations/reject?${this.query}`, {}, '*/*');
  }

  /**
   * Ties the upload to the order by both of its ids and returns the key that contact() sends as
   * MYTL-NEW-SALE-SIGN-PATH.
   */
  async sign(): Promise<string> {
    const path = '/asset/api/asset/mytl-new-sale-sign/base64/upload?prefix=mytl-new-sale';
    const characteristic = [text('orderId', this.known.id), text('externalId', this.known.externalId)];
    const data = {
      contentType: 'image/x-png',
      fileName: 'sign.png',
      content: 'iVBORw0KGgoAAA==',
      characteristic,
    };
    return (await (await this.caller.send('POST', path, { headers: { accept }, data })).json()).key;
  }

  /** Pays, and answers the status of the payment. */
  async pay(account: string, amount: number): Promise<string> {
    const response = await this.caller.send('POST', '/payment/tmf-api/paymentManagement/v4/payment', {
      headers: { accept, 'x-frame-color-mode': 'light' },
      data: {
        paymentMethod: { name: 'create', '@type': 'google_pay', id: 'token' },
        totalAmount: { unit: 'UAH', value: amount },
        account: { '@referredType': 'EvoPay', id: '900000000001' },
        relatedParty: [{ '@referredType': 'Account', id: account }],
        channel: { id: 'ZUZUDUDURI-APP' },
      },
    });
    // This id is what payment() takes to ask for the status, and what a prepaid order receives as
    // PAYMENT_CORRELATOR_ID.
    return (await response.json()).correlatorId;
  }

  async payment(id: string): Promise<{ status: string; transactionId: string }> {
    const path = `/payment/tmf-api/paymentManagement/v4/payment/${id}?accountType=EvoPay`;
    return (await this.caller.send('GET', path, { headers: { 'x-on-behalf-of': 'google_pay' } })).json();
  }

  /** Opens the state app and shows somebody's documents there. */
  async showDocuments(request: APIRequestContext, answer?: string): Promise<string> {
    const path = `/diia/api/users/${encodeURIComponent(this.known.externalId)}/deeplink`;
    const { requestId, deeplink } = await (
      await this.caller.send('POST', path, { headers: { accept } })
    ).json();
    // Without an answer the request stays open, which lets a test hand in an id before anybody has
    // shown a document.
    if (answer) await request.post(`${deeplink}/${answer}`);
    return requestId;
  }

  /**
   * Stops a step that is called before begin() at once, instead of letting it send a path without
   * an id. Later answers are not stored here, so state and error must be read from what each step
   * returns.
   */
  private get known(): Order {
    if (!this.order) throw new Error('Nothing was ordered');
    return this.order;
  }

  private get query(): string {
    // The externalId contains a colon, as in phone-1:8938…, and is therefore encoded.
    return `externalId=${encodeURIComponent(this.known.externalId)}`;
  }

  private change(data: object): Promise<Order> {
    return this.ask('PATCH', `${orders}/${this.known.id}`, data);
  }

  /**
   * Returns the parsed body even when it describes a refusal, so tests can check its error field.
   * Only reject() replaces the accept header.
   */
  private async ask(method: string, path: string, data?: object, accepted = accept): Promise<Order> {
    return (await this.caller.send(method, path, { headers: { accept: accepted }, data })).json();
  }
}

/**
 * The first item is searched before the order, so its value wins if both carry the same name.
 */
const valueOf = ({ characteristic, productOrderItem }: Order, name: string) =>
  [...productOrderItem[0].characteristic, ...characteristic].find((entry) => entry.name === name)?.value;

const outOfOrder = 'error.product.order.illegal.state';

test('a prepaid number is there once its own payment has come, and nobody can take it back', async ({
  standIn,
  caller,
}) => {
  const buyer = new Buyer(caller);
  const { id } = await buyer.begin();
  expect((await buyer.begin()).id, 'asked again after a lost answer').toBe(id);
  // A plan is refused as long as the order has no number; the same call succeeds after
  // PHONE_NUMBER is set.
  expect((await buyer.plan('EASY150', 'PRP')).error).toBe(outOfOrder);
  const number = await buyer.freeNumber();
  await buyer.head('PHONE_NUMBER', number);
  // Once an order has taken the number, it is no longer the first on offer.
  expect(await buyer.freeNumber()).not.toBe(number);
  await buyer.plan('EASY150', 'PRP');
  expect((await buyer.submit()).error).toBe(outOfOrder);

  // With 1, the first question about a payment is answered with pending and the second with
  // success. The attempt to reject has to sit between the two.
  await standIn.change({ paymentQuestions: 1 });
  const payment = await buyer.pay('900000000001', 150);
  await buyer.item({ PAYMENT_CORRELATOR_ID: payment });
  expect((await buyer.payment(payment)).status).toBe('pending');
  expect((await buyer.reject()).error, 'money is on its way').toBe(outOfOrder);
  const { status, transactionId } = await buyer.payment(payment);
  expect(status).toBe('success');
  const other = await buyer.pay('900000000001', 150);
  // The order already has its payment, and another one cannot take its place.
  expect((await buyer.item({ PAYMENT_CORRELATOR_ID: other })).error).toBe(outOfOrder);
  await buyer.item({ PAYMENT_TRANSACTION_ID: transactionId });

  expect((await buyer.submit()).state).toBe('inProgress');
  expect((await buyer.submit()).error).toBe(outOfOrder);
  // The submit only starts the work: the first look still finds it in progress and the second
  // finds it completed.
  expect((await buyer.look()).state).toBe('inProgress');
  expect((await buyer.look()).state).toBe('completed');
  const { plan, iccid } = await standIn.subscriber(number);
  expect({ plan, iccid }).toEqual({ plan: 'EASY150', iccid: buyer.serial });
  expect(await standIn.breaches()).toEqual([]);
});

test('a contract wants a person, a signature and, some looks later, money on its new account', async ({
  standIn,
  caller,
  request,
}) => {
  const buyer = new Buyer(caller);
  await buyer.begin();
  await buyer.head('PHONE_NUMBER', await buyer.freeNumber());
  // A contract plan needs more than a number: it is refused until a document has been accepted,
  // and the same plan goes through further down.
  expect((await buyer.plan('CONTRACT250', 'POP')).error).toBe(outOfOrder);
  // Three requests in turn: one that nobody answered, one answered by a child and one answered
  // with yes. The refusals leave the order usable for the next attempt.
  const early = await buyer.showDocuments(request);
  expect((await buyer.head('DIIA_REQUEST_ID', early)).error).toBe('error.order.retrieve.document.request');
  const child = await buyer.showDocuments(request, 'child');
  expect((await buyer.head('DIIA_REQUEST_ID', child)).error).toBe('error.order.user.not.allowed.age');
  const verified = await buyer.head('DIIA_REQUEST_ID', await buyer.showDocuments(request, 'yes'));
  expect(valueOf(verified, 'CARD_ID_DOCUMENT_NUMBER')).toBe('000123456');

  await buyer.plan('CONTRACT250', 'POP');
  await buyer.contact({ email_to: 'olena@mail.example' });
  // A path that no upload returned is refused, so the signature has to come from sign().
  const strange = { 'MYTL-NEW-SALE-SIGN-PATH': 'signatures/of/somebody' };
  expect((await buyer.contact(strange)).error).toBe('error.order.asset.base64.find');
  await buyer.contact({ email_to: 'olena@mail.example', 'MYTL-NEW-SALE-SIGN-PATH': await buyer.sign() });
  await buyer.submit();

  expect(valueOf(await buyer.look(), 'ACCOUNT_NUMBER')).toBeUndefined();
  // The account appears at the second look after the submit. The empty fallback turns a missing
  // account into a failed match on the next line.
  const account = valueOf(await buyer.look(), 'ACCOUNT_NUMBER') ?? '';
  expect(account).toMatch(/^\d{12}$/);
  // However often it is looked at, the order waits for money: only after 250 has been paid to the
  // new account does the next look find it completed.
  expect((await buyer.look()).state).toBe('inProgress');
  await buyer.pay(account, 250);
  expect((await buyer.look()).state).toBe('completed');
  expect(await standIn.breaches()).toEqual([]);
});

test('an order opens to its phone and its buyer alone, and a number is not kept for ever', async ({
  standIn,
  caller,
}) => {
  const { number, puk } = await standIn.addSubscriber();
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  const buyer = new Buyer(caller);
  await buyer.begin();
  const strange = 'error.order.retrieve.mytl.new.sale.available.only.for.creator';
  // The right order id with a foreign externalId is not enough to see the order.
  expect((await buyer.look('phone-2')).error).toBe(strange);
  // Now the externalId is right but the caller is no longer signed in as the subscriber, and the
  // order stays closed. The sign-in is repeated afterwards because the remaining steps need it.
  await caller.signIn('ZUZUDUDURI', {});
  expect((await buyer.look()).error).toBe(strange);
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });

  // With the limit at 0 even a number offered a moment ago can no longer be taken. The order
  // itself stays open and can still be rejected.
  await standIn.change({ settings: { newNumberOutAppLimitNumbeReservation: '0' } });
  expect((await buyer.head('PHONE_NUMBER', await buyer.freeNumber())).error).toBe(outOfOrder);
  expect((await buyer.reject()).state).toBe('rejected');
});
