import { randomUUID } from 'node:crypto';
import { test as base, type APIRequestContext } from '@playwright/test';
import { journeyHeader } from '../middleware/journeys.ts';
import { StandIn } from './stand-in.ts';

const customer = '/customer/api/customerManagement';

/** The name under which each kind of order sends the code of its plan, add-on or gift. */
const codeNames = {
  'TARIFF-PLAN-CHANGE': 'TARGET_TARIFF_PLAN_CODE',
  'CHANGE-SERVICE': 'serviceCode',
  'ORDER-GIFT': 'giftCode',
} as const;

/** Asks the stand-in as the app would, without the app. */
export class Caller {
  private readonly request: APIRequestContext;
  private readonly journey: string;
  private token = '';

  constructor(request: APIRequestContext, journey: string) {
    this.request = request;
    this.journey = journey;
  }

  /**
   * A refusal is returned as its status and does not throw; the token from before then stays in
   * use. The profile ZUZUDUDURI signs in with client_credentials, any other one with the password
   * grant, for which the form has to carry the details.
   */
  async signIn(profile: string, form: Record<string, string>): Promise<number> {
    const grant = profile === 'ZUZUDUDURI' ? 'client_credentials' : 'password';
    const response = await this.send('POST', `/uaa/oauth/token?grant_type=${grant}&Profile=ZUZUDUDURI`, {
      form,
      headers: { authorization: 'Basic YTpi', profile },
    });
    if (response.ok()) this.token = (await response.json()).access_token;
    return response.status();
  }

  send(
    method: string,
    path: string,
    options: { headers?: object; data?: unknown; form?: Record<string, string> },
  ) {
    // The headers of the single call are spread last and win over the common ones. This is how
    // signIn() sends its Basic authorization in place of the Bearer token.
    return this.request.fetch(process.env['MIDDLEWARE_URL'] + path, {
      ...options,
      method,
      headers: {
        [journeyHeader]: this.journey,
        authorization: `Bearer ${this.token}`,
        'accept-language': 'en',
        'x-app-version': '4.4.8.0',
        'x-device-source': 'android 15',
        'x-device-manufacture': 'Maker Phone',
        'x-dev-mode': 'false',
        'x-zuzududuri-app-source': 'application',
        ...options.headers,
      },
    });
  }

  async sendCode(number: string, typeKey: string): Promise<string> {
    // Codes for a login have a path of their own: a typeKey that starts with MYTL-LOGIN goes to
    // one-time-password/secured, any other to one-time-password.
    const path = `/otp/api/one-time-password${typeKey.startsWith('MYTL-LOGIN') ? '/secured' : ''}`;
    const data = { receiver: `380${number}`, receiverTypeKey: 'PHONE-NUMBER', typeKey };
    return (await (await this.send('POST', path, { data })).json()).id;
  }

  /** Orders a plan, an add-on or a gift and waits for the end of the change; the status, or the refusal's key. */
  async order(number: string, profile: keyof typeof codeNames, code: string, state = 'active') {
    const name = codeNames[profile];
    const headers = { profile, accept: 'application/json' };
    const response = await this.send(
      'POST',
      '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service',
      {
        headers: profile === 'CHANGE-SERVICE' ? headers : { ...headers, channel: 'ZUZUDUDURI-APP' },
        data: {
          relatedParty: [{ id: `380${number}`, '@referredType': 'msisdn' }],
          serviceCharacteristic: [{ name, value: code }],
          serviceSpecification: { id: profile },
          state,
        },
      },
    );
    // A refused order has an errorKey, which becomes the result without a further request.
    // Otherwise the id names the event whose status is read next.
    const { id, errorKey } = await response.json();
    if (errorKey) return errorKey;
    const status = `/entity/api/functions/MYTL-EVENT-STATUS?eventId=${id}`;
    return (await (await this.send('GET', status, { headers: { profile: 'MYTL-EVENT-STATUS' } })).json())
      .status;
  }

  patch(path: string, profile: string, operation: object) {
    const headers = { profile, 'content-type': 'application/json-patch+json' };
    // A JSON patch is a list of operations, so the single one is wrapped in an array.
    return this.send('PATCH', customer + path, { headers, data: JSON.stringify([operation]) });
  }
}

/** For journeys that ask the stand-in directly, without the app. */
export const test = base.extend<{ standIn: StandIn; caller: Caller; journey: string }>({
  journey: ({}, use) => use(randomUUID()),
  standIn: ({ request, journey }, use) => use(new StandIn(request, journey)),
  caller: async ({ request, journey }, use) => {
    const caller = new Caller(request, journey);
    await caller.signIn('ZUZUDUDURI', {});
    await use(caller);
  },
});
