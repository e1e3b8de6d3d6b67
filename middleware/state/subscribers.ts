import { companyNumbers, plainSubscriber, startingSubscribers, type Start } from './starting-subscribers.ts';
import type { Books } from './books.ts';
import { national, type Subscriber } from './subscriber.ts';
import { operatorCodes } from '../content/settings.ts';

/** All subscribers of the operator. */
export class Subscribers {
  private readonly byNumber = new Map<string, Subscriber>();
  private readonly books: Books;
  private created = 0;

  constructor(books: Books) {
    this.books = books;
    for (const start of [...startingSubscribers, ...companyNumbers]) this.register(start);
  }

  /** Finds a subscriber. Every possible mobile number has one, who is created when first asked for. */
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

  /** Creates a subscriber for a test, with a number that no other test uses. */
  add(start: Partial<Subscriber>): Subscriber {
    this.created += 1;
    const number = start.number ?? `97${String(this.created).padStart(7, '0')}`;
    return this.register({ ...start, number });
  }

  /** Whether a SIM card is in use. Only the last twelve digits of its number count. */
  hasCard(serial: string): boolean {
    const digits = serial.slice(-12);
    return [...this.byNumber.values()].some(
      ({ iccid, secondSim }) => iccid.endsWith(digits) || secondSim === digits,
    );
  }

  /** Removes a number from everybody's list of linked numbers. */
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
