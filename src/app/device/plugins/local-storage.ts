import { InjectionToken, inject } from '@angular/core';
import { WINDOW } from './window';

/** The web view's storage. What a full one does not take stays in memory, for as long as the app is open. */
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
      // the next start must not find the value before this one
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
