import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { DbService } from '../../core/storage/db.service';

/** Remembers until when no more documents may be sent. */
@Service()
export class SendEmailService {
  private readonly db = inject(DbService);

  /** Blocks the sending for so many minutes from now. */
  setBlockEmail(key: string, minutes: number): void {
    // a cache that fails is no problem: the stored attempts block the sending too
    this.db.insert(key, '', minutes).subscribe({ error: () => undefined });
  }

  /** Whether the block still holds: false, once, when it has just ended; null when there is none. */
  getBlockEmail(key: string): Observable<boolean | null> {
    return this.db.find(key).pipe(
      map((row) => {
        if (!row) return null;
        const isActive = Date.parse(row.expireTime) >= Date.now();
        if (!isActive) this.db.delete(key).subscribe({ error: () => undefined });
        return isActive;
      }),
    );
  }
}
