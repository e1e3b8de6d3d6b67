import { Provider } from '@angular/core';
import { StorageService } from '../storage.service';

/** Lets a test see and prepare what the app stores. */
export function provideMemoryStorage(stored: Map<string, unknown>): Provider {
  return {
    provide: StorageService,
    useValue: {
      get: (key: string) => stored.get(key) ?? null,
      set: (key: string, value: unknown) => stored.set(key, value),
      remove: (key: string) => stored.delete(key),
    },
  };
}
