import { companyNumbers, plainSubscriber, startingSubscribers, type Start } from './starting-subscribers.ts';
import type { Books } from './books.ts';
import { national, type Subscriber } from './subscriber.ts';
import { operatorCodes } from '../content/settings.ts';

/** Everybody whom the operator knows. */
export class Subscribers {
  private readonly byNumber = new Map<string, Subscriber>();
  private readonly books: Books;
  private created = 0;

  constructor(books: Books) {
    this.books = books;
    for (const start of [...startingSubscribers, ...companyNumbers]) this.register(start);
  }

  /** Any number that could be a mobile one is somebody's. */
  find(written: string): Subscriber | undefined {
    const number = national(written);
    if (number.length < 9 || !operatorCodes.split(';').includes(number.slice(0, 2))) return undefined;
    return this.byNumber.get(number) ?? this.register({ number });
  }

  isTaken(written: string): boolean {
    return this.byNumber.has(national(written));
  }

  all(): Subscriber[] {
    return [...this.byNumber.values()];
  }

  /** Somebody new, for a test that wants nobody else to touch his number. */
  add(start: Partial<Subscriber>): Subscriber {
    this.created += 1;
    const number = start.number ?? `97${String(this.created).padStart(7, '0')}`;
    return this.register({ ...start, number });
  }

  /** Whether somebody uses the card already; its last twelve digits tell. */
  hasCard(serial: string): boolean {
    const digits = serial.slice(-12);
    return [...this.byNumber.values()].some(
      ({ iccid, secondSim }) => iccid.endsWith(digits) || secondSim === digits,
    );
  }

  /** Takes a number out of everybody's list. */
  unlink(number: string): void {
    for (const other of this.byNumber.values()) {
      other.linked = other.linked.filter((linked) => linked.number !== number);
    }
  }

  private register(start: Start): Subscriber {
    const subscriber = this.books.open(plainSubscriber(start));
    this.byNumber.set(subscriber.number, subscriber);
    return subscriber;
  }
}
