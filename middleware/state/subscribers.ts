import { companyNumbers, plainSubscriber, startingSubscribers } from './starting-subscribers.ts';
import { national, type Subscriber } from './subscriber.ts';
import { operatorCodes } from '../content/settings.ts';

/** Everybody whom the operator knows. */
export class Subscribers {
  private readonly byNumber = new Map<string, Subscriber>();
  private created = 0;

  constructor() {
    for (const start of [...startingSubscribers, ...companyNumbers])
      this.byNumber.set(start.number, plainSubscriber(start));
  }

  /** Any number that could be a mobile one is somebody's. */
  find(written: string): Subscriber | undefined {
    const number = national(written);
    if (number.length < 9 || !operatorCodes.split(';').includes(number.slice(0, 2))) return undefined;
    const known = this.byNumber.get(number) ?? plainSubscriber({ number });
    this.byNumber.set(number, known);
    return known;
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
    const subscriber = plainSubscriber({ ...start, number });
    this.byNumber.set(number, subscriber);
    return subscriber;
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
}
