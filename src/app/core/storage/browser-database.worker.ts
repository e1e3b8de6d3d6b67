import sqlite, { type Database } from '@sqlite.org/sqlite-wasm';
import type { Statement, StatementReply } from './statement';

/** A page that was just reloaded may still hold the files for a moment. */
const ATTEMPTS = 4;
const PAUSE = 150;

const opening = open();

addEventListener('message', async ({ data }: MessageEvent<Statement>) => {
  const { id, statement, values } = data;
  let reply: StatementReply;
  try {
    const database = await opening;
    const rows = database.exec(statement, { bind: values, rowMode: 'object', returnValue: 'resultRows' });
    reply = { id, rows };
  } catch (error) {
    reply = { id, failure: { message: String(error), code: Object(error).resultCode } };
  }
  postMessage(reply);
});

/** This way of storing needs no special headers from the server, and lets one tab at a time in. */
async function open(): Promise<Database> {
  const sqlite3 = await sqlite();
  for (let attempt = 1; ; attempt++) {
    try {
      const pool = await sqlite3.installOpfsSAHPoolVfs({
        name: `tl-${attempt}`,
        directory: '.tl',
        initialCapacity: 3,
        preserveOnInitFailure: true,
      });
      return new pool.OpfsSAHPoolDb('/tl.db');
    } catch (error) {
      if (attempt === ATTEMPTS) throw error;
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }
}
