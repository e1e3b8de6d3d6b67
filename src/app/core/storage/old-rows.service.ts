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

  /** Rows that are new, and not written yet, with the marks that they had. */
  private readonly renewed = new Map<string, number>();

  /** Since when; nothing for a row that its time tells all about. */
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
   * The row is new; an answer counts as new if `mark` is what was found before it was asked for. What this returns is called
   * once the row is written: whoever closes the app before that must not find the old one fresh.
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
