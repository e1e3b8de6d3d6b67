/*
 * Describes the part of the phone book that the app uses and provides it under one token. On a
 * phone the calls go to the native plugin "Contacts"; elsewhere they go to the browser's
 * implementation, which is imported only when it is needed.
 */
import { InjectionToken } from '@angular/core';
import { nativePlugin } from './lazy-plugin';

export interface PhoneBookContact {
  readonly contactId: string;
  readonly name?: { readonly display: string | null };
  /**
   * Missing when the contact has no phones to tell, and a number can itself be null, so check
   * both.
   */
  readonly phones?: readonly { readonly number: string | null }[];
}

/** The phone book. */
export interface Contacts {
  checkPermissions(): Promise<{ contacts: string }>;
  requestPermissions(): Promise<{ contacts: string }>;
  getContacts(options: {
    projection: { name: true; phones: true };
  }): Promise<{ contacts: readonly PhoneBookContact[] }>;
}

export const CONTACTS = new InjectionToken('CONTACTS', {
  factory: () =>
    nativePlugin<Contacts>('Contacts', () => import('./browser/contacts').then((module) => module.contacts)),
});
