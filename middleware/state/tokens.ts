import { randomUUID } from 'node:crypto';
import type { Subscriber } from './subscriber.ts';

/** What a token is for. The tokens of one sign-in share their session. */
export interface Token {
  readonly access: string;
  readonly refresh: string;
  readonly session: string;
  /** The subscriber whom the requests are about; undefined before the sign-in. */
  readonly subscriber?: Subscriber;
  /** The subscriber who has signed in. */
  readonly owner?: Subscriber;
  /** The token belongs to the widgets on the phone's home screen. */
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
