import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  concat,
  defer,
  finalize,
  forkJoin,
  map,
  merge,
  of,
  retry,
  shareReplay,
  startWith,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { QuestionDrawerService } from '../common/question-drawer.service';
import { MINUTE_MS } from '../common/times';
import { ConfirmationStep } from '../tables/confirmation-step';
import { ConfirmationKind } from '../tables/modal-role';
import { Database, DatabaseError, OPEN_DATABASE } from './database';
import { DbEntry, DbRow } from './db-entry';
import { readJson } from './read-json';
import { SqlValue } from './statement';
import { StorageService } from './storage.service';

/** Storage failures that clearing the cache may mend, by SQLite's result code; each has a wording of its own. */
const SqliteError: Readonly<Record<number, string>> = {
  7: 'SQLITE_NOMEM',
  10: 'SQLITE_IOERR',
  13: 'SQLITE_FULL',
  3082: 'SQLITE_IOERR_NOMEM',
  4874: 'SQLITE_IOERR_SHMSIZE',
};

/** SQLite's result codes for a file that is no longer a database. */
const DAMAGED: readonly number[] = [11, 26];

const CREATE_TABLE = 'CREATE TABLE IF NOT EXISTS store (key VARCHAR(32), value TEXT)';
const UNLIMITED_MINUTES = 10_000_000;
const OPENING_LIMIT = 10_000;
const IS_FILLED = 'isCacheFilled';

/** The cache of answers: one table of keys and JSON rows. Without a database the app works uncached. */
@Service()
export class DbService {
  private readonly language = inject(LanguageService);
  private readonly openDatabase = inject(OPEN_DATABASE);
  private readonly questions = inject(QuestionDrawerService);
  private readonly storage = inject(StorageService);

  private readonly failures$ = new Subject<string>();
  /**
   * A failure that has had no listener yet: the first one can happen while the app still asks for the PIN.
   */
  private unheard = '';
  private isAnnounced = false;
  /** The name of a storage failure that clearing the cache may mend; once until it is cleared. */
  readonly clearCacheModal$ = defer(() => {
    const { unheard } = this;
    this.unheard = '';
    return unheard ? this.failures$.pipe(startWith(unheard)) : this.failures$;
  });

  /** Set while a damaged file is replaced with a new one. */
  private renewal?: Promise<unknown>;
  private isOpen = false;
  /** The keys that were written in this run. */
  private readonly written = new Set<string>();
  /** Rows that wait for the database to open, which on a busy phone takes longer than the first answers. */
  private readonly waiting = new Map<string, string>();
  /** The keys of all rows; null until they are known. Other keys need not be looked up. */
  private keys: ReadonlySet<string> | null = null;
  private readonly opening$ = defer(() => this.openDatabase()).pipe(
    switchMap(async (database) => {
      await this.execute(database, CREATE_TABLE);
      void this.learnKeys(database);
      return database;
    }),
    tap(() => (this.isOpen = true)),
    catchError((error: unknown) => {
      console.warn('This run has no cache', error);
      return of(null);
    }),
    shareReplay(1),
  );
  private readonly patience$ = timer(OPENING_LIMIT).pipe(
    map(() => null),
    shareReplay(1),
  );
  /** The database; null if there is none, or if it takes too long to open. */
  private readonly database$ = merge(this.opening$, this.patience$).pipe(take(1));

  /** Nothing was stored since the cache was last cleared. This is known before the database is open. */
  get isEmpty(): boolean {
    return !this.storage.get(IS_FILLED);
  }

  /** The row can be read before the database is open. */
  isAtHand(key: string): boolean {
    return this.waiting.has(key);
  }

  /** Opens the database; answers whether it could be opened and never fails. */
  createDb(): Observable<boolean> {
    return this.database$.pipe(map(Boolean));
  }

  /** Reads the row once: null when there is none or no database. Opens the database if nobody has. */
  find<T>(key: string): Observable<DbEntry<T> | null> {
    return this.read<T>(key).pipe(catchError(() => of(null)));
  }

  /** False while the database is not open, then the row, or its data with `dataOnly`. */
  select<T>(key: string): Observable<DbEntry<T> | null | false>;
  select<T>(key: string, dataOnly: true): Observable<T | null | false>;
  select<T>(key: string, dataOnly = false): Observable<DbEntry<T> | T | null | false> {
    return this.falseUntilOpen(
      this.read<T>(key).pipe(map((entry) => (dataOnly ? (entry?.data ?? null) : entry))),
    );
  }

  /**
   * Stores the row and answers with the data as it will be read back; with false first while the database is not
   * open. The row is written even if the caller does not stay for it.
   */
  insert<T>(
    key: string,
    data: T,
    expireMinutes?: number,
    expireDate?: Date | string,
    ttlMinutes?: number,
  ): Observable<T | null | false> {
    return defer(() => {
      const now = Date.now();
      const entry: DbEntry<T> = {
        data,
        expireTime: String(expireDate ?? new Date(now + (expireMinutes || UNLIMITED_MINUTES) * MINUTE_MS)),
        ttl: ttlMinutes ? now + ttlMinutes * MINUTE_MS : undefined,
        language: this.language.getLanguage(),
      };
      const value = JSON.stringify(entry);
      const written = this.write(key, value).pipe(
        map(() => readJson<DbEntry<T>>(value)?.data ?? null),
        shareReplay(1),
      );
      written.subscribe({ error: () => undefined });
      return this.falseUntilOpen(written);
    });
  }

  delete(key: string): Observable<boolean> {
    return defer(() => {
      this.waiting.delete(key);
      return this.falseUntilOpen(this.run('DELETE FROM store WHERE key = ?', [key]).pipe(map(() => true)));
    });
  }

  getAllRows(): Observable<DbRow[]> {
    return this.run('SELECT * FROM store').pipe(
      map((rows) =>
        rows.map(({ key, value }) => ({ key: String(key), value: readJson<DbEntry>(String(value)) })),
      ),
      tap((rows) => ngDevMode && void showRows(rows)),
    );
  }

  /** Deletes all rows but those whose keys contain `part`; false where there is no database. */
  deleteAllBut(part: string): Observable<boolean> {
    return this.run('DELETE FROM store WHERE key NOT LIKE ?', [`%${part}%`]).pipe(
      // a full phone may have no room even for that
      catchError(() => this.clear()),
      switchMap(() => this.run('SELECT key FROM store LIMIT 1')),
      tap(([row]) => row && this.storage.set(IS_FILLED, true)),
      switchMap(() => this.opening$),
      map(Boolean),
    );
  }

  dropTable(): Observable<void> {
    return defer(() => {
      this.waiting.clear();
      return this.run('DROP TABLE IF EXISTS store').pipe(map(() => this.storage.remove(IS_FILLED)));
    });
  }

  createTable(): Observable<void> {
    return this.run(CREATE_TABLE).pipe(map(() => void (this.isAnnounced = false)));
  }

  /** Asks whether to clear the cache, and clears it. */
  handleCleanStorageModal(
    confirmationProperties: readonly ConfirmationStep[],
  ): Observable<DrawerDismissResult | undefined> {
    return this.questions.ask(
      { confirmationProperties, type: ConfirmationKind.CLEAR_CACHE, carryOut: () => this.clear() },
      { isDismissible: true },
    );
  }

  /**
   * Makes the table anew, with a second try, as nothing could be cached without it until the next start. On a
   * phone too full for that, a new file takes the place of the old one.
   */
  private clear(): Observable<boolean> {
    return this.dropTable().pipe(
      switchMap(() => this.createTable().pipe(retry(1))),
      catchError(() =>
        this.opening$.pipe(
          switchMap(async (database) => database && this.renew(database)),
          tap(() => (this.isAnnounced = false)),
        ),
      ),
      map(() => true),
    );
  }

  private read<T>(key: string): Observable<DbEntry<T> | null> {
    return defer(() => {
      const value = this.waiting.get(key);
      if (value) return of([{ value }]);
      if (this.keys && !this.keys.has(key) && !this.written.has(key)) return of([]);
      return this.run('SELECT value FROM store WHERE key = ?', [key]);
    }).pipe(map(([row]) => (row ? readJson<DbEntry<T>>(String(row['value'])) : null)));
  }

  private async learnKeys(database: Database): Promise<void> {
    const rows = await database.run('SELECT key FROM store').catch(() => null);
    this.keys = rows && new Set(rows.map(({ key }) => String(key)));
  }

  /** Both statements leave at once: a lookup that follows finds the row, and two writers never leave two rows. */
  private write(key: string, value: string): Observable<unknown> {
    this.written.add(key);
    this.waiting.set(key, value);
    return forkJoin([
      this.run('UPDATE store SET value = ? WHERE key = ?', [value, key]),
      this.run(
        'INSERT INTO store (value, key) SELECT ?, ? WHERE NOT EXISTS (SELECT 1 FROM store WHERE key = ?)',
        [value, key, key],
      ),
    ]).pipe(
      tap(() => this.isOpen && this.storage.set(IS_FILLED, true)),
      finalize(() => this.waiting.get(key) === value && this.waiting.delete(key)),
    );
  }

  private run(statement: string, values?: readonly SqlValue[]): Observable<Record<string, unknown>[]> {
    // lookups give up after a while, but whatever is written or deleted waits until the database is open
    const database$ = statement.startsWith('SELECT') ? this.database$ : this.opening$;
    return database$.pipe(
      switchMap((database) => (database ? this.execute(database, statement, values) : of([]))),
      catchError((error: DatabaseError) => {
        this.announce(SqliteError[error.code ?? 0]);
        throw error;
      }),
    );
  }

  /** What was in a damaged file is lost in any case, so the statement goes on in a new one. */
  private async execute(
    database: Database,
    statement: string,
    values?: readonly SqlValue[],
  ): Promise<Record<string, unknown>[]> {
    try {
      return await database.run(statement, values);
    } catch (error) {
      if (!isDamage(error)) throw error;
      // shared, as several statements may find the same damage
      this.renewal ??= this.renew(database).finally(() => (this.renewal = undefined));
      await this.renewal;
      return database.run(statement, values);
    }
  }

  private async renew(database: Database): Promise<void> {
    await database.renew();
    this.storage.remove(IS_FILLED);
    await database.run(CREATE_TABLE);
  }

  private announce(failure: string | undefined): void {
    if (!failure || this.isAnnounced) return;
    this.isAnnounced = true;
    if (this.failures$.observed) this.failures$.next(failure);
    else this.unheard = failure;
  }

  private falseUntilOpen<T>(work: Observable<T>): Observable<T | false> {
    return defer(() => {
      if (this.isOpen) return work;
      return concat(
        of(false as const),
        this.database$.pipe(switchMap((database) => (database ? work : EMPTY))),
      );
    });
  }
}

function isDamage(error: unknown): boolean {
  // the upper bits of a code only say more of the same
  return error instanceof DatabaseError && DAMAGED.includes((error.code ?? 0) & 0xff);
}

/** For the developer's console, without tokens and codes. */
async function showRows(rows: readonly DbRow[]): Promise<void> {
  // a static import would bring it to every phone
  const { maskSecrets } = await import('../common/secret-mask');
  // eslint-disable-next-line no-console
  console.log('DATABASE [ ALL ROWS ]', maskSecrets(rows));
}
