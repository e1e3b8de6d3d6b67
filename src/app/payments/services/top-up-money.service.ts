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

/** What a top-up or an order does to the figures that the phone already knows. */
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

  /** The money of the active number as the phone knows it. */
  get known(): number | undefined {
    return readPrice(this.storage.get(StorageKey.BALANCE));
  }

  /** The same, or nothing where it is old: who adds to it would show money that was spent since. */
  get fresh(): number | undefined {
    const at = this.balance.lastSeen?.at ?? 0;
    return timeSince(at) < this.freshness.minutes() * MINUTE_MS ? this.known : undefined;
  }

  /** The same as long as the operator's own balance shows all that was paid: by this one tells later what has left it. */
  get settled(): number | undefined {
    return this.paidMoney.isAwaited(this.session.getSession(), 'balance') ? undefined : this.known;
  }

  /** The money of any number that was on view a moment ago. */
  findKnown(number: string): number | undefined {
    return this.isActive(number) ? this.known : this.paidMoney.lastSeen(number);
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

  /** What was paid is counted in, so nobody need ask for the money again while the operator may still be booking it. */
  keepFigures(number: string): Observable<unknown> {
    this.rows.distrust(...rowsOf(getFormatPhone(number), HISTORY_ROWS));
    const minutes = this.paidMoney.timeLeft(number) / MINUTE_MS;
    return minutes ? this.rows.change(rowOf(number), (buckets) => buckets, minutes) : EMPTY;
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
