import { Service, inject } from '@angular/core';
import { Observable, defer } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { roundNumber } from '../../core/common/numbers';
import { getFormatPhone, phoneWithCountryCode, sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { HISTORY_ROWS, MONEY_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { BalanceBucket } from '../../core/tables/counters';
import { MwProfile } from '../../core/tables/mw-profile';
import { StorageKey } from '../../core/tables/storage-key';
import { WidgetsService } from '../../device/widgets/widgets.service';

interface MoneyBucket {
  readonly bucketType?: string;
  readonly remainingValue?: { readonly amount?: unknown };
}

/** Minutes for which the operator may still be booking the money. */
const BOOKING_TIME = 2;

/** What a top-up or an order does to the figures that the phone already knows. */
@Service()
export class TopUpMoneyService {
  private readonly balance = inject(BalanceService);
  private readonly counters = inject(CountersService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly widgets = inject(WidgetsService);

  /** The money of the active number as the phone knows it. */
  get known(): number | undefined {
    return readPrice(this.storage.get(StorageKey.BALANCE));
  }

  isActive(number: string): boolean {
    return sameNumber(number, this.session.getSession());
  }

  /** Money may come or go at any moment, and allowances with it: whoever looks next asks the operator. */
  outdateFigures(number: string): void {
    this.rows.distrust(...rowsOf(getFormatPhone(number), MONEY_ROWS));
  }

  /** The same, and shows the new ones where the number is in use. */
  refreshFigures(number: string): Observable<unknown> {
    return defer(() => {
      this.outdateFigures(number);
      return this.counters.renew(number);
    });
  }

  /** Adds the money to the figures that are kept for a number. */
  addToFigures(number: string, amount: number): Observable<unknown> {
    this.rows.distrust(...rowsOf(getFormatPhone(number), HISTORY_ROWS));
    return this.rows.change<readonly MoneyBucket[]>(
      rowOf(number),
      (buckets) => buckets.map((bucket) => withMoney(bucket, amount)),
      BOOKING_TIME,
    );
  }

  /** A number that was blocked for want of money may be free by now, and must not ask for it again. */
  distrustBlocks(number: string): void {
    this.rows.distrust(rowOf(number, MwProfile.PRODUCT_BASED_DATA));
  }

  /** Raises the balance of the active number. */
  raise(amount: number): void {
    const balance = roundNumber((this.known ?? 0) + amount);
    this.balance.balanceChanged(balance);
    this.widgets.updateBalance(balance, phoneWithCountryCode(this.session.getSession()));
  }
}

const rowOf = (number: string, profile = MwProfile.COUNTERS_MIN_AND_SMS): string =>
  `${getFormatPhone(number)}.${profile}`;

function withMoney(bucket: MoneyBucket, amount: number): MoneyBucket {
  const money = readPrice(bucket.remainingValue?.amount);
  if (bucket.bucketType !== BalanceBucket.MMA || money === undefined) return bucket;
  return { ...bucket, remainingValue: { ...bucket.remainingValue, amount: roundNumber(money + amount) } };
}
