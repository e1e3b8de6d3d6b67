/*
 * Gathers the numbers for the directory from two sources, the account's related numbers and the
 * phone book, and turns both into the same kind of list item. A source that fails counts as having
 * nothing, so the other is still offered. It also asks for access to the contacts and logs the
 * directory's events with what opened it.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, forkJoin, map, of, tap } from 'rxjs';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { orderPhones } from '../../core/common/lists';
import { sameNumber } from '../../core/common/phone-number';
import { SessionService } from '../../core/session/session.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { FriendsGiftEvent } from '../../device/analytics/tables/bonuses-event';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { PhonebookService } from '../phone-book/phonebook.service';
import {
  DirectoryGroup,
  DirectoryInitializer,
  DirectoryListItem,
  PhoneDirectoryConfig,
  PhoneDirectoryGroup,
} from './phone-directory';

/** An answer that took more milliseconds came from the subscriber, not from the phone itself. */
const ASKED_TIME = 200;

/** The numbers that the phone directory offers. */
@Service()
export class PhoneDirectoryService {
  private readonly analytics = inject(AnalyticsService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly phonebook = inject(PhonebookService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);

  /** Asks for access to the contacts where there is none, and tells whether there is now. */
  checkPermission(initializer: DirectoryInitializer): Observable<boolean> {
    // Deferred so that the clock starts when someone subscribes, not when the method is called.
    return defer(() => {
      const start = Date.now();
      return this.phonebook.requestAccess().pipe(
        tap((isGranted) => {
          // An answer after 15 ms logs nothing, as no one was asked. One after 1500 ms logs two
          // events: that access was asked for, then the answer.
          if (Date.now() - start < ASKED_TIME) return;
          const answer = isGranted ? FriendsGiftEvent.ACCESS_CONTACT_OK : FriendsGiftEvent.ACCESS_CONTACT_NO;
          this.logRecommendationEvent(initializer, FriendsGiftEvent.ACCESS_TO_CONTACTS);
          this.logRecommendationEvent(initializer, answer);
        }),
      );
    });
  }

  /** The own numbers, where they are offered and there are any, and the phone book. */
  getGroupItems(config: PhoneDirectoryConfig, isAccessGranted: boolean): Observable<DirectoryGroup[]> {
    // Emits once, after both sources have completed, so one that stayed open would hold back the
    // whole list. Own numbers without entries leave no group, but the contacts group is there even
    // without access, with null as its list.
    return forkJoin([
      config.isPhonesGroupExist ? this.getOwnNumbers(config.isCurrentSessionInPhones) : of([]),
      isAccessGranted ? this.getContacts() : of(null),
    ]).pipe(
      map(([phones, contacts]) => [
        ...(phones.length
          ? [{ name: PhoneDirectoryGroup.PHONES, title: 'my-numbers.title', listItems: phones }]
          : []),
        {
          name: PhoneDirectoryGroup.CONTACTS,
          title: 'phone-directory.telephone-book',
          listItems: contacts,
        },
      ]),
    );
  }

  logRecommendationEvent({ type, title, id }: DirectoryInitializer, event: FriendsGiftEvent): void {
    this.analytics.logEvent(event, { initializer: type, offerTitle: title, offerId: id });
  }

  private getOwnNumbers(isActiveOffered: boolean): Observable<DirectoryListItem[]> {
    const active = this.session.getSession();
    return this.relatedParty.getParentData().pipe(
      catchError(() => of(null)),
      map((record) => {
        const items = (record?.relatedParty ?? []).map(({ id, text }) =>
          this.toItem(id, text, PhoneDirectoryGroup.PHONES),
        );
        // The active number is taken out of the sorted ones in either case. If it is offered it
        // goes first, ahead of the order by title, but only when the account's record lists it.
        const others = items.filter(({ phone }) => !sameNumber(phone, active));
        const own = items.find(({ phone }) => sameNumber(phone, active));
        return [...(isActiveOffered && own ? [own] : []), ...orderPhones(others, 'title')];
      }),
    );
  }

  /**
   * Null means that the contacts could not be read, an empty list that none of them can be paid.
   * The modal keeps the first as a group while nothing is typed and hides the second.
   */
  private getContacts(): Observable<DirectoryListItem[] | null> {
    return this.phonebook.getData().pipe(
      catchError(() => of(null)),
      map((contacts) => {
        if (!contacts) return null;
        // The default for the number only satisfies the type, as `phonesToPay` lets through
        // nothing but numbers of ten characters.
        const items = this.phonebook
          .phonesToPay(contacts)
          .map(({ phoneNumber = '', displayName }) =>
            this.toItem(phoneNumber, displayName, PhoneDirectoryGroup.CONTACTS),
          );
        return orderPhones(items, 'title');
      }),
    );
  }

  /**
   * Without a name, or with an empty one, the formatted number becomes the title and the subtitle
   * stays empty, so it is not shown twice. `phone` itself keeps the form it came in.
   */
  private toItem(phone: string, name: string | undefined, group: PhoneDirectoryGroup): DirectoryListItem {
    const shownPhone = this.formatPhone.transform(phone);
    return {
      phone,
      group,
      title: name || shownPhone,
      subTitle: name ? shownPhone : '',
      avatarConfig: { size: 'sm', name },
    };
  }
}
