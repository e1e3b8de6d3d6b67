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

  /** Since when; nothing for a row that its time tells all about. */
  find(key: string): number | undefined {
    return this.marks[key];
  }

  add(keys: readonly string[]): void {
    const now = Date.now();
    this.write({ ...this.marks, ...Object.fromEntries(keys.map((key) => [key, now])) });
  }

  /** The row is new. An answer counts as new if `mark` is what was found before it was asked for. */
  remove(key: string, mark = this.find(key)): void {
    if (mark !== undefined && this.find(key) === mark) this.write({ ...this.marks, [key]: undefined });
  }

  private get marks(): Marks {
    return this.storage.get<Marks>(StorageKey.OLD_ROWS) ?? {};
  }

  private write(marks: Marks): void {
    this.storage.set(StorageKey.OLD_ROWS, marks);
  }
}
