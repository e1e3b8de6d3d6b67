/*
 * Checks the phone's database adapter over an in-memory database, with the native side of the
 * Capacitor bridge replaced. Each plugin call arrives in `nativePromise`, which notes its name and
 * then fails or runs its SQL. The tests share one connection and one call log, so their order
 * matters: the first reads what opening left in the log.
 */
import { Database } from './database';
import { SqlValue } from './statement';
import { memoryDatabase } from './testing/memory-database';

interface Options {
  database: string;
  statement?: string;
  statements?: string;
  values?: SqlValue[];
}

describe('the database of a phone', () => {
  const memory = memoryDatabase();
  const calls: string[] = [];
  let failure: string | undefined;
  let database: Database;

  /** Plays the native half of the SQLite plugin over a real database. */
  async function nativePromise(_plugin: string, operation: string, options: Options) {
    calls.push(operation);
    if (failure) throw new Error(failure);
    // Calls such as `open` carry no SQL and leave the memory database alone.
    const statement = options.statement ?? options.statements;
    const rows = statement ? await memory.run(statement, options.values) : [];
    return operation === 'query' ? { values: rows } : { changes: { changes: 1 } };
  }

  beforeAll(async () => {
    const names = ['checkConnectionsConsistency', 'createConnection', 'open', 'query', 'run', 'execute'];
    names.push('closeConnection', 'importFromJson');
    const methods = names.map((name) => ({ name, rtype: 'promise' }));
    // The globals must stand before the import below, as Capacitor looks for its platform and
    // plugins while it loads.
    vi.stubGlobal('androidBridge', {});
    vi.stubGlobal('Capacitor', { PluginHeaders: [{ name: 'CapacitorSQLite', methods }], nativePromise });
    database = await (await import('./phone-database')).openPhoneDatabase();
  });
  afterAll(() => vi.unstubAllGlobals());

  it('opens after the page was reloaded', () => {
    expect(calls).toEqual(['checkConnectionsConsistency', 'createConnection', 'open', 'query']);
  });

  it('begins a new file where the old one is damaged', async () => {
    calls.length = 0;
    await database.renew();
    expect(calls).toEqual(['closeConnection', 'importFromJson', 'createConnection', 'open', 'query']);
  });

  it('runs statements with their values', async () => {
    await database.run('CREATE TABLE store (key TEXT)');
    await database.run('INSERT INTO store (key) VALUES (?)', ["it's"]);
    expect(await database.run('SELECT key FROM store WHERE key = ?', ["it's"])).toEqual([{ key: "it's" }]);
  });

  // A number in the text wins: 4874 stays 4874, though "disk I/O error" alone would give 10.
  // Without one the wording decides.
  it.each([
    ['Run: database or disk is full (code 13 SQLITE_FULL)', 13],
    ['Run: disk I/O error (code 4874 SQLITE_IOERR_SHMSIZE)', 4874],
    ['Run: Error: database or disk is full', 13],
    ['Run: no such table', undefined],
  ])('tells the code of "%s"', async (message, code) => {
    failure = message;
    await expect(database.run('DELETE FROM store')).rejects.toMatchObject({ message, code });
    failure = undefined;
  });
});
