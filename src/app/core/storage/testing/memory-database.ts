import { Database } from '../database';
import { SqlValue } from '../statement';

interface Sqlite {
  DatabaseSync: new (path: string) => {
    prepare(statement: string): { all(...values: SqlValue[]): Record<string, unknown>[] };
  };
}

declare const process: { getBuiltinModule(name: 'node:sqlite'): Sqlite };

/** Real SQLite that lives as long as one test. */
export function memoryDatabase(): Database {
  const { DatabaseSync } = process.getBuiltinModule('node:sqlite');
  let database = new DatabaseSync(':memory:');
  return {
    run: async (statement, values = []) => database.prepare(statement).all(...values),
    renew: async () => (database = new DatabaseSync(':memory:')),
  };
}
