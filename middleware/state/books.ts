import type { Subscriber } from './subscriber.ts';

/** An earlier state of a subscriber, as JSON, and until when it was true. */
interface Page {
  readonly until: number;
  readonly text: string;
}

/** How far an answer can be out of date. Older states are deleted. */
const longestLag = 15 * 60_000;

/** Remembers what was known of a number earlier, for answers that are out of date. */
export class Books {
  private readonly pages = new Map<string, Page[]>();
  /** By how many milliseconds a test has moved the clock of a number forward. */
  private readonly ahead = new Map<string, number>();

  /** From now on, stores the state of the subscriber before each change, wherever that is made. */
  open(subscriber: Subscriber): Subscriber {
    return watch(subscriber, () => this.note(subscriber));
  }

  /** The subscriber as he was this many seconds ago, or at his start, if that was later. */
  was(subscriber: Subscriber, seconds: number): Subscriber {
    const at = this.now(subscriber.number) - seconds * 1000;
    const page = this.pages.get(subscriber.number)?.find(({ until }) => until > at);
    return page ? JSON.parse(page.text) : subscriber;
  }

  /** The time for this number, in milliseconds since 1970. */
  now(number: string): number {
    return Date.now() + (this.ahead.get(number) ?? 0);
  }

  skip(number: string, milliseconds: number): void {
    this.ahead.set(number, (this.ahead.get(number) ?? 0) + milliseconds);
  }

  private note(subscriber: Subscriber): void {
    const now = this.now(subscriber.number);
    const recent = (this.pages.get(subscriber.number) ?? []).filter(({ until }) => until > now - longestLag);
    // several changes at the same moment belong together: only the state before the first one counts
    if (recent.at(-1)?.until === now) return;
    this.pages.set(subscriber.number, [...recent, { until: now, text: JSON.stringify(subscriber) }]);
  }
}

/** Wraps an object, with everything in it, and calls `beforeChange` before any change. */
function watch<T extends object>(whole: T, beforeChange: () => void): T {
  const known = new WeakMap<object, object>();
  const wrap = (target: object): object => {
    const wrapped = known.get(target) ?? new Proxy(target, changes);
    // an object that was read from here and is put back must not be wrapped twice
    known.set(target, wrapped).set(wrapped, wrapped);
    return wrapped;
  };
  const changes: ProxyHandler<object> = {
    get: (target, key) => {
      const value: unknown = Reflect.get(target, key);
      return typeof value === 'object' && value ? wrap(value) : value;
    },
    set: (target, key, value) => {
      beforeChange();
      return Reflect.set(target, key, value);
    },
    deleteProperty: (target, key) => {
      beforeChange();
      return Reflect.deleteProperty(target, key);
    },
  };
  return wrap(whole) as T;
}
