import { Service, inject } from '@angular/core';
import { Observable, catchError, first, map, of, shareReplay, switchMap } from 'rxjs';
import { MINUTE_MS } from '../../core/common/times';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { DbService } from '../../core/storage/db.service';
import { StorageKey } from '../../core/tables/storage-key';

export interface LoginLimits {
  /** How many codes may be asked for. */
  readonly loginAttempts: number;
  /** For how many minutes after the last code no other is sent. */
  readonly loginBlockTime: number;
  readonly loginBlockMessage: string | undefined;
}

/** Counts how many login codes this phone has asked for, and says when it has to wait. */
@Service()
export class SpamDefender {
  private readonly errors = inject(ErrorToasterService);
  private readonly db = inject(DbService);
  /** The last count being stored. The next question waits for it, as the cache may still be opening. */
  private counted$: Observable<unknown> = of(null);

  /** Counts one more code. Each one starts the wait anew. */
  setBlockState(blockMinutes: number): Observable<unknown> {
    this.counted$ = this.db.find<string>(StorageKey.LOGIN_ATTEMPTS).pipe(
      switchMap((row) =>
        this.db.insert(StorageKey.LOGIN_ATTEMPTS, String((Number(row?.data) || 0) + 1), blockMinutes),
      ),
      first((written) => written !== false, null),
      catchError(() => of(null)),
      shareReplay(1),
    );
    return this.counted$;
  }

  /** Whether no further code may be asked for now; then the subscriber is told why. */
  getBlockState({ loginAttempts, loginBlockTime, loginBlockMessage }: LoginLimits): Observable<boolean> {
    return this.counted$.pipe(
      switchMap(() => this.db.find<string>(StorageKey.LOGIN_ATTEMPTS)),
      switchMap((row) => {
        if (!row) return of(false);
        const timeLeft = Date.parse(row.expireTime) - Date.now();
        if (timeLeft < 0) return this.clearBlockState();
        // the phone's clock was put back, which would make the wait too long: it begins anew
        if (timeLeft > (loginBlockTime + 1) * MINUTE_MS) {
          this.db
            .insert(StorageKey.LOGIN_ATTEMPTS, row.data, loginBlockTime)
            .subscribe({ error: () => undefined });
        }
        const isBlocked = Number(row.data) >= loginAttempts;
        if (isBlocked) this.errors.show(loginBlockMessage, loginBlockTime * MINUTE_MS);
        return of(isBlocked);
      }),
    );
  }

  clearBlockState(): Observable<false> {
    return this.db.delete(StorageKey.LOGIN_ATTEMPTS).pipe(map((): false => false));
  }
}
