import { expect, type APIRequestContext } from '@playwright/test';
import { test, type Caller } from './caller.ts';

const orders = '/order/tmf-api/productOrderingManagement/v4/productOrder';
const customer = '/customer/api/customerManagement/v3/customer';
const accept = 'application/json';
const text = (name: string, value: string) => ({ name, value, valueType: 'string' });

/**
 * Asks for a deep link and then plays the person who agrees, by posting to its yes address. The
 * returned id is what later requests give as the document. A body with an otp goes to
 * otp-deeplink, an empty one to deeplink.
 */
async function showDocuments(caller: Caller, request: APIRequestContext, body: object): Promise<string> {
  const path = `/diia/api/${'otp' in body ? 'otp-' : ''}deeplink`;
  const { requestId, deeplink } = await (
    await caller.send('POST', path, { headers: { accept }, data: body })
  ).json();
  await request.post(`${deeplink}/yes`);
  return requestId;
}

test('a number is registered to whoever reads its messages and shows a document', async ({
  standIn,
  caller,
  request,
}) => {
  const { number, puk } = await standIn.addSubscriber({ isRegistered: false });
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  const id = await caller.sendCode(number, 'MYTL-MSISDN-REGISTRATION-ANDROID');
  // The code is read only after sendCode has run, and is sent together with the id of that
  // sending.
  const document = await showDocuments(caller, request, { id, otp: await standIn.code(number) });
  const path = `${customer}/self?documentId=${document}&documentSource=DIIA`;
  const [record] = await (
    await caller.send('GET', path, { headers: { accept, profile: 'REGISTRATION-DOCUMENT' } })
  ).json();
  expect(record.characteristic).toContainEqual({ name: 'lastNameUA', value: 'Коваленко' });
  await caller.send('POST', customer, {
    headers: { accept, profile: 'MSISDN-REGISTRATION' },
    data: { name: 'TMF requires', characteristic: [{ name: 'documentId', value: document }] },
  });
  expect((await standIn.subscriber(number)).isRegistered).toBe(true);
  expect(await standIn.breaches()).toEqual([]);
});

test('a prepaid number gets its contract account some looks after the signature was confirmed', async ({
  standIn,
  caller,
  request,
}) => {
  const { number, puk } = await standIn.addSubscriber();
  await caller.signIn('ZUZUDUDURI-LOGIN-PUK', { username: `380${number}`, password: puk });
  // An empty profile spreads to nothing, so the header is left out rather than sent empty.
  const ask = async (method: string, path: string, data?: object, profile = '') =>
    (await caller.send(method, path, { headers: { accept, ...(profile && { profile }) }, data })).json();
  const order = await ask('POST', orders, {
    category: 'b2c',
    '@type': 'PRP-TO-POP-MIGRATION',
    channel: [{ id: 'ZUZUDUDURI-APP' }],
    productOrderItem: [{ action: 'add', type: 'prp-to-pop-migration' }],
    characteristic: [
      text('MSISDN', `380${number}`),
      text('REQUEST_ID', await showDocuments(caller, request, {})),
      text('DOCUMENT_SOURCE', 'DIIA'),
      text('RATE_PLAN_CODE', 'CONTRACT250'),
    ],
  });
  expect(order.characteristic).toContainEqual(text('FINANCIAL_BARRING', 'false'));

  // The upload names the order it belongs to, and the key it returns becomes the signature path in
  // the change below.
  const { key } = await ask(
    'POST',
    '/asset/api/asset/mytl-prp-to-pop-sign/base64/upload?prefix=mytl-prp-to-pop',
    {
      contentType: 'image/x-png',
      fileName: 'sign.png',
      content: 'iVBORw0KGgoAAA==',
      characteristic: [{ name: 'orderId', value: order.id }],
    },
  );
  const id = await caller.sendCode(number, 'MYTL-SIGNATURE-CONFIRMATION-ANDROID');
  const sign = (digits: string) =>
    ask('PATCH', `${orders}/${order.id}`, {
      characteristic: [
        text('MYTL-PRP-TO-POP-SIGN-PATH', key),
        text('email_to', 'olena@mail.example'),
        text('SIGNATURE_OTP_ID', id),
        text('SIGNATURE_OTP_VALUE', digits),
      ],
    });
  // A wrong code is refused but spoils nothing: the same id with the right code is accepted in the
  // next step.
  expect((await sign('wrong')).error).toBe('error.order.otp.check.failure');
  await sign(await standIn.code(number));
  const submit = `/order/api/productOrderingManagement/v4.1/productOrder/${order.id}/operations/submit`;
  expect((await ask('POST', submit, { maxParallelExecutions: 0 })).state).toBe('inProgress');
  // Each look counts. The first after the submit finds an empty list and the second finds the
  // account, so an additional call in between would break the expectations.
  const account = () =>
    ask('GET', `${customer}/380${number}?orderId=${order.id}`, undefined, 'MIGRATION-ACCOUNT');
  expect(await account()).toEqual([]);
  expect(await account()).toEqual([
    {
      account: [{ id: expect.stringMatching(/^\d{12}$/) }],
      characteristic: [{ name: 'paymentSchema', value: 'POP' }],
    },
  ]);
  expect(await standIn.breaches()).toEqual([]);
});
