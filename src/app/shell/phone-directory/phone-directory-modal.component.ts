/*
 * Lets the subscriber pick a number from a searchable list or use the one typed into the search.
 * The config and the contact access feed `groups`, and the query narrows these to `shownGroups`. A
 * choice either closes the drawer at once or first waits in `selected` for confirmation; both ways
 * lead through `dismiss`, which logs the choice and hands back the number.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { substrPhoneNumber } from '../../core/common/phone-number';
import { escapeHtml, fillHtml } from '../../core/common/placeholders';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { FriendsGiftEvent } from '../../device/analytics/tables/bonuses-event';
import { RkActionItemComponent } from '../../kit/action-item/rk-action-item.component';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { RkEmptyPageComponent } from '../../kit/empty-page/rk-empty-page.component';
import { RkGroupItemComponent } from '../../kit/group-item/rk-group-item.component';
import { CallsContactsIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { matchesSearch } from '../search-bar/matches-search';
import { SearchBarComponent } from '../search-bar/search-bar.component';
import { SkeletonComponent } from '../skeleton/skeleton.component';
import {
  DirectoryListItem,
  PhoneDirectoryConfig,
  PhoneDirectoryGroup,
  PhoneDirectoryInitializer,
} from './phone-directory';
import { PhoneDirectoryService } from './phone-directory.service';

const FULL_NUMBER = /^(?:\+?380|0)\d{9}$/;
/**
 * From the bare prefix up to eight digits after it. One digit more makes a full number, so no
 * query matches both patterns.
 */
const BEGINNING_OF_NUMBER = /^(?:\+?380|0)\d{0,8}$/;

/**
 * The event logged for a choice, by the group it came from. A typed number has no group and is
 * logged as NUMBER_CHOOSE.
 */
const choices = {
  [PhoneDirectoryGroup.PHONES]: FriendsGiftEvent.CHOOSE_CHILD_PHONE,
  [PhoneDirectoryGroup.CONTACTS]: FriendsGiftEvent.CHOOSE_PHONEBOOK,
} as const;

/** Body of a full-screen drawer that answers with a number. */
@Component({
  selector: 'app-modal-phone-directory',
  imports: [
    RkActionItemComponent,
    RkButtonComponent,
    RkEmptyPageComponent,
    RkGroupItemComponent,
    SearchBarComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './phone-directory-modal.component.html',
  styleUrl: './phone-directory-modal.component.scss',
})
export class PhoneDirectoryModalComponent {
  readonly config = input.required<PhoneDirectoryConfig>();
  readonly isAccessGranted = input(false);

  private readonly directory = inject(PhoneDirectoryService);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly formatPhone = inject(FormatPhonePipe);

  protected readonly accessWording = inject(WordingService).getWording(LinkKey.PHONEBOOK_ACCESS);
  protected readonly query = signal('');
  /** The number that was tapped, until the subscriber confirms that it is the right one. */
  protected readonly selected = signal<DirectoryListItem | undefined>(undefined);

  /**
   * Starts from the input but can be set here once the subscriber grants access. A later change of
   * the input would replace that answer.
   */
  private readonly mayReadContacts = linkedSignal(() => this.isAccessGranted());
  /**
   * Both values travel together, so a change of either loads the groups again, and a load still
   * running for the old pair is dropped.
   */
  private readonly source = computed(() => ({ config: this.config(), isGranted: this.mayReadContacts() }));
  /** The numbers to choose from; undefined while they load. */
  protected readonly groups = toSignal(
    toObservable(this.source).pipe(
      switchMap(({ config, isGranted }) => this.directory.getGroupItems(config, isGranted)),
    ),
  );
  /**
   * A group without a list, such as contacts that may not be read, stays until something is typed.
   * A group whose list is empty or has no match is left out. While loading this is empty too; only
   * `groups` tells the difference.
   */
  protected readonly shownGroups = computed(() => {
    const query = this.query();
    return (this.groups() ?? [])
      .map((group) => ({
        ...group,
        listItems: group.listItems?.filter(({ title, phone }) => matchesSearch(query, title, phone)),
      }))
      .filter(({ listItems }) => (listItems ? listItems.length > 0 : !query));
  });

  protected readonly isFullNumber = computed(() => FULL_NUMBER.test(this.query()));
  /**
   * "0671234567" gives the text for choosing it, "067" the one for an unfinished number, and
   * "Anna" the one for nothing found.
   */
  protected readonly typedNumberText = computed(() => {
    const { chooseNumberText, notFullNumberEnteredText, notFoundNumberText } = this.config().emptyPageConfig;
    const isBeginning = BEGINNING_OF_NUMBER.test(this.query());
    const partialText = isBeginning ? notFullNumberEnteredText : notFoundNumberText;
    return fillHtml(this.isFullNumber() ? chooseNumberText : partialText, { number: this.query() });
  });
  protected readonly selectedText = computed(() => {
    const { title = '', subTitle = '' } = this.selected() ?? {};
    // The result is HTML, so a name from the phone book has to be escaped before it goes between
    // the tags.
    const person = `<b>${escapeHtml(`${title} ${subTitle}`.trim())}</b>`;
    // Given as a function because `replace` would read signs such as "$&" in a plain string as
    // patterns, and a name may contain them. Without a description in the config the result is
    // undefined.
    return this.config().selectedNumberStateConfig?.description.replace('{name} {phone}', () => person);
  });

  constructor() {
    inject(IconRegistry).registerIcon([CallsContactsIcon]);
  }

  protected onSearch(): void {
    this.log(FriendsGiftEvent.NUMBER_SEARCH);
  }

  /**
   * A granted answer changes `source`, which loads the groups again, now with the contacts. A
   * refusal where there was no access changes nothing.
   */
  protected onClickGrantAccess(): void {
    this.directory
      .checkPermission(this.config().initializer)
      .subscribe((isGranted) => this.mayReadContacts.set(isGranted));
  }

  protected onSelect(item: DirectoryListItem): void {
    // A money transfer skips the confirmation and its events: the tap itself is the answer.
    if (this.config().initializer.type === PhoneDirectoryInitializer.MONEY_TRANSFER)
      return this.dismiss(item);
    this.log(FriendsGiftEvent.NUMBER_CHOOSE_OPEN);
    this.selected.set(item);
  }

  protected onSelectTyped(): void {
    this.onSelect({ phone: this.query(), title: this.formatPhone.transform(this.query()) });
  }

  protected onPrimary(item: DirectoryListItem): void {
    this.log(FriendsGiftEvent.NUMBER_CHOOSE_NEXT);
    this.dismiss(item);
  }

  /**
   * Returns to the choice; the query is left as it was.
   */
  protected onSecondary(): void {
    this.log(FriendsGiftEvent.RTM_FOR_FRIENDS_CHOOSE_OTHER_NUMBER);
    this.selected.set(undefined);
  }

  /**
   * The number is handed back in one form however it was written: "+380671234567" becomes
   * "0671234567".
   */
  private dismiss({ phone, group }: DirectoryListItem): void {
    this.log(group ? choices[group] : FriendsGiftEvent.NUMBER_CHOOSE);
    this.drawer.dismiss({
      event: DrawerDismissEvent.CLOSE_DISMISS,
      data: substrPhoneNumber(phone, true, true),
    });
  }

  private log(event: FriendsGiftEvent): void {
    this.directory.logRecommendationEvent(this.config().initializer, event);
  }
}
