import { randomUUID } from 'node:crypto';
import { persons } from '../content/persons.ts';
import type { Person } from '../tables/person.ts';

export type Source = 'DIIA' | 'BANK_ID';

export interface IdentityRequest {
  readonly id: string;
  readonly source: Source;
  /** The app that asked, where a browser runs it. */
  readonly app?: string;
  /** What a bank sends the app back with; the operator gets the documents for it, once. */
  readonly code: string;
  readonly state: string;
  /** Whose documents were shown. */
  shown?: Person;
  /** Whose documents the operator has. */
  person?: Person;
}

const legalAge = 14;

/** Who was asked to prove his identity, and what came of it. */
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

  /** Diia hands the documents over at once, a bank only to whoever brings its code. */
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

  /** Nobody as long as the documents are not there, or when they came another way. */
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
