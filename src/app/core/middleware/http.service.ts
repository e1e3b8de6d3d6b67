import { Service, inject } from '@angular/core';
import { Observable, defer } from 'rxjs';
import { BRIDGE } from '../../device/plugins/bridge';
import { NATIVE_HTTP } from '../../device/plugins/native-http';
import { StorageService } from '../storage/storage.service';
import { ContentType, HttpErrorKind, HttpMethod } from '../tables/http';
import { SettingKey } from '../tables/setting-key';
import { toAddress, toQuery } from './address';
import { MwFailure } from './mw-request';

export interface HttpCall {
  method: HttpMethod;
  url: string;
  headers: Readonly<Record<string, string>>;
  /** Goes into the address. */
  params?: Readonly<Record<string, unknown>>;
  /** Sent as JSON. */
  json?: unknown;
  /** Sent as a form. */
  form?: Readonly<Record<string, string>>;
  /** Milliseconds to wait for the answer, if longer than usual. */
  patience?: number;
}

export interface HttpAnswer {
  status: number;
  /** By names in lower case. */
  headers: Readonly<Record<string, string>>;
  data: string;
  url: string;
}

interface Message {
  method: HttpMethod;
  url: string;
  headers: Record<string, string>;
  body?: string;
}

/** The status of a call that nobody answered. */
export const NO_ANSWER = -1;
const DEFAULT_TIMEOUT = 15;

/** Sends a call through the phone's own client, or through the browser where there is no phone. */
@Service()
export class HttpService {
  private readonly isPhone = inject(BRIDGE).isPhone;
  private readonly native = inject(NATIVE_HTTP);
  private readonly storage = inject(StorageService);

  /** Milliseconds to wait for an answer, unless a call names its own. */
  get patience(): number {
    return (Number(this.storage.get(SettingKey.TIMEOUT_REDESIGN)) || DEFAULT_TIMEOUT) * 1000;
  }

  /** Fails with an `MwFailure`, also when the answer's status is an error. A call that has left is never taken back. */
  send(call: HttpCall): Observable<HttpAnswer> {
    return defer(() => this.exchange(toMessage(call), call.patience ?? this.patience));
  }

  private async exchange(message: Message, patience: number): Promise<HttpAnswer> {
    const answer = await this.inTime(patience, (signal) =>
      this.isPhone ? this.sendByPhone(message, patience) : sendByBrowser(message, signal),
    );
    if (answer.status < 400) return answer;
    throw failure(answer.status, answer.data);
  }

  /** The phone's own limits begin anew with every piece of data, so the whole exchange has one as well. */
  private inTime(patience: number, send: (signal: AbortSignal) => Promise<HttpAnswer>): Promise<HttpAnswer> {
    return new Promise((resolve, reject) => {
      const control = new AbortController();
      const timer = setTimeout(() => {
        reject(failure(NO_ANSWER, undefined, HttpErrorKind.TIMEOUT));
        control.abort();
      }, patience);
      send(control.signal)
        .then(resolve, (error: unknown) => reject(failure(NO_ANSWER, String(error))))
        .finally(() => clearTimeout(timer));
    });
  }

  private async sendByPhone({ body, ...message }: Message, patience: number): Promise<HttpAnswer> {
    const { status, headers, data, url } = await this.native.request({
      ...message,
      data: body,
      responseType: 'text',
      connectTimeout: this.patience,
      readTimeout: patience,
    });
    return { status, headers: byLowerCase(Object.entries(headers)), data: toText(data), url };
  }
}

async function sendByBrowser({ url, ...message }: Message, signal: AbortSignal): Promise<HttpAnswer> {
  // without `no-store` the browser would send calls to one address one after the other, and all numbers share
  // it
  const answer = await fetch(url, { ...message, signal, cache: 'no-store' });
  return {
    status: answer.status,
    headers: byLowerCase([...answer.headers]),
    data: await answer.text(),
    url: answer.url,
  };
}

/** The phone's client has parsed the JSON already, so it is written as text again. */
function toText(data: unknown): string {
  return typeof data === 'string' ? data : data == null ? '' : JSON.stringify(data);
}

function toMessage({ method, url, headers, params, json, form }: HttpCall): Message {
  const message = { method, url: toAddress(url, params), headers: { ...headers } };
  if (form) return withBody(message, ContentType.URLENCODED, toQuery(form));
  if (json !== undefined) return withBody(message, ContentType.JSON, JSON.stringify(json));
  return message;
}

function withBody(message: Message, type: ContentType, body: string): Message {
  const isTyped = Object.keys(message.headers).some((name) => name.toLowerCase() === 'content-type');
  return {
    ...message,
    headers: isTyped ? message.headers : { ...message.headers, 'Content-Type': type },
    body,
  };
}

function byLowerCase(headers: [string, string][]): Record<string, string> {
  return Object.fromEntries(headers.map(([name, value]) => [name.toLowerCase(), value]));
}

function failure(status: number, error?: string, name?: string): MwFailure {
  return { status, error, name };
}
