import { InjectionToken, inject } from '@angular/core';
import { BRIDGE } from '../../device/plugins/bridge';
import { LOCAL_STORAGE, LocalStorage } from '../../device/plugins/local-storage';
import { SECURE_STORAGE } from '../../device/plugins/secure-storage';
import { StorageKey } from '../tables/storage-key';

/** Where tokens live. Everything but `load` works in memory, and the phone's own store follows. */
export interface Secrets {
  /** Reads the phone's store. The app waits for it before it starts. */
  load(): Promise<void>;
  get(key: string): string | null;
  set(key: string, value: string): void;
  remove(key: string): void;
  clear(): Promise<void>;
}

export const SECRETS = new InjectionToken('SECRETS', {
  factory: (): Secrets => (inject(BRIDGE).isPhone ? phoneSecrets() : browserSecrets()),
});

/** For browsers, which have no keychain. */
function browserSecrets(): Secrets {
  const storage = inject(LOCAL_STORAGE);
  return {
    load: async () => {},
    get: (key) => storage.getItem(key),
    set: (key, value) => storage.setItem(key, value),
    remove: (key) => storage.removeItem(key),
    clear: async () => secretKeys(storage).forEach((key) => storage.removeItem(key)),
  };
}

/** Readable after the first unlock, since pushes start the app on a locked phone; never part of a backup. */
const AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY = 3;

/**
 * Milliseconds to wait for the keychain. Without it the subscriber has to sign in again, but the app starts.
 */
const ANSWER_LIMIT = 5000;
const limit = () => new Promise<void>((resolve) => setTimeout(resolve, ANSWER_LIMIT));

function phoneSecrets(): Secrets {
  const storage = inject(LOCAL_STORAGE);
  const keychain = inject(SECURE_STORAGE);
  const memory = new Map<string, string>();
  const report = (error: unknown) => console.error('The keychain failed', error);

  const set = (key: string, value: string) => {
    memory.set(key, value);
    keychain.setItem(key, value).catch(report);
  };

  const read = async () => {
    await keychain.setDefaultKeychainAccess(AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY);
    // The keychain outlives a removed app: what it holds then belongs to nobody who is signed in.
    if (!storage.getItem(StorageKey.PARENT_SESSION)) return keychain.clear();
    const keys = await keychain.keys();
    await Promise.all(
      keys.map(async (key) => {
        const value = await keychain.getItem(key);
        if (value !== null && !memory.has(key)) memory.set(key, value);
      }),
    );
  };

  const moveFromStorage = () => {
    for (const key of secretKeys(storage)) {
      const value = storage.getItem(key);
      if (value && !memory.has(key)) set(key, value);
      storage.removeItem(key);
    }
  };

  return {
    load: () => Promise.race([read().catch(report), limit()]).then(moveFromStorage),
    get: (key) => memory.get(key) ?? null,
    set,
    remove: (key) => {
      memory.delete(key);
      keychain.removeItem(key).catch(report);
    },
    clear: () => {
      memory.clear();
      return keychain.clear().catch(report);
    },
  };
}

function secretKeys(storage: LocalStorage): string[] {
  const isSecret = (key: string) =>
    [StorageKey.MW_TOKEN, StorageKey.MW_WIDGET_TOKEN].some((name) => key.endsWith(`.${name}`));
  return storage.keys.filter(isSecret);
}
