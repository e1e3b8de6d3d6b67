import { InjectionToken, inject } from '@angular/core';
import { WINDOW } from './window';

/** The browser's storage. Values for which it has no room are kept in memory until the app is closed. */
export class LocalStorage {
  private readonly memory = new Map<string, string>();

  constructor(private readonly storage: Storage) {}

  get keys(): string[] {
    return [...new Set([...Object.keys(this.storage), ...this.memory.keys()])];
  }

  getItem(key: string): string | null {
    return this.memory.get(key) ?? this.storage.getItem(key);
  }

  setItem(key: string, value: string): void {
    this.memory.delete(key);
    try {
      this.storage.setItem(key, value);
    } catch {
      // else the next start would find the old value
      this.storage.removeItem(key);
      this.memory.set(key, value);
    }
  }

  removeItem(key: string): void {
    this.memory.delete(key);
    this.storage.removeItem(key);
  }

  clear(): void {
    this.memory.clear();
    this.storage.clear();
  }
}

export const LOCAL_STORAGE = new InjectionToken('LOCAL_STORAGE', {
  factory: () => new LocalStorage(inject(WINDOW).localStorage),
});
