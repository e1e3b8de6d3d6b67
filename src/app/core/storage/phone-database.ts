import { CapacitorSQLite, SQLiteConnection } from '@capacitor-community/sqlite';
import { Database, DatabaseError } from './database';

/** The plugin appends "SQLite.db" itself. */
const NAME = 'tl';
const VERSION = 1;

/** The plugin hands on SQLite's text only; these are the texts of the codes that clearing the cache may mend. */
const CODES: readonly (readonly [RegExp, number])[] = [
  [/out of memory/i, 7],
  [/disk I\/O error/i, 10],
  [/database or disk is full/i, 13],
];

export async function openPhoneDatabase(): Promise<Database> {
  const sqlite = new SQLiteConnection(CapacitorSQLite);
  // A reloaded web view still has the connection of the page before.
  await sqlite.checkConnectionsConsistency().catch(() => undefined);
  const connection = await sqlite.createConnection(NAME, false, 'no-encryption', VERSION, false);
  await connection.open();

  return {
    async run(statement, values = []) {
      try {
        if (/^SELECT/i.test(statement)) {
          return (await connection.query(statement, [...values])).values ?? [];
        }
        if (/^(CREATE|DROP)/i.test(statement)) await connection.execute(statement, false);
        else await connection.run(statement, [...values], false);
        return [];
      } catch (error) {
        throw readError(error);
      }
    },
  };
}

function readError(error: unknown): DatabaseError {
  const message = error instanceof Error ? error.message : String(error);
  const code = /\(code (\d+)/.exec(message)?.[1];
  return new DatabaseError(message, code ? Number(code) : CODES.find(([text]) => text.test(message))?.[1]);
}
