import { expect, type APIRequestContext } from '@playwright/test';
import { journeyHeader, type Journey, type Trouble } from '../middleware/journeys.ts';
import type { Payment, ProviderAnswer } from '../middleware/state/payments.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';

/** The answer to a sign-in. Both tokens' lives are in seconds. */
export interface SignInAnswer {
  readonly access_token: string;
  readonly refresh_token: string;
  readonly token_type: string;
  readonly expires_in: number;
  readonly refresh_token_expires_in: number;
  readonly user_key: string;
  readonly data: { readonly role?: string };
}

/** What one journey asks of the stand-in middleware. Other journeys notice nothing of it. */
export class StandIn {
  private readonly request: APIRequestContext;
  private readonly journey: string;

  constructor(request: APIRequestContext, journey: string) {
    this.request = request;
    this.journey = journey;
  }

  /** Adds a subscriber; whatever `start` leaves out is as for a plain prepaid one. */
  addSubscriber(start: Partial<Subscriber> = {}): Promise<Subscriber> {
    return this.ask('POST', 'subscribers', start);
  }

  subscriber(number: string): Promise<Subscriber> {
    return this.ask('GET', `subscribers/${number}`);
  }

  /** Changes a subscriber while the app is open, as by a second phone or a friend's payment. */
  async changeSubscriber(number: string, changes: Partial<Subscriber>): Promise<void> {
    await this.ask('PATCH', `subscribers/${number}`, changes);
  }

  /** Signs in with the PUK, as the app does, and returns the answer with the token. */
  async signIn(number: string, puk: string): Promise<SignInAnswer> {
    const path = '/uaa/oauth/token?grant_type=password&Profile=ZUZUDUDURI';
    const response = await this.request.post(process.env['MIDDLEWARE_URL'] + path, {
      form: { username: `380${number}`, password: puk },
      headers: {
        [journeyHeader]: this.journey,
        authorization: 'Basic YTpi',
        profile: 'ZUZUDUDURI-LOGIN-PUK',
        'x-app-version': '4.4.8.0',
        'x-device-source': 'android 15',
        'x-device-manufacture': 'Maker Phone',
        'x-dev-mode': 'false',
        'x-zuzududuri-app-source': 'application',
      },
    });
    if (!response.ok()) throw new Error(`No token for ${number}: ${await response.text()}`);
    return response.json();
  }

  /** The last code that was sent to a number or an e-mail address. */
  async code(receiver: string): Promise<string> {
    let code = '';
    // the page that takes it may be there first
    await expect(async () => {
      const path = `code?receiver=${encodeURIComponent(receiver)}`;
      ({ code } = await this.ask<{ code: string }>('GET', path));
    }).toPass({ timeout: 20_000 });
    return code;
  }

  /** The next call of an operation fails, waits or hangs. */
  async trouble(trouble: Trouble): Promise<void> {
    await this.ask('POST', 'troubles', trouble);
  }

  /** Changes settings, wordings, lives of tokens and the like. */
  async change(changes: Partial<Journey>): Promise<void> {
    await this.ask('PATCH', 'journey', changes);
  }

  /** Time passes at once for these numbers: orders go on, and the books catch up. The app has a clock of its own. */
  async skip(numbers: readonly string[], seconds: number): Promise<void> {
    await this.ask('POST', 'time', { numbers, seconds });
  }

  /** Ends the sessions of a number, as another phone could. */
  async revokeTokens(number: string): Promise<void> {
    await this.ask('DELETE', `tokens/${number}`);
  }

  /** What was paid in this journey, or may yet be, in the order in which it began. */
  payments(): Promise<Payment[]> {
    return this.ask('GET', 'payments');
  }

  /** Hryvnias that have left the cards. */
  async charged(): Promise<number[]> {
    return (await this.payments()).filter(({ status }) => status === 'success').map(({ amount }) => amount);
  }

  /** Answers a payment in the bank's own app, even if its page was closed. `which` counts from 0. */
  async answerPayment(answer: ProviderAnswer, which = 0): Promise<void> {
    const { id } = (await this.payments())[which];
    const path = `${process.env['MIDDLEWARE_URL']}/provider/payments/${id}/${answer}`;
    const response = await this.request.post(path);
    if (!response.ok()) throw new Error(`No payment ${which}: ${await response.text()}`);
  }

  /** How often each operation was called. */
  async counts(): Promise<Journey['counts']> {
    return (await this.ask<Journey>('GET', 'journey')).counts;
  }

  /** Plays the agent of the support chat; the journey must have said before that it does. */
  async agent(does: 'join' | 'type' | 'say' | 'leave', text?: string): Promise<void> {
    await this.ask('POST', 'chat', { does, text });
  }

  /** What has arrived in the support chat. */
  chat(): Promise<{ texts: string[]; hasEnded: boolean }> {
    return this.ask('GET', 'chat');
  }

  /** Requests that the contract of the middleware does not have. */
  async breaches(): Promise<Journey['breaches']> {
    return (await this.ask<Journey>('GET', 'journey')).breaches;
  }

  private async ask<T>(method: string, path: string, data?: unknown): Promise<T> {
    const response = await this.request.fetch(`${process.env['MIDDLEWARE_URL']}/stand-in/${path}`, {
      method,
      data,
      headers: { [journeyHeader]: this.journey },
    });
    if (!response.ok()) throw new Error(`${method} ${path}: ${await response.text()}`);
    return response.json();
  }
}
