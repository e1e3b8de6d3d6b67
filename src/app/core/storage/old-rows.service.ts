import { Service, inject } from '@angular/core';
import { StorageKey } from '../tables/storage-key';
import { StorageService } from './storage.service';

type Marks = Readonly<Record<string, number | undefined>>;

/**
 * Which cached rows may be old by now, whatever their time says. It is noted at once: who closes the app a moment later
 * does not find them fresh. They still stand in when the operator cannot be asked.
 */
@Service()
export class OldRowsService {
  private readonly storage = inject(StorageService);

  /** Marks of rows that are up to date again, but not written yet. */
  private readonly renewed = new Map<string, number>();

  /** When the row was marked as old; undefined if it was not. */
  find(key: string): number | undefined {
    const mark = this.marks[key];
    return mark === this.renewed.get(key) ? undefined : mark;
  }

  add(keys: readonly string[]): void {
    const now = Date.now();
    for (const key of keys) this.renewed.delete(key);
    this.write({ ...this.marks, ...Object.fromEntries(keys.map((key) => [key, now])) });
  }

  /**
   * Removes the mark, unless the row was marked again since `mark` was read. Call the returned function when
   * the row is written: if the app is closed before, the old row must still be marked.
   */
  renew(key: string, mark = this.find(key)): () => void {
    if (mark === undefined || this.find(key) !== mark) return () => undefined;
    this.renewed.set(key, mark);
    return () => {
      if (this.renewed.get(key) !== mark) return;
      this.write({ ...this.marks, [key]: undefined });
      this.renewed.delete(key);
    };
  }

  private get marks(): Marks {
    return this.storage.get<Marks>(StorageKey.OLD_ROWS) ?? {};
  }

  private write(marks: Marks): void {
    this.storage.set(StorageKey.OLD_ROWS, marks);
  }
}
