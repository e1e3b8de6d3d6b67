import { InjectionToken } from '@angular/core';

/** Where tokens live: the keychain or keystore of the phone, read once at start into memory. */
export interface Secrets {
  /** Reads the phone's store; everything else works on what this has read. */
  load(): Promise<void>;
  get(key: string): string | null;
  set(key: string, value: string): void;
  remove(key: string): void;
  clear(): Promise<void>;
}

export const SECRETS = new InjectionToken<Secrets>('SECRETS');
