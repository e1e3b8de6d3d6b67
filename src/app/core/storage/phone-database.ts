import { CapacitorSQLite, SQLiteConnection, SQLiteDBConnection } from '@capacitor-community/sqlite';
import { Database, DatabaseError } from './database';
import { ERASE } from './statement';

/** The plugin appends "SQLite.db" itself. */
const NAME = 'tl';
const VERSION = 1;

/** The plugin hands on SQLite's text only; these are the texts of the codes that the cache can be saved from. */
const CODES: readonly (readonly [RegExp, number])[] = [
  [/out of memory/i, 7],
  [/disk I\/O error/i, 10],
  [/disk image is malformed/i, 11],
  [/database or disk is full/i, 13],
  [/not a database/i, 26],
];

/** The plugin deletes no file that it cannot open, but an import that replaces everything does. */
const NOTHING = JSON.stringify({
  database: NAME,
  version: VERSION,
  encrypted: false,
  mode: 'full',
  overwrite: true,
  tables: [],
});

export async function openPhoneDatabase(): Promise<Database> {
  const sqlite = new SQLiteConnection(CapacitorSQLite);
  // A reloaded web view still has the connection of the page before.
  await sqlite.checkConnectionsConsistency().catch(() => undefined);

  const connect = async (): Promise<SQLiteDBConnection> => {
    const opened = await sqlite.createConnection(NAME, false, 'no-encryption', VERSION, false);
    await opened.open();
    // what is deleted is overwritten; a phone that cannot do so still has a cache
    await opened.query(ERASE).catch(() => undefined);
    return opened;
  };
  const replace = async (): Promise<SQLiteDBConnection> => {
    await sqlite.closeConnection(NAME, false).catch(() => undefined);
    // an import of nothing may call itself a failure once the file is gone
    await sqlite.importFromJson(NOTHING).catch(() => undefined);
    return connect();
  };

  // a file that cannot be opened is replaced, as the cache can be loaded again
  let connection = await connect().catch(replace);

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
    async renew() {
      connection = await replace();
    },
  };
}

function readError(error: unknown): DatabaseError {
  const message = error instanceof Error ? error.message : String(error);
  const code = /\(code (\d+)/.exec(message)?.[1];
  return new DatabaseError(message, code ? Number(code) : CODES.find(([text]) => text.test(message))?.[1]);
}
