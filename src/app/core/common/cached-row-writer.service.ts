import { Service, inject } from '@angular/core';
import {
  Observable,
  defer,
  filter,
  firstValueFrom,
  lastValueFrom,
  map,
  of,
  switchMap,
  timeout,
  tap,
} from 'rxjs';
import { DbEntry } from '../storage/db-entry';
import { DbService } from '../storage/db.service';
import { OldRowsService } from '../storage/old-rows.service';
import { MINUTE_MS } from './times';

/** Minutes for a row that is out of date, but can be used if the operator cannot be reached. */
export const EXPIRED = -1;
/** Milliseconds to wait for the cache, which opens late on a busy phone. */
const LOOKUP_PATIENCE = 500;

/** Changes cached rows, one writer after another, so that none undoes what another has just written. */
@Service()
export class CachedRowWriterService {
  private readonly db = inject(DbService);
  private readonly oldRows = inject(OldRowsService);
  private lastWrite: Promise<unknown> = Promise.resolve();

  /**
   * Stores what `change` makes of the row and answers with it. The row lives as long as before, or is fresh for so
   * many minutes from now. Null without a row.
   */
  change<T>(key: string, change: (data: T) => T, freshMinutes?: number): Observable<T | null> {
    return this.inTurn(() => firstValueFrom(this.write(key, change, freshMinutes)));
  }

  /** Deletes the row; a change that is still being written does not bring it back. */
  delete(key: string): Observable<boolean> {
    return this.inTurn(() => lastValueFrom(this.db.delete(key)));
  }

  private inTurn<T>(work: () => Promise<T>): Observable<T> {
    return defer(() => {
      const write = this.lastWrite.then(work);
      this.lastWrite = write.catch(() => null);
      return write;
    });
  }

  /**
   * Marks rows as old, because their data may be about to change. From now on, also after a restart, the
   * operator is asked, and the rows are used only if he cannot be reached.
   */
  distrust(...keys: readonly string[]): void {
    this.oldRows.add(keys);
  }

  /** Takes the mark off again, as the change was made in the row itself. */
  trust(key: string): void {
    this.oldRows.renew(key)();
  }

  /** Asks the operator, and answers null if only the old row could be read. */
  askOperator<T>(key: string, ask: () => Observable<T | null>): Observable<T | null> {
    return defer(() => {
      this.distrust(key);
      return ask();
    }).pipe(map((answer) => (this.oldRows.find(key) === undefined ? answer : null)));
  }

  /** Like `askOperator`, but uses the row as long as it is fresh. */
  askIfOld<T>(key: string, ask: () => Observable<T | null>): Observable<T | null> {
    return this.findFresh(key).pipe(switchMap((row) => (row ? ask() : this.askOperator(key, ask))));
  }

  /** The row, if it is fresh and not marked as old. */
  findFresh<T>(key: string): Observable<DbEntry<T> | null> {
    return this.db.find<T>(key).pipe(
      timeout({ first: LOOKUP_PATIENCE, with: () => of(null) }),
      map((row) =>
        row && Date.parse(row.expireTime) > Date.now() && this.oldRows.find(key) === undefined ? row : null,
      ),
    );
  }

  private write<T>(key: string, change: (data: T) => T, freshMinutes?: number): Observable<T | null> {
    return this.db
      .find<T>(key)
      .pipe(switchMap((row) => (row ? this.store(key, row, change(row.data), freshMinutes) : of(null))));
  }

  private store<T>(
    key: string,
    { expireTime, ttl }: DbEntry<T>,
    data: T,
    freshMinutes?: number,
  ): Observable<T | null> {
    // the new data are known to be right, so the row is no longer marked as old
    const settle = freshMinutes && freshMinutes > 0 ? this.oldRows.renew(key) : undefined;
    const ttlMinutes = ttl === undefined ? undefined : (ttl - Date.now()) / MINUTE_MS;
    return this.db.insert(key, data, freshMinutes, freshMinutes ? undefined : expireTime, ttlMinutes).pipe(
      filter((stored) => stored !== false),
      tap(() => settle?.()),
      map((stored) => stored as T | null),
    );
  }
}
