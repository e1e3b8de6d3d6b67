import { Service, inject } from '@angular/core';
import { readJson } from '../storage/read-json';
import { SECRETS } from '../storage/secrets';
import { StorageService } from '../storage/storage.service';
import { StorageKey } from '../tables/storage-key';
import { MwToken, OtpRecord } from './mw-token';
import { SessionService } from './session.service';

/** Used in place of a number for the token of the time before the sign-in. */
export const ANONYMOUS = 'anonymous';
const OTP = 'otp';

/** The tokens of the account's numbers, of the widgets and of the time before sign-in. */
@Service()
export class TokenService {
  private readonly secrets = inject(SECRETS);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  /** The token of the number that signed in, or an empty record. */
  get parentToken(): MwToken {
    return this.read(this.tokenKey(this.session.getParentSession())) ?? {};
  }

  get isParentTokenExist(): boolean {
    return !!this.parentToken.access_token;
  }

  /** Who has signed in; nobody while a number still waits for its code. */
  get owner(): string {
    return this.isParentTokenExist ? (this.session.getParentSession() ?? '') : '';
  }

  get isParentTokenExpired(): boolean {
    return isExpired(this.parentToken);
  }

  get isWidgetTokenExpired(): boolean {
    return isExpired(this.getWidgetToken());
  }

  /** The record of the SMS code that a running sign-in waits for. */
  get otp(): OtpRecord | null {
    return this.storage.get(OTP);
  }

  set otp(record: OtpRecord | null) {
    if (record?.id) this.storage.set(OTP, record);
    else this.storage.remove(OTP);
  }

  /** The token of the number (the active one when absent), else the anonymous one where that is allowed. */
  getToken(number?: string | null, isAnonymousAllowed = true): MwToken {
    const token = this.read(this.tokenKey(number || this.session.getSession()));
    return token ?? (isAnonymousAllowed ? this.read(this.tokenKey(ANONYMOUS)) : null) ?? {};
  }

  /** The number has another token by now: somebody has signed in, or the token was renewed. */
  isReplaced(accessToken: string | undefined, number: string | null): boolean {
    const current = this.getToken(number, false).access_token;
    return !!current && current !== accessToken;
  }

  /** Keeps an answer of the token endpoint, unless it belongs to somebody else. */
  setToken(token: MwToken, number?: string | null): MwToken | null {
    const owner = number || this.session.getSession() || '';
    if (this.isParentTokenExist && !token.user_key?.includes(owner)) return null;
    return this.store(this.tokenKey(number || ANONYMOUS), token);
  }

  removeToken(number?: string | null): void {
    this.secrets.remove(this.tokenKey(number || this.session.getSession()));
  }

  getWidgetToken(): MwToken | null {
    return this.read(this.widgetKey);
  }

  setWidgetToken(token?: MwToken | null): MwToken | null {
    return this.store(this.widgetKey, token);
  }

  removeWidgetToken(): void {
    this.secrets.remove(this.widgetKey);
  }

  private get widgetKey(): string {
    return `${this.session.getParentSession()}.${StorageKey.MW_WIDGET_TOKEN}`;
  }

  private tokenKey(number: string | null): string {
    return `${number}.${StorageKey.MW_TOKEN}`;
  }

  private read(key: string): MwToken | null {
    const token = readJson<MwToken>(this.secrets.get(key));
    return token?.access_token ? token : null;
  }

  private store(key: string, answer?: MwToken | null): MwToken | null {
    if (!answer?.access_token) {
      this.secrets.remove(key);
      return null;
    }
    const token: MwToken = {
      ...answer,
      token_type: capitalised(answer.token_type),
      expires_in: toInstant(answer.expires_in),
      refresh_token_expires_in: toInstant(answer.refresh_token_expires_in),
      stored_at: Date.now(),
    };
    this.secrets.set(key, JSON.stringify(token));
    return token;
  }
}

/** Whether the moment has passed; a missing one counts as passed. */
export function isPast(instant: number | undefined): boolean {
  return !instant || instant <= Date.now();
}

/** Nobody knows the end of a token that was stored while the phone's clock ran ahead: it is renewed at once. */
export function isExpired(token: MwToken | null): boolean {
  return !token?.access_token || isPast(token.expires_in) || (token.stored_at ?? 0) > Date.now();
}

function toInstant(seconds: number | undefined): number | undefined {
  return seconds === undefined ? undefined : Date.now() + seconds * 1000;
}

function capitalised(text = ''): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
