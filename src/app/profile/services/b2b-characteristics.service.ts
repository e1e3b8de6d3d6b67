/*
 * Sends a new name for a number to the operator, then writes the same name into the stored pages
 * of the account's number list. `updateName` builds the request and rejects an answer of null;
 * `renameInList` works out which stored pages may hold the number; `rename` changes the one
 * matching entry in a page. The request and the stored list keep the name under different keys, so
 * both constants are needed.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, forkJoin, map } from 'rxjs';
import { NUMBERS_MINUTES, PAGE_SIZE } from '../../core/account/personal-account.service';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { Characteristic } from '../../core/common/lists';
import { getFormatPhone, phoneWithCountryCode, sameNumber } from '../../core/common/phone-number';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { PatchOp } from '../../core/tables/customer';
import { ChannelId, ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { StorageKey } from '../../core/tables/storage-key';

const SUBSCRIBER_NAME = 'MYTL:B2B:SUBSCRIBER-NAME';
/** The field that holds the same name in the account's list of numbers. */
const LISTED_NAME = 'subscriberName';

/** One number in the stored list of its account, as the middleware has sent it. */
interface ListedNumber {
  /**
   * `rename` looks at the first party only. The spelling of `characterictics` is the key by which
   * stored entries are read and written, so correcting it here alone would lose the names.
   */
  readonly relatedParty?: readonly {
    readonly id: string;
    readonly characterictics?: readonly Characteristic<string>[];
  }[];
}

/** Names the numbers of a personal account. */
@Service()
export class B2bCharacteristicsService {
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly transporter = inject(TransporterService);

  /** Gives the number the name in `text`; fails when the operator has not taken it. */
  updateName(account: SessionAccount, previousName: string | undefined): Observable<unknown> {
    // Nothing is checked or sent before somebody subscribes. The error thrown for a missing number
    // therefore reaches the subscriber through the observable instead of escaping from the call
    // itself.
    return defer(() => {
      const number = phoneWithCountryCode(account.msisdn || account.id);
      if (!number) throw new Error('Only a number can be named');
      const value = { name: SUBSCRIBER_NAME, value: account.text ?? '' };
      // An undefined or empty previous name counts as none and leads to ADD.
      const op = previousName ? PatchOp.REPLACE : PatchOp.ADD;
      return this.transporter.of(HttpMethod.PATCH, {
        url: `${HTTP_PATHS.CUSTOMER}/self?childMsisdn=${number}`,
        headers: {
          'Content-Type': ContentType.JSON_PATCH,
          Channel: ChannelId.CHANNEL_ID_WEB,
          Accept: ContentType.JSON,
          Profile: MwProfile.B2B_CHARACTERISTIC,
        },
        body: [{ op, path: '/characteristic/-', value }],
        isParentRequest: true,
        xDevMode: true,
      });
    }).pipe(
      map((answer) => {
        // Turns an answer of null into a failure ahead of the step that renames in the list, so
        // that the stored list does not show a name that was not sent.
        if (answer === null) throw new Error('The name was not sent');
        return answer;
      }),
      afterDone(() => this.renameInList(account)),
    );
  }

  /** Changes the name in the stored list of the account, so that the list need not be loaded again. */
  private renameInList({
    id,
    msisdn = id,
    text = '',
    accountNumber,
    offset = 0,
  }: SessionAccount): Observable<unknown> {
    // The common part of the storage keys, made of the parent number, the profile and the account.
    // Each page adds its offset, as in `<list>.0`.
    const list = [this.session.getParentSession(), MwProfile.PHONES_BY_PA, accountNumber].join('.');
    // A missing, zero or unreadable length counts as 1, so at least the first page is covered.
    const length = Number(this.storage.get(StorageKey.PERSONAL_ACCOUNT_PHONES_LENGTH)) || 1;
    // Turns the length into page offsets. If `PAGE_SIZE` were 100, a length of 250 would give
    // three pages: 0, 100 and 200.
    const pages = Array.from({ length: Math.ceil(length / PAGE_SIZE) }, (_, page) => page * PAGE_SIZE);
    // The account's own offset is added in case the stored length does not reach it, and it keeps
    // the list from being empty. The `Set` drops the duplicate, so that no row is changed twice at
    // the same time.
    return forkJoin(
      [...new Set([offset, ...pages])].map((page) =>
        this.rows.change<ListedNumber[]>(
          `${list}.${page}`,
          (numbers) => numbers.map((entry) => rename(entry, getFormatPhone(msisdn), text)),
          NUMBERS_MINUTES,
        ),
      ),
    );
  }
}

/**
 * Gives back the very same entry when it has no party or belongs to another number. Otherwise it
 * replaces the listed name where there is one, or appends it.
 */
function rename(entry: ListedNumber, number: string, value: string): ListedNumber {
  const [party, ...others] = entry.relatedParty ?? [];
  if (!party || !sameNumber(party.id, number)) return entry;
  const name = { name: LISTED_NAME, value };
  const { characterictics = [] } = party;
  const isNamed = characterictics.some((item) => item.name === LISTED_NAME);
  const named = isNamed
    ? characterictics.map((item) => (item.name === LISTED_NAME ? name : item))
    : [...characterictics, name];
  // Builds new objects and leaves the entry that was passed in untouched. The other
  // characteristics and parties are carried over.
  return { ...entry, relatedParty: [{ ...party, characterictics: named }, ...others] };
}
