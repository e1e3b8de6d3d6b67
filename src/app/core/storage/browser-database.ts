import { Database, DatabaseError } from './database';
import { Statement, StatementReply } from './statement';

/** Opens the database in a worker: the browser's own file system lets only workers write in place. */
export async function openBrowserDatabase(): Promise<Database> {
  const worker = new Worker(new URL('./browser-database.worker', import.meta.url), { type: 'module' });
  const waiting = new Map<number, (reply: StatementReply) => void>();
  let last = 0;

  worker.onmessage = ({ data }: MessageEvent<StatementReply>) => {
    waiting.get(data.id)?.(data);
    waiting.delete(data.id);
  };
  worker.onerror = (event) => {
    event.preventDefault();
    for (const [id, settle] of waiting) settle({ id, failure: { message: event.message } });
    waiting.clear();
  };

  const send = (call: Omit<Statement, 'id'>) =>
    new Promise<Record<string, unknown>[]>((resolve, reject) => {
      const message: Statement = { id: ++last, ...call };
      waiting.set(message.id, ({ rows = [], failure }) =>
        failure ? reject(new DatabaseError(failure.message, failure.code)) : resolve(rows),
      );
      worker.postMessage(message);
    });

  const run: Database['run'] = (statement, values = []) => send({ statement, values });

  const renew = () => send({ statement: 'SELECT 1', values: [], isRenewal: true });

  try {
    // a damaged file may answer nothing at all; where another tab has the files, this fails as well
    await run('SELECT 1').catch(renew);
  } catch (error) {
    worker.terminate();
    throw error;
  }
  return { run, renew };
}
