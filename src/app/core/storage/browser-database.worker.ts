import sqlite, { type Database, type SAHPoolUtil } from '@sqlite.org/sqlite-wasm';
import { ERASE, type Statement, type StatementReply } from './statement';

/**
 * How often, and how many milliseconds apart, to try: after a reload the old page holds the files for a
 * moment.
 */
const ATTEMPTS = 20;
const PAUSE = 150;
const FILE = '/tl.db';
/**
 * No other tab writes here, and a cache need not outlive a power cut. The journal is emptied each time: else what a
 * sign-out deletes could be read there.
 */
const QUICK = 'PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = TRUNCATE; PRAGMA synchronous = OFF';

const files = open();
let database: Promise<Database> = files.then(connect);

addEventListener('message', async ({ data }: MessageEvent<Statement>) => {
  const { id, statement, values, isRenewal } = data;
  if (isRenewal) database = renew(database);
  let reply: StatementReply;
  try {
    const rows = (await database).exec(statement, {
      bind: values,
      rowMode: 'object',
      returnValue: 'resultRows',
    });
    reply = { id, rows };
  } catch (error) {
    reply = { id, failure: { message: String(error), code: Object(error).resultCode } };
  }
  postMessage(reply);
});

/** This way of storing needs no special headers from the server, and lets one tab at a time in. */
async function open(): Promise<SAHPoolUtil> {
  const sqlite3 = await sqlite();
  for (let attempt = 1; ; attempt++) {
    try {
      return await sqlite3.installOpfsSAHPoolVfs({
        name: `tl-${attempt}`,
        directory: '.tl',
        initialCapacity: 3,
        preserveOnInitFailure: true,
      });
    } catch (error) {
      if (attempt === ATTEMPTS) throw error;
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }
}

async function renew(old: Promise<Database>): Promise<Database> {
  const pool = await files;
  (await old.catch(() => null))?.close();
  pool.unlink(FILE);
  return connect(pool);
}

function connect(pool: SAHPoolUtil): Database {
  const database = new pool.OpfsSAHPoolDb(FILE);
  try {
    return database.exec(ERASE).exec(QUICK);
  } catch (error) {
    // a new file can take the place of a damaged one only once that is closed
    database.close();
    throw error;
  }
}
