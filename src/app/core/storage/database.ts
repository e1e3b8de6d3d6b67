import { InjectionToken, inject } from '@angular/core';
import { BRIDGE } from '../../device/plugins/bridge';
import { SqlValue } from './statement';

/** A SQLite database that is open. */
export interface Database {
  /** Runs one statement and answers with its rows. Fails with a `DatabaseError`. */
  run(statement: string, values?: readonly SqlValue[]): Promise<Record<string, unknown>[]>;
  /** Deletes the file, however damaged, and goes on with a new one. */
  renew(): Promise<unknown>;
}

export class DatabaseError extends Error {
  constructor(
    message: string,
    /** SQLite's own result code, where it is known. */
    readonly code?: number,
  ) {
    super(message);
  }
}

/** Opens the cache database: the phone's SQLite, or SQLite in a worker of the browser. Loaded when it is first asked. */
export const OPEN_DATABASE = new InjectionToken('OPEN_DATABASE', {
  factory: (): (() => Promise<Database>) => {
    const { isPhone } = inject(BRIDGE);
    return async () =>
      isPhone
        ? (await import('./phone-database')).openPhoneDatabase()
        : (await import('./browser-database')).openBrowserDatabase();
  },
});
