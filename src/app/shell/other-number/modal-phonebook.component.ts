/*
 * Loads the contacts into a signal, narrows them by the search query and groups what is left by
 * letter. The sections are derived from both signals, so they follow each change of the query and
 * the arrival of the contacts. A failed load goes on as null through the same mapping instead of
 * breaking the signal. Choosing a contact closes the drawer and hands the contact to whoever
 * opened it.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, map, of } from 'rxjs';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { RkEmptyPageComponent } from '../../kit/empty-page/rk-empty-page.component';
import { RkListItemComponent } from '../../kit/list-item/rk-list-item.component';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { PhonebookContact } from '../phone-book/phonebook-contact';
import { PhonebookService } from '../phone-book/phonebook.service';
import { matchesSearch } from '../search-bar/matches-search';
import { SearchBarComponent } from '../search-bar/search-bar.component';
import { SkeletonComponent } from '../skeleton/skeleton.component';

/** Body of a full-screen drawer that lists the phone book by letters and answers with the contact that was tapped. */
@Component({
  selector: 'app-modal-phonebook',
  imports: [
    FormatPhonePipe,
    RkEmptyPageComponent,
    RkListItemComponent,
    SearchBarComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './modal-phonebook.component.html',
  styleUrl: './modal-phonebook.component.scss',
})
export class ModalPhonebookComponent {
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly phonebook = inject(PhonebookService);

  protected readonly errorMessageSearch = inject(CatalogConstants).errorMessageSearch;
  protected readonly query = signal('');
  /** The contacts; undefined while they load. */
  protected readonly contacts = toSignal(
    this.phonebook.getData().pipe(
      catchError(() => of(null)),
      map((contacts) => this.phonebook.phonesToPay(contacts)),
    ),
  );
  /**
   * Empty while the contacts load as well as when nothing matches; only `contacts` tells the two
   * apart.
   */
  protected readonly sections = computed(() => {
    const found = (this.contacts() ?? []).filter(({ displayName, phoneNumber }) =>
      matchesSearch(this.query(), displayName, phoneNumber),
    );
    // Letters are taken from the matches alone, so no section is empty. Matches under B, A, B give
    // section A with one contact and section B with two, in the order they were loaded.
    const letters = [...new Set(found.map(({ letter }) => letter))].sort();
    return letters.map((letter) => ({
      letter,
      contacts: found.filter((contact) => contact.letter === letter),
    }));
  });

  /**
   * The opener reads the contact from `data` of the result; a result without it counts as no
   * choice.
   */
  protected choose(data: PhonebookContact): void {
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data });
  }
}
