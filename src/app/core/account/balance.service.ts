import { Service, inject } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  catchError,
  defer,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { NetworkService } from '../../device/network.service';
import { roundNumber } from '../common/numbers';
import { sameNumber } from '../common/phone-number';
import { readFlag, readPrice } from '../common/readers';
import { CallNumberService } from '../middleware/call-number.service';
import { HTTP_PATHS } from '../middleware/http-paths';
import { TransporterService } from '../middleware/transporter.service';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { StorageKey } from '../tables/storage-key';
import { MarketingCategoryService } from './marketing-category.service';
import { PaidMoneyService } from './paid-money.service';

/** The main and the additional money of a number, in hryvnias. */
export interface Balance {
  readonly mma: number;
  readonly ama: number;
}

/** What decides whether additional money may pay for a product. */
export interface BalancePurpose {
  readonly price?: { readonly value?: unknown };
  readonly productCharacteristics?: { readonly includeAMA?: unknown };
  readonly considerAMA?: unknown;
}

interface Bucket {
  bucketType?: string;
  remainingValue?: { amount?: unknown };
}

/** The number whose balance is stored, and when it was read, in milliseconds. */
interface BalanceReading {
  readonly number: string | null;
  readonly at: number;
}

/** The money on a number, and whether it is enough. */
@Service()
export class BalanceService {
  private readonly transporter = inject(TransporterService);
  private readonly callNumber = inject(CallNumberService);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly network = inject(NetworkService);
  private readonly paidMoney = inject(PaidMoneyService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly changed$ = new BehaviorSubject(false);

  /** Whether the last wait for a top-up has seen the money come. */
  isBalanceUpdatedAfterTopUp = false;

  /** The balance as the operator answers it, to find out whether money has come or gone. */
  getBalanceAmount(phone?: string): Observable<Balance | null> {
    return this.ask(phone).pipe(map(({ answer }) => answer));
  }

  /**
   * The balance with payments that the operator may not show yet. It is shown, and decides what can be
   * bought.
   */
  getMoney(phone?: string): Observable<Balance | null> {
    return this.ask(phone).pipe(map(({ answer, money }) => answer && { ...answer, mma: money }));
  }

  /** Stores the main balance and publishes whether it differs from the one before. */
  balanceChanged(mainBalance: number): void {
    const isChanged = mainBalance !== this.storedBalance;
    // stored before the change is published, as listeners read it from there
    this.storage.set(StorageKey.BALANCE, mainBalance);
    // without a connection it comes from the cache, and is no newer than before
    if (this.network.isNetworkConnected || !this.lastSeen) {
      const read: BalanceReading = { number: this.session.getSession(), at: Date.now() };
      this.storage.set(StorageKey.BALANCE_READING, read);
    }
    this.changed$.next(isChanged);
  }

  /** The money of the number in use as it was last seen; it needs no cache that has to open first. */
  get lastSeen(): { readonly amount: number; readonly at: number } | null {
    const read = this.storage.get<BalanceReading>(StorageKey.BALANCE_READING);
    const amount = readPrice(this.storage.get(StorageKey.BALANCE));
    if (amount === undefined || !read?.number || read.number !== this.session.getSession()) return null;
    return { amount, at: read.at };
  }

  watchBalanceChanged(): Observable<boolean> {
    return this.changed$.asObservable();
  }

  /** The money that may pay for the product: with the credit limit on postpaid numbers. */
  getBalanceInfo(product: BalancePurpose): Observable<number> {
    return defer(() => (this.session.isPOP ? this.getPostpaidBalance() : this.getPrepaidBalance(product)));
  }

  /**
   * Waits until a top-up shows in the balance: looks at once and again after each delay in milliseconds. The stored
   * balance may have the money already: then `before` is the one to measure from.
   */
  checkBalanceWithRetry(retries: number, delay: number, before?: number): Observable<boolean> {
    return this.hasGrown(retries, delay, before).pipe(
      catchError(() => of(false)),
      tap((isUpdated) => (this.isBalanceUpdatedAfterTopUp = isUpdated)),
    );
  }

  private hasGrown(retries: number, delay: number, before?: number): Observable<boolean> {
    return defer(() => {
      const start = before ?? this.storedBalance;
      return this.getBalanceAmount().pipe(map((balance) => !!balance && balance.mma > start));
    }).pipe(
      switchMap((isUpdated) =>
        isUpdated || retries <= 0
          ? of(isUpdated)
          : timer(delay).pipe(switchMap(() => this.hasGrown(retries - 1, delay, before))),
      ),
    );
  }

  private ask(phone?: string): Observable<{ readonly answer: Balance | null; readonly money: number }> {
    const request = {
      url: HTTP_PATHS.PREPAY_BALANCE,
      headers: { profile: MwProfile.BALANCE },
      phone,
    };
    return defer(() => {
      const number = this.callNumber.of(request);
      return this.transporter.of<Bucket[]>(HttpMethod.GET, request).pipe(
        map((buckets) => {
          const answer = toBalance(buckets);
          return { answer, money: answer ? this.paidMoney.countIn(number, 'balance', answer.mma) : NaN };
        }),
        // the stored balance is that of the active number alone
        tap(
          ({ answer, money }) =>
            answer && sameNumber(number, this.session.getSession()) && this.balanceChanged(money),
        ),
      );
    });
  }

  private getPostpaidBalance(): Observable<number> {
    return forkJoin([this.getMoney(), this.marketingCategory.get()]).pipe(
      map(([balance, product]) => {
        if (!balance) throw new Error('The balance is not known');
        return balance.mma + (Number(product?.creditLimit) || 0);
      }),
    );
  }

  private getPrepaidBalance({
    price,
    productCharacteristics,
    considerAMA,
  }: BalancePurpose): Observable<number> {
    const isAdditionalMoneyUsed =
      !!readPrice(price?.value) || readFlag(productCharacteristics?.includeAMA) || readFlag(considerAMA);
    return this.getMoney().pipe(
      map((balance) => (balance ? balance.mma + (isAdditionalMoneyUsed ? balance.ama : 0) : NaN)),
    );
  }

  private get storedBalance(): number {
    return Number(this.storage.get(StorageKey.BALANCE));
  }
}

function toBalance(buckets: Bucket[] | null): Balance | null {
  if (!Array.isArray(buckets)) return null;
  return { mma: amountOf(buckets, 'MMA'), ama: amountOf(buckets, 'AMA') };
}

function amountOf(buckets: Bucket[], type: string): number {
  const bucket = buckets.find(({ bucketType }) => bucketType === type);
  return roundNumber(readPrice(bucket?.remainingValue?.amount) ?? 0);
}
