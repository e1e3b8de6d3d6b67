import { randomUUID } from 'node:crypto';
import { persons } from '../content/persons.ts';
import type { Person } from '../tables/person.ts';

export type Source = 'DIIA' | 'BANK_ID';

export interface IdentityRequest {
  readonly id: string;
  readonly source: Source;
  /** The address of the app that has asked, if it runs in a browser. */
  readonly app?: string;
  /** The bank sends the subscriber back with this code, for which the operator gets the documents once. */
  readonly code: string;
  readonly state: string;
  /** The person whose documents were shared. */
  shown?: Person;
  /** The person whose documents the operator has received. */
  person?: Person;
}

const legalAge = 14;

/** The requests for proof of identity, and their results. */
export class Identity {
  private readonly requests = new Map<string, IdentityRequest>();

  ask(source: Source, app?: string): IdentityRequest {
    const request = { id: randomUUID(), source, app, code: randomUUID(), state: randomUUID() };
    this.requests.set(request.id, request);
    return request;
  }

  find(id: string): IdentityRequest | undefined {
    return this.requests.get(id);
  }

  /** Shares the documents. Diia sends them at once; a bank only for the code that it has given. */
  show(request: IdentityRequest, whose: keyof typeof persons): void {
    request.shown = persons[whose];
    if (request.source === 'DIIA') request.person = request.shown;
  }

  fetchFromBank(code: string, state: string): boolean {
    const request = [...this.requests.values()].find((asked) => asked.code === code && asked.state === state);
    if (!request?.shown || request.person) return false;
    request.person = request.shown;
    return true;
  }

  /** The person of a request; undefined if there are no documents yet, or they came another way. */
  personOf(id: string, source: Source): Person | undefined {
    const request = this.requests.get(id);
    return request?.source === source ? request.person : undefined;
  }

  forget(id: string): void {
    this.requests.delete(id);
  }
}

export function isTooYoung({ birthday }: Person): boolean {
  const [day, month, year] = birthday.split('.').map(Number);
  return new Date(year + legalAge, month - 1, day) > new Date();
}
