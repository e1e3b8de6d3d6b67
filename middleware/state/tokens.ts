import { randomUUID } from 'node:crypto';
import type { Subscriber } from './subscriber.ts';

/** What a bearer token stands for. Tokens that come from one sign-in share its session. */
export interface Token {
  readonly access: string;
  readonly refresh: string;
  readonly session: string;
  /** Nobody before sign-in. */
  readonly subscriber?: Subscriber;
  /** Who signed in. */
  readonly owner?: Subscriber;
  /** For the widgets of the phone's home screen. */
  readonly isWidget: boolean;
}

export type NewToken = Partial<Pick<Token, 'session' | 'subscriber' | 'owner' | 'isWidget'>>;

export class Tokens {
  private tokens: Token[] = [];

  issue(token: NewToken): Token {
    const issued = {
      session: randomUUID(),
      isWidget: false,
      ...token,
      access: randomUUID(),
      refresh: randomUUID(),
    };
    this.tokens.push(issued);
    return issued;
  }

  byAccess(access: string): Token | undefined {
    return this.tokens.find((token) => token.access === access);
  }

  byRefresh(refresh: string): Token | undefined {
    return this.tokens.find((token) => token.refresh === refresh);
  }

  revoke(isRevoked: (token: Token) => boolean): void {
    this.tokens = this.tokens.filter((token) => !isRevoked(token));
  }
}
