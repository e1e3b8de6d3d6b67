import { Service, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, map, of, tap } from 'rxjs';
import { Characteristic, characteristicToObject } from '../common/lists';
import { getFormatPhone, sameNumber } from '../common/phone-number';
import { SharedLoad } from '../common/shared-load';
import { DAY_MINUTES } from '../common/times';
import { HTTP_PATHS } from '../middleware/http-paths';
import { noneIfEmpty } from '../middleware/none-if-empty';
import { TransporterService } from '../middleware/transporter.service';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { ContentType, HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { StorageKey } from '../tables/storage-key';

/** A postpaid account of the owner. */
export interface BillingAccount {
  /** Twelve digits. */
  id: string;
  [field: string]: unknown;
}

/** A number of such an account. */
export interface AccountPhone {
  msisdn: string;
  /** Whose it is. */
  relDescr?: string;
  iccId?: string;
  tariffPlan?: string;
  tariffPlanCode?: string;
  roleOrder?: string;
  roleLIC: '';
  /** The offset of the page that has brought this number. */
  offset: number;
}

interface RelatedParty {
  id: string;
  /** Spelled so by the middleware. */
  characterictics?: Characteristic<string>[];
  partyRole?: { characteristic?: Characteristic<string>[] };
}

export const PAGE_SIZE = 100;
const FIRST_PAGE = { limit: PAGE_SIZE, offset: 0 };
/** Minutes for which the numbers of an account are not asked for again. */
export const NUMBERS_MINUTES = 2;
const FULL_NUMBER = 9;

/** The owner's postpaid accounts, page by page, and the numbers of each. */
@Service()
export class PersonalAccountService {
  private readonly transporter = inject(TransporterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);

  private readonly loads = new SharedLoad<readonly BillingAccount[]>();
  private readonly accounts = signal<readonly BillingAccount[]>([]);
  private page = { limit: 0, offset: 0 };

  /** All accounts that have come so far, each once. */
  get billingAccounts(): readonly BillingAccount[] {
    return this.accounts();
  }

  /** There are more accounts than were loaded. */
  get hasMoreAccounts(): boolean {
    const { limit, offset } = this.page;
    return Number(this.storage.get(StorageKey.PERSONAL_ACCOUNT_LENGTH)) > offset + limit;
  }

  /** The next page of accounts, added to those that are there. */
  getBillingList(): Observable<readonly BillingAccount[]> {
    return defer(() => {
      const owner = this.session.getParentSession();
      return this.loads.get(owner ?? '', () => this.loadNextPage(owner));
    });
  }

  /** The accounts that were loaded so far, or else the first page. */
  getKnownAccounts(): Observable<readonly BillingAccount[]> {
    return defer(() => (this.accounts().length ? of(this.accounts()) : this.getBillingList()));
  }

  searchBillingNumber(account: string): Observable<BillingAccount[]> {
    return defer(() => {
      const total = this.storage.get(StorageKey.PERSONAL_ACCOUNT_LENGTH);
      return this.loadAccounts({ account }).pipe(
        // a search stores how many accounts it has found, but the pages need the length of the whole list
        tap(() => this.storage.set(StorageKey.PERSONAL_ACCOUNT_LENGTH, total)),
        map(withoutDuplicates),
      );
    });
  }

  /** The numbers of an account that begin with the digits searched for, the owner's own first. */
  getPhonesByPA(accountId: string, offset = 0, search = ''): Observable<AccountPhone[]> {
    const profile = MwProfile.PHONES_BY_PA;
    const pattern = search && `380${search}${search.length < FULL_NUMBER ? '*' : ''}`;
    const request = {
      url: HTTP_PATHS.CUSTOMER,
      params: {
        'account.id': accountId,
        limit: String(PAGE_SIZE),
        offset,
        sort: '+msisdn',
        fields: 'description',
        ...(pattern && { msisdn: pattern }),
      },
      headers: { profile, 'Content-Type': ContentType.JSON_PATCH },
      isParentRequest: true,
      xDevMode: true,
    };
    const cache = search ? undefined : { key: `${profile}.${accountId}.${offset}`, expired: NUMBERS_MINUTES };
    return this.transporter.of<{ relatedParty?: RelatedParty[] }[]>(HttpMethod.GET, request, cache).pipe(
      noneIfEmpty([]),
      map(requireAnswer),
      map((answer) => this.toPhones(Array.isArray(answer) ? answer : [], offset)),
    );
  }

  private loadNextPage(owner: string | null): Observable<readonly BillingAccount[]> {
    const total = this.storage.get<string>(StorageKey.PERSONAL_ACCOUNT_LENGTH);
    const page = total === null ? FIRST_PAGE : nextPage(this.page, Number(total));
    const cache = { key: `${MwProfile.BILLING_LIST}.${page.offset}`, expired: DAY_MINUTES };
    return this.loadAccounts({ ...page, sort: '+' }, cache).pipe(
      tap((accounts) => {
        // somebody else has signed in meanwhile, and has other accounts
        if (owner !== this.session.getParentSession()) return;
        // stored only now, so that a page that was not received is asked for again
        this.page = page;
        this.add(accounts);
      }),
      map(() => this.accounts()),
    );
  }

  private loadAccounts(
    params: Record<string, string | number>,
    cache?: { key: string; expired: number },
  ): Observable<BillingAccount[]> {
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      params,
      headers: { profile: MwProfile.BILLING_LIST },
      isParentRequest: true,
    };
    return this.transporter
      .of<{ account?: BillingAccount[] }>(HttpMethod.GET, request, cache)
      .pipe(map((answer) => requireAnswer(answer).account ?? []));
  }

  private add(accounts: BillingAccount[]): void {
    if (accounts.length) this.accounts.update((known) => withoutDuplicates([...known, ...accounts]));
  }

  private toPhones(answer: { relatedParty?: RelatedParty[] }[], offset: number): AccountPhone[] {
    const owner = this.session.getParentSession();
    const phones = answer
      .flatMap(({ relatedParty }) => (relatedParty ?? []).slice(0, 1))
      .map((party) => {
        const customer = characteristicToObject(party.characterictics);
        return {
          msisdn: getFormatPhone(party.id, true),
          relDescr: sameNumber(party.id, owner)
            ? this.translate.instant('additional-numbers.my-number')
            : customer['subscriberName'],
          iccId: customer['iccid'],
          tariffPlan: customer['ratePlanName'],
          tariffPlanCode: customer['ratePlanCode'],
          roleOrder: characteristicToObject(party.partyRole?.characteristic)['order'],
          roleLIC: '' as const,
          offset,
        };
      });
    const isOwn = ({ msisdn }: AccountPhone) => sameNumber(msisdn, owner);
    return [...phones.filter(isOwn), ...phones.filter((phone) => !isOwn(phone))];
  }
}

/** Few accounts come at once; of many, each call brings the page after the one before, until the last. */
function nextPage(
  { limit, offset }: { limit: number; offset: number },
  total: number,
): { limit: number; offset: number } {
  if (total <= PAGE_SIZE) return { limit: total || PAGE_SIZE, offset: 0 };
  return { limit: PAGE_SIZE, offset: offset + limit < total ? offset + limit : offset };
}

/** Fails on an empty answer: it means that nothing was sent, not that there are no accounts. */
function requireAnswer<T>(answer: T | null): T {
  if (!answer) throw new Error('The accounts are not known: nothing was sent');
  return answer;
}

function withoutDuplicates(accounts: BillingAccount[]): BillingAccount[] {
  return [...new Map(accounts.map((account) => [JSON.stringify(account), account])).values()];
}
