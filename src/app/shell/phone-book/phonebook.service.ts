import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, from, map, of, switchMap, take, tap } from 'rxjs';
import { DAY_MINUTES } from '../../core/common/times';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { DbService } from '../../core/storage/db.service';
import { PhoneBookStorageKey } from '../../core/tables/report';
import { PermissionAnswer, PermissionService } from '../../device/permissions/permission.service';
import { CONTACTS } from '../../device/plugins/contacts';
import { PermissionStatus } from '../../device/tables/permission';
import { PhonebookContact, toPhonebook } from './phonebook-contact';

const NATIONAL_LENGTH = 10;

const mayReadAll = new Set<PermissionAnswer>([PermissionStatus.GRANTED, PermissionStatus.AUTHORIZED]);
/** With these answers the subscriber lets the app see only some contacts. */
const mayReadSome = new Set<PermissionAnswer>([
  PermissionStatus.GRANTED_LIMITED,
  PermissionStatus.GRANTED_WHEN_IN_USE,
]);

/** The phone's contacts, read once a day. */
@Service()
export class PhonebookService {
  private readonly constants = inject(CatalogConstants);
  private readonly contacts = inject(CONTACTS);
  private readonly db = inject(DbService);
  private readonly permissions = inject(PermissionService);

  /** Asks for access where there is none, and tells whether there is now. */
  requestAccess(): Observable<boolean> {
    return this.permissions.getContactsAuthorizationStatus().pipe(
      take(1),
      map((status) => mayReadAll.has(status) || mayReadSome.has(status)),
      catchError((error: unknown) => {
        console.warn('Contacts cannot be asked for', error);
        return of(false);
      }),
    );
  }

  /** The phone book; null if the app may not read it. */
  getData(): Observable<readonly PhonebookContact[] | null> {
    return this.permissions.getContactsAuthorizationStatus(false, true).pipe(
      take(1),
      switchMap((status) => {
        if (mayReadAll.has(status)) return this.selectFromDB();
        // the stored contacts may include some that the app is no longer allowed to see
        this.db.delete(PhoneBookStorageKey.PHONEBOOK).subscribe({ error: () => undefined });
        return mayReadSome.has(status) ? this.getContactBook() : of(null);
      }),
    );
  }

  /** The numbers to which money or a gift can be sent. */
  phonesToPay(contacts: readonly PhonebookContact[] | null | undefined): PhonebookContact[] {
    return (contacts ?? []).filter(
      ({ phoneNumber }) =>
        phoneNumber?.length === NATIONAL_LENGTH && this.checkOperators(phoneNumber.slice(1)),
    );
  }

  /** Whether the nine digits of a number begin as those of a mobile operator do. */
  checkOperators(digits: string): boolean {
    return this.constants.operators().split(';').includes(digits.slice(0, 2));
  }

  private selectFromDB(): Observable<readonly PhonebookContact[] | null> {
    return this.db.find<PhonebookContact[]>(PhoneBookStorageKey.PHONEBOOK).pipe(
      switchMap((row) => {
        const isFresh = row && Date.parse(row.expireTime) > Date.now() && row.data.length > 0;
        return isFresh ? of(row.data) : this.getContactBook();
      }),
    );
  }

  private getContactBook(): Observable<PhonebookContact[] | null> {
    return defer(() => this.contacts.requestPermissions()).pipe(
      switchMap(({ contacts }) =>
        contacts === 'denied'
          ? of(null)
          : from(this.contacts.getContacts({ projection: { name: true, phones: true } })).pipe(
              map((book) => toPhonebook(book.contacts)),
              tap((book) => this.insertContactsToDB(book)),
            ),
      ),
    );
  }

  private insertContactsToDB(book: PhonebookContact[]): void {
    this.db.insert(PhoneBookStorageKey.PHONEBOOK, book, DAY_MINUTES).subscribe({ error: () => undefined });
  }
}
