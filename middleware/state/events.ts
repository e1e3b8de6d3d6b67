import { randomUUID } from 'node:crypto';

type Status = 'STARTED' | 'FINISHED' | 'FAILED';

/** Changes that the operator's systems make in the background: the first question finds them still running. */
export class Events {
  private readonly statuses = new Map<string, Status[]>();

  /** Starts a change and gives its id. */
  start(end: Status = 'FINISHED'): string {
    const id = randomUUID();
    this.statuses.set(id, ['STARTED', end]);
    return id;
  }

  status(id: string): Status | undefined {
    const coming = this.statuses.get(id);
    return coming && coming.length > 1 ? coming.shift() : coming?.[0];
  }
}
