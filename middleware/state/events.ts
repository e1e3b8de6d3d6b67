import { randomUUID } from 'node:crypto';

export type EventStatus = 'STARTED' | 'FINISHED' | 'FAILED';

export interface Change {
  /** What the change does once it is finished. A failed one does nothing. */
  readonly carryOut?: () => void;
  readonly isFailing?: boolean;
  /** How many questions find it still running. */
  readonly questions?: number;
  /** Seconds after which it ends, although nobody asks. */
  readonly seconds?: number;
}

interface Running {
  questions: number;
  end(): void;
  status: EventStatus;
}

/** Changes that the operator's systems make in the background. */
export class Events {
  private readonly events = new Map<string, Running>();

  /** Starts a change and gives its id. */
  start({ carryOut, isFailing = false, questions = 0, seconds = 20 }: Change = {}): string {
    const id = randomUUID();
    const event: Running = {
      questions,
      status: 'STARTED',
      end: () => {
        if (event.status !== 'STARTED') return;
        event.status = isFailing ? 'FAILED' : 'FINISHED';
        if (!isFailing) carryOut?.();
      },
    };
    this.events.set(id, event);
    if (seconds) setTimeout(event.end, seconds * 1000).unref();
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
}
