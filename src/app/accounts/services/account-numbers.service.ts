import { Service, WritableSignal, computed, inject, signal } from '@angular/core';
import { Subscription, take } from 'rxjs';
import { AccountPhone, PAGE_SIZE, PersonalAccountService } from '../../core/account/personal-account.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { matchesSearch } from '../../shell/search-bar/matches-search';

/** A number as a row of the list. */
export interface AccountNumber extends AccountPhone {
  readonly id: string;
}

type Pages = readonly (readonly AccountPhone[])[];

/** A list of the whole account, or of the numbers that begin with these digits. */
interface Listing {
  readonly beginning: string;
  readonly pages: WritableSignal<Pages>;
}

/** What the operator can look for: how a number begins, with or without the country code or the zero. */
const BEGINNING_OF_NUMBER = /^(?:\+?380|0)?([1-9]\d{0,8})$/;

/**
 * The numbers of one account, page by page. A short list is searched on the phone; of a long one the operator is asked
 * for the numbers that begin with some digits. Lives as long as its page.
 */
@Service({ autoProvided: false })
export class AccountNumbersService {
  private readonly accounts = inject(PersonalAccountService);
  private readonly storage = inject(StorageService);

  private readonly all = listing('');
  private readonly current = signal(this.all);
  private account = '';
  private load = Subscription.EMPTY;

  readonly text = signal('');
  readonly isFailed = signal(false);
  readonly isSearchResult = computed(() => this.current() !== this.all);
  readonly hasMore = computed(() => hasNextPage(this.current().pages()));
  /** How many numbers of the account are loaded. */
  readonly quantity = computed(() => this.all.pages().flat().length);
  /** The account has more numbers than one page, so the phone alone cannot search them. */
  readonly isLong = computed(() => {
    const isMoreExpected = hasNextPage(this.all.pages());
    // a full page is no proof that there is another one
    const total = Number(this.storage.get(StorageKey.PERSONAL_ACCOUNT_PHONES_LENGTH));
    return this.quantity() > PAGE_SIZE || (isMoreExpected && total !== PAGE_SIZE);
  });
  /** Null until the first page has come. */
  readonly shown = computed<readonly AccountNumber[] | null>(() => {
    const pages = this.current().pages();
    if (!pages.length) return null;
    const rows = toRows(pages);
    if (this.isSearchResult() || this.isLong()) return rows;
    return rows.filter(({ msisdn, iccId, relDescr }) => matchesSearch(this.text(), msisdn, iccId, relDescr));
  });

  open(account: string): void {
    this.account = account;
    if (!this.all.pages().length) this.loadMore();
  }

  loadMore(): void {
    if (!this.load.closed) return;
    this.isFailed.set(false);
    this.load = this.ask(this.current().pages().length * PAGE_SIZE, () => this.isFailed.set(true));
  }

  /** Loads a number again whose details may have changed. If that fails, the row stays as it is. */
  refresh({ offset }: AccountPhone): void {
    this.ask(offset, () => undefined);
  }

  submit(): void {
    const text = this.text().replace(/\s/g, '');
    if (!text && this.isSearchResult()) return this.reset();
    const [, beginning] = BEGINNING_OF_NUMBER.exec(text) ?? [];
    // the operator can only search for numbers; and what the phone finds in a short list is complete
    if (!beginning || (!this.isLong() && this.shown()?.length)) return;
    this.show(listing(beginning));
  }

  reset(): void {
    this.text.set('');
    this.show(this.all);
  }

  private show(next: Listing): void {
    this.load.unsubscribe();
    this.isFailed.set(false);
    this.current.set(next);
    if (!next.pages().length) this.loadMore();
  }

  private ask(offset: number, fail: () => void): Subscription {
    const { beginning, pages } = this.current();
    return this.accounts
      .getPhonesByPA(this.account, offset, beginning)
      .pipe(take(1))
      .subscribe({
        next: (phones) => pages.update((known) => withPage(known, offset / PAGE_SIZE, phones)),
        error: fail,
      });
  }
}

function listing(beginning: string): Listing {
  return { beginning, pages: signal<Pages>([]) };
}

function hasNextPage(pages: Pages): boolean {
  return pages.at(-1)?.length === PAGE_SIZE;
}

function withPage(pages: Pages, index: number, page: readonly AccountPhone[]): Pages {
  return [...pages.slice(0, index), page, ...pages.slice(index + 1)];
}

/** Lists each number once: one that is added between two loads moves others on to the next page. */
function toRows(pages: Pages): AccountNumber[] {
  return [...new Map(pages.flat().map((phone) => [phone.msisdn, { ...phone, id: phone.msisdn }])).values()];
}
