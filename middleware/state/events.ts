import { randomUUID } from 'node:crypto';
import type { Books } from './books.ts';

export type EventStatus = 'STARTED' | 'FINISHED' | 'FAILED';

export interface Change {
  /** The number that is changed. */
  readonly number: string;
  /** Makes the change, at its end. */
  readonly carryOut: () => void;
  /** Called instead if the change fails. */
  readonly giveUp: () => void;
  readonly isFailing: boolean;
  /** How many questions about the change are answered with "still running". */
  readonly questions: number;
  /** After how many seconds the change ends even if nobody asks. */
  readonly seconds?: number;
  /** How many bonuses the change takes at its end. Until then they cannot be spent on anything else. */
  readonly bonuses?: number;
}

interface Running {
  readonly number: string;
  /** When it ends, by the clock of the number. */
  readonly endsAt: number;
  readonly bonuses: number;
  questions: number;
  end(): void;
  status: EventStatus;
}

/** Changes that the operator's systems make in the background. */
export class Events {
  private readonly events = new Map<string, Running>();
  private readonly books: Books;

  constructor(books: Books) {
    this.books = books;
  }

  /** Starts a change, and answers its id. */
  start({ number, carryOut, giveUp, isFailing, questions, seconds = 20, bonuses = 0 }: Change): string {
    const id = randomUUID();
    const event: Running = {
      number,
      endsAt: this.books.now(number) + seconds * 1000,
      bonuses,
      questions,
      status: 'STARTED',
      end: () => {
        if (event.status !== 'STARTED') return;
        event.status = isFailing ? 'FAILED' : 'FINISHED';
        (isFailing ? giveUp : carryOut)();
      },
    };
    this.events.set(id, event);
    if (seconds) this.wait(event);
    else event.end();
    return id;
  }

  status(id: string): EventStatus | undefined {
    const event = this.events.get(id);
    if (!event) return undefined;
    event.questions -= 1;
    if (event.questions < 0) event.end();
    return event.status;
  }

  /** How many bonuses of a number its running changes will take. */
  heldBonuses(number: string): number {
    return this.running(number).reduce((sum, { bonuses }) => sum + bonuses, 0);
  }

  /** Moves the clock of a number forward. Its changes end in their order, each at its own time. */
  skip(number: string, seconds: number): void {
    const { books } = this;
    const until = books.now(number) + seconds * 1000;
    const inTurn = this.running(number).sort((one, other) => one.endsAt - other.endsAt);
    for (const event of inTurn) {
      if (event.endsAt > until) this.wait(event, until);
      else {
        books.skip(number, Math.max(0, event.endsAt - books.now(number)));
        event.end();
      }
    }
    books.skip(number, Math.max(0, until - books.now(number)));
  }

  private running(number: string): Running[] {
    return [...this.events.values()].filter((event) => event.number === number && event.status === 'STARTED');
  }

  private wait(event: Running, now = this.books.now(event.number)): void {
    setTimeout(event.end, event.endsAt - now).unref();
  }
}
