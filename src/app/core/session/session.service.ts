import { Service, inject, signal } from '@angular/core';
import { BehaviorSubject, Observable, Subject, map, of, switchMap } from 'rxjs';
import { sameNumber, substrPhoneNumber } from '../common/phone-number';
import { DbService } from '../storage/db.service';
import { StorageService } from '../storage/storage.service';
import { SessionStorageKey, StorageKey } from '../tables/storage-key';
import { Segment, SessionAccount, segment } from './session-account';

const ACCESS_TYPE = 'accessType';
const CURRENT_ACCOUNT = 'currentAccount';
/** Stored, as the phone can end the app at any moment. */
const ACCOUNT_TO_RETURN_TO = 'accountToReturnTo';

/** Which number signed in (the owner, "parent") and which one is being looked at. */
@Service()
export class SessionService {
  private readonly storage = inject(StorageService);
  private readonly db = inject(DbService);

  readonly selectedAccount$ = new BehaviorSubject<SessionAccount | null>(null);
  /** Pages ask here for a switch to another number or, with null, to load the active one again. */
  readonly changeSessionTrigger$ = new Subject<SessionAccount | null>();

  /**
   * While an account is picked, calls act for it without switching the active number. See `ActingNumber`. It is not
   * stored: the page that has picked it ends with the run as well.
   */
  private readonly picked$ = new BehaviorSubject<SessionAccount | null>(null);
  readonly handPickedAccount$ = this.picked$.asObservable();

  /** Lets screens follow what is known of the numbers: the storage itself tells nobody of its changes. */
  private readonly revision = signal(0);

  /** The active number is the one that signed in. */
  get isParentSession(): boolean {
    return this.getSession() === this.getParentSession();
  }

  get isPOP(): boolean {
    return this.getSessionSegment() === segment.POP;
  }

  get isParenPOP(): boolean {
    return this.getParentSegment() === segment.POP;
  }

  get accountNumber(): string | null {
    return this.storage.get(StorageKey.ACCOUNT_NUMBER);
  }

  set accountNumber(number: string | null | undefined) {
    this.storage.set(StorageKey.ACCOUNT_NUMBER, number);
  }

  getParentSession(): string | null {
    return this.storage.get(StorageKey.PARENT_SESSION);
  }

  setParentSession(number: string): void {
    this.storage.set(StorageKey.PARENT_SESSION, number);
  }

  getSession(): string | null {
    return this.storage.get(StorageKey.SESSION);
  }

  setSession(account: SessionAccount): void {
    this.storage.remove(ACCOUNT_TO_RETURN_TO);
    this.deleteHandPickedAccount();
    const number = substrPhoneNumber(account.id || account.msisdn);
    this.storage.set(StorageKey.SESSION, number);
    this.setAccessType(number === this.getParentSession() ? '' : (account.role ?? ''));
    this.accountNumber = account.accountNumber;
    this.revision.update((revision) => revision + 1);
    this.publish(account);
  }

  /** The account in use has another name now, or the one that the home page leads back to. */
  renameAccount(account: SessionAccount): void {
    const { originalAccount } = this;
    const number = account.id || account.msisdn;
    if (originalAccount && sameNumber(originalAccount.id || originalAccount.msisdn, number)) {
      this.storage.set(ACCOUNT_TO_RETURN_TO, { ...originalAccount, ...account });
    }
    if (sameNumber(number, this.getSession())) this.publish(account);
  }

  /** Makes another account active for as long as its details are open. */
  visitAccount(account: SessionAccount, current: SessionAccount): void {
    // added here, as `current` may hold no more than the number
    const role = this.getAccessType() || undefined;
    const accountNumber = this.accountNumber ?? undefined;
    const original = this.originalAccount ?? { role, accountNumber, ...current };
    this.setSession(account);
    this.storage.set(ACCOUNT_TO_RETURN_TO, original);
  }

  /** The account that was active before the visit is active again, unless the subscriber has chosen another one. */
  endVisit(): void {
    if (this.originalAccount) this.setSession(this.originalAccount);
  }

  /** The account that is active again after the visit; none when the subscriber has chosen another one since. */
  get originalAccount(): SessionAccount | null {
    return this.storage.get(ACCOUNT_TO_RETURN_TO);
  }

  clearSessions(): void {
    this.storage.remove(ACCOUNT_TO_RETURN_TO);
    this.storage.remove(StorageKey.PARENT_SESSION);
    this.storage.remove(StorageKey.SESSION);
  }

  getParentSegment(): Segment | null {
    return this.getSegment(this.getParentSession());
  }

  getSessionSegment(): Segment | null {
    return this.getSegment();
  }

  /** Null until the plan of the number has been seen for the first time. */
  getSegment(number = this.getSession()): Segment | null {
    return this.read(StorageKey.SEGMENT, number);
  }

  setSegment(value: Segment, number = this.getSession()): void {
    this.write(StorageKey.SEGMENT, number, value);
  }

  getTariffPlan(isParent = false): string | null {
    return this.read(SessionStorageKey.TARIFF_PLAN, isParent ? this.getParentSession() : this.getSession());
  }

  setTariffPlan(code: string, number = this.getSession()): void {
    this.write(SessionStorageKey.TARIFF_PLAN, number, code);
  }

  getSessionMarketingCategoryKey(number = this.getSession()): string | null {
    return this.read(SessionStorageKey.SESSION_MC, number);
  }

  setSessionMarketingCategoryKey(key: string, number = this.getSession()): void {
    this.write(SessionStorageKey.SESSION_MC, number, key);
  }

  setAccessType(type: string): void {
    this.storage.set(ACCESS_TYPE, type);
  }

  /** What the number that calls act for is to the owner. */
  getAccessType(): string | null {
    return this.getHandPickedAccount()?.role ?? this.storage.get(ACCESS_TYPE);
  }

  setHandPickedAccount(account: SessionAccount): void {
    this.picked$.next(account);
  }

  getHandPickedAccount(): SessionAccount | null {
    return this.picked$.value;
  }

  deleteHandPickedAccount(): void {
    if (this.picked$.value) this.picked$.next(null);
  }

  /** The account in use, beginning with the one that the last run ended with. */
  getSelectedAccount(): Observable<SessionAccount | null> {
    return this.selectedAccount$.pipe(switchMap((account) => (account ? of(account) : this.getAccount())));
  }

  getAccount(): Observable<SessionAccount | null> {
    return this.db.find<SessionAccount>(CURRENT_ACCOUNT).pipe(map((row) => row?.data ?? null));
  }

  private read<T>(key: string, number: string | null): T | null {
    this.revision();
    return this.storage.get(`${number}.${key}`);
  }

  private write(key: string, number: string | null, value: string): void {
    // what arrives after the sign-out leaves no traces
    if (!this.getParentSession()) return;
    this.storage.set(`${number}.${key}`, value);
    this.revision.update((revision) => revision + 1);
  }

  /** The next run begins with the account as well. */
  private publish(account: SessionAccount): void {
    this.selectedAccount$.next(account);
    this.db.insert(CURRENT_ACCOUNT, account).subscribe({ error: () => undefined });
  }
}
