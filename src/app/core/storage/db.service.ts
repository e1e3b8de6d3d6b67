import { Service } from '@angular/core';
import { NEVER, Observable, Subject, of } from 'rxjs';
import { DbEntry, DbRow } from './db-entry';

/** The cache of answers: one table of keys and JSON rows. Without a database the app works uncached. */
@Service()
export class DbService {
  /** The name of a storage failure that clearing the cache may mend. */
  readonly clearCacheModal$ = new Subject<string>();

  /** Opens the database; answers whether it could be opened and never fails. */
  createDb(): Observable<boolean> {
    return of(false);
  }

  /** The row, once: null when there is none or when there is no database. */
  find<T>(_key: string): Observable<DbEntry<T> | null> {
    return of(null);
  }

  /** False while the database is not open, the row (or its data) once it is. Does not end; `find` does. */
  select<T>(key: string): Observable<DbEntry<T> | null | false>;
  select<T>(key: string, dataOnly: true): Observable<T | null | false>;
  select(_key: string, _dataOnly = false): Observable<unknown> {
    return NEVER;
  }

  /** Stores the row and answers with the data as read back; false while the database is not open. */
  insert<T>(
    _key: string,
    _data: T,
    _expireMinutes?: number,
    _expireDate?: Date | string,
    _ttlMinutes?: number,
  ): Observable<T | null | false> {
    return NEVER;
  }

  delete(_key: string): Observable<boolean> {
    return NEVER;
  }

  getAllRows(): Observable<DbRow[]> {
    return of([]);
  }

  dropTable(): Observable<void> {
    return NEVER;
  }

  createTable(): Observable<void> {
    return NEVER;
  }
}
