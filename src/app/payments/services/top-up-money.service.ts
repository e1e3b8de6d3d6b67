import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { PaidMoneyService } from '../../core/account/paid-money.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { timeSince } from '../../core/common/dates';
import { FreshnessService } from '../../core/common/freshness.service';
import { roundNumber } from '../../core/common/numbers';
import { getFormatPhone, phoneWithCountryCode, sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { MINUTE_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { HISTORY_ROWS, MONEY_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { StorageKey } from '../../core/tables/storage-key';
import { WidgetsService } from '../../device/widgets/widgets.service';

/** Updates the stored balance and other figures after a top-up or an order. */
@Service()
export class TopUpMoneyService {
  private readonly balance = inject(BalanceService);
  private readonly counters = inject(CountersService);
  private readonly freshness = inject(FreshnessService);
  private readonly paidMoney = inject(PaidMoneyService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly widgets = inject(WidgetsService);

  /** The stored balance of the active number. */
  get known(): number | undefined {
    return readPrice(this.storage.get(StorageKey.BALANCE));
  }

  /**
   * The stored balance, if it is recent enough to add money to it. An old one would miss what was spent
   * since.
   */
  get fresh(): number | undefined {
    const at = this.balance.lastSeen?.at ?? 0;
    return timeSince(at) < this.freshness.minutes() * MINUTE_MS ? this.known : undefined;
  }

  /**
   * The stored balance, unless payments are missing in the operator's answer. It is compared later to see
   * what was spent.
   */
  get settled(): number | undefined {
    return this.paidMoney.isAwaited(this.session.getSession(), 'balance') ? undefined : this.known;
  }

  /** The last balance of a number, if it was on view a short time ago. */
  findKnown(number: string): number | undefined {
    return this.isActive(number) ? this.known : this.paidMoney.lastSeen(number);
  }

  isActive(number: string): boolean {
    return sameNumber(number, this.session.getSession());
  }

  /** Marks the balance, the allowances and the expenses as old, so that the next look asks the operator. */
  outdateFigures(number: string): void {
    this.rows.distrust(...rowsOf(getFormatPhone(number), MONEY_ROWS));
  }

  /** Marks the figures as old, and loads them again if the number is in use. */
  refreshFigures(number: string): Observable<unknown> {
    return defer(() => {
      this.outdateFigures(number);
      return this.counters.renew(number);
    });
  }

  /** Keeps the stored balance while the operator may still be booking a payment, as that is added to it. */
  keepFigures(number: string): Observable<unknown> {
    this.rows.distrust(...rowsOf(getFormatPhone(number), HISTORY_ROWS));
    const minutes = this.paidMoney.timeLeft(number) / MINUTE_MS;
    return minutes ? this.rows.change(rowOf(number), (buckets) => buckets, minutes) : EMPTY;
  }

  /** Marks the blocks as old, as the number may be free now, and must not be asked for money again. */
  distrustBlocks(number: string): void {
    this.rows.distrust(rowOf(number, MwProfile.PRODUCT_BASED_DATA));
  }

  /** Adds money to the stored balance of the active number. */
  raise(amount: number): void {
    const balance = roundNumber((this.known ?? 0) + amount);
    this.balance.balanceChanged(balance);
    this.widgets.updateBalance(balance, phoneWithCountryCode(this.session.getSession()));
  }
}

const rowOf = (number: string, profile = MwProfile.COUNTERS_MIN_AND_SMS): string =>
  `${getFormatPhone(number)}.${profile}`;
