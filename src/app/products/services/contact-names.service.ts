import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, of, switchMap, take } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { PermissionStatus } from '../../device/tables/permission';
import { PhonebookContact } from '../../shell/phone-book/phonebook-contact';
import { PhonebookService } from '../../shell/phone-book/phonebook.service';

/** Reads the phone book if the subscriber allows it. After a refusal it does not ask again. */
@Service()
export class ContactNamesService {
  private readonly permissions = inject(PermissionService);
  private readonly phonebook = inject(PhonebookService);
  private readonly storage = inject(StorageService);

  /** The contacts; null without access. Never fails, as the list is useful without names too. */
  getContacts(): Observable<readonly PhonebookContact[] | null> {
    return defer(() => {
      const wasDenied = this.storage.get<boolean>(PermissionStatus.DENIED_CONTACTS) === true;
      return this.permissions.getContactsAuthorizationStatus(wasDenied);
    }).pipe(
      take(1),
      switchMap((status) => {
        const isAllowed = status === PermissionStatus.GRANTED || status === PermissionStatus.AUTHORIZED;
        this.storage.set(PermissionStatus.DENIED_CONTACTS, !isAllowed);
        return isAllowed ? this.phonebook.getData() : of(null);
      }),
      catchError(() => of(null)),
    );
  }
}
