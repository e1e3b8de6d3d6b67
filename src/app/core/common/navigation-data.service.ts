import { Service } from '@angular/core';

/** Hands records to the next page. Addresses carry plain ids only, for every call sends the address along. */
@Service()
export class NavigationDataService {
  private readonly records = new Map<string, unknown>();

  set(url: string, record: unknown): void {
    this.records.set(url, record);
  }

  /** What was left for the page at this address, once. */
  take<T>(url: string): T | null {
    const record = this.records.get(url) as T | undefined;
    this.records.delete(url);
    return record ?? null;
  }
}
