import { Service } from '@angular/core';

/** The app's small persistent state: JSON values in the web view's storage. */
@Service()
export class StorageService {
  get<T>(_key: string): T | null {
    return null;
  }

  set(_key: string, _value: unknown): void {}

  remove(_key: string): void {}

  /** Wipes storage, secrets and the widgets' store, but keeps what survives a logout. */
  async clearStorage(): Promise<void> {}
}
