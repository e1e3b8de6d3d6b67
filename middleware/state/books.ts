import type { Subscriber } from './subscriber.ts';

/** What a subscriber was, as JSON, and until when. */
interface Page {
  readonly until: number;
  readonly text: string;
}

/** No system of the operator is further behind than this. */
const longestLag = 15 * 60_000;

/** What the operator knows of a number now, and what he knew before: some of his systems are behind. */
export class Books {
  private readonly pages = new Map<string, Page[]>();
  /** Milliseconds by which a number is ahead of everybody else. */
  private readonly ahead = new Map<string, number>();

  /** From now on every change of the subscriber, wherever it is made, leaves a page that tells what he was before. */
  open(subscriber: Subscriber): Subscriber {
    return watch(subscriber, () => this.note(subscriber));
  }

  /** The subscriber as he was so many seconds ago; as he began, if he is younger. */
  was(subscriber: Subscriber, seconds: number): Subscriber {
    const at = this.now(subscriber.number) - seconds * 1000;
    const page = this.pages.get(subscriber.number)?.find(({ until }) => until > at);
    return page ? JSON.parse(page.text) : subscriber;
  }

  /** Milliseconds since 1970, on the clock of the number. */
  now(number: string): number {
    return Date.now() + (this.ahead.get(number) ?? 0);
  }

  skip(number: string, milliseconds: number): void {
    this.ahead.set(number, (this.ahead.get(number) ?? 0) + milliseconds);
  }

  private note(subscriber: Subscriber): void {
    const now = this.now(subscriber.number);
    const recent = (this.pages.get(subscriber.number) ?? []).filter(({ until }) => until > now - longestLag);
    // what is changed at one moment was never seen half done
    if (recent.at(-1)?.until === now) return;
    this.pages.set(subscriber.number, [...recent, { until: now, text: JSON.stringify(subscriber) }]);
  }
}

/** The same object with all that lies in it; says so before anything of it changes. */
function watch<T extends object>(whole: T, beforeChange: () => void): T {
  const known = new WeakMap<object, object>();
  const wrap = (target: object): object => {
    const wrapped = known.get(target) ?? new Proxy(target, changes);
    // what is put back into it must not be wrapped twice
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
